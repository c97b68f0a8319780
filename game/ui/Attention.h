#pragma once

#include "engine/base/Changes.h"
#include "engine/controls/Input.h"

namespace Verdalis {

// Whether the player is free for something new. What takes him from everything else (a change of scenes, an opening, a
// lesson, a film) has an Attention as a member and says from when to when; it ends with its owner at the latest. What he
// holds under his finger takes him, too.
//
// Nobody else has to ask: the back key does nothing in the meantime, and what begins by itself is handed over with
// `WindowManager::EnqueueWindow` or as a tutorial, and has its turn when he is free. See PlayedStarter::BeginNext.
class Attention {
 public:
  static bool IsFree() { return _taken == 0 && engine::Input::Fingers().empty(); }

  Attention() = default;
  Attention(const Attention&) = delete;
  Attention& operator=(const Attention&) = delete;
  ~Attention() { Free(); }

  void Take() { Set(true); }
  void Free() { Set(false); }
  bool IsWhole() const { return _isTaken && _taken == 1; }  // nothing else takes him from this

 private:
  void Set(bool isTaken) {
    if (_isTaken == isTaken) return;
    _isTaken = isTaken;
    _taken += isTaken ? 1 : -1;
    engine::Changes::Note();
  }

  static inline int _taken = 0;
  bool _isTaken = false;
};

}  // namespace Verdalis
