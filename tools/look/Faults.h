#pragma once

#include <string>
#include <vector>

// What a player couldn't read or tap in the topmost window, or without one in the scene, a line for each: texts that
// are missing, small, cut, covered, larger than their place or over each other, buttons off the screen, below another
// one or drawn where a tap does nothing.
std::vector<std::string> VisibleFaults();
