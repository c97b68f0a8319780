#include "game/windows/QuitWindow.h"

#include "engine/frames/Frames.h"

namespace Verdalis {

void QuitWindow::WhenOpened() {
  YesButton->Clicked.Add(&engine::Frames::Quit);
  NoButton->Clicked.Add({this, &QuitWindow::Hide});
}

}  // namespace Verdalis
