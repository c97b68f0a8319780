#pragma once

namespace Verdalis {

class BaseWindow;

// Hides a window that nobody has closed. Who is about to tap on it doesn't hit a price that lies below.
void GoByItself(BaseWindow& window);

}  // namespace Verdalis
