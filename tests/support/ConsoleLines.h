#pragma once

#include <string>
#include <vector>

#include "engine/base/Console.h"

// What was written on the console since the last call of either. A test fails for errors that it didn't take.
std::vector<engine::ConsoleLine> TakeLines();
std::vector<std::string> TakeErrors();  // those among the lines, with the objects that they are about

inline auto Says(std::string message) { return testing::Field(&engine::ConsoleLine::Message, std::move(message)); }

// From now on the lines are kept for these two instead of being shown.
void KeepConsoleLines();
