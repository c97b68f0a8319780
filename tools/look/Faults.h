#pragma once

#include <string>
#include <vector>

// What a player couldn't read or tap in the open windows, a line for each: texts that are small, cut, larger than their
// place or over each other, buttons off the screen or below another one.
std::vector<std::string> VisibleFaults();
