#pragma once

#include <functional>

// Steps frames, with a little real time between them, until the condition holds. False after ten seconds.
bool StepUntil(const std::function<bool()>& condition);
