#pragma once

#include <cstdint>

// Counts what happens: events, controls that were used, saves, answers from outside. Whoever shows something compares
// the count with the one it saw last, and looks again when it differs. Main thread only.
namespace engine::Changes {

void Note();
uint64_t Count();

}  // namespace engine::Changes
