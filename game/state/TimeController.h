#pragma once

#include "framework/core/TimeDelta.h"
#include "game/state/BaseStateController.h"
#include "game/state/NetworkTimeCtrl.h"

namespace Verdalis {

struct TimeControllerState {
  engine::DateTime LastServerTimeOnStart{engine::DateTime::UnixEpoch};  // the network's time at the last save
  VQ::TimeDelta TotalCheatOffset;
  void Describe(engine::Fields& f);
};

// The game's clock. It follows the time that the network tells; before the network has answered it follows the
// device's, but never goes back behind the last save.
class TimeController final : public BaseStateController {
 public:
  explicit TimeController(IGameState& owner);

  engine::DateTime Now() const { return _now + TotalCheatTimeOffset(); }   // the same during a whole frame
  bool Ready() const { return IsAvailable() || _poller.IsUnavailable(); }  // the network has answered or failed
  bool IsAvailable() const { return _poller.IsAvailable(); }
  engine::DateTime ServerTime() const { return _poller.ServerTime(); }  // as last told
  engine::TimeSpan TotalCheatTimeOffset() const { return _previousCheatOffset + CurrentCheatTimeOffset(); }
  engine::TimeSpan CurrentCheatTimeOffset() const { return {}; }  // nothing in this game turns the clock

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;
  void Update() override;

 private:
  void Refresh();

  NetworkTimeCtrl _poller{engine::DateTime{engine::DateTime::UnixEpoch}};
  engine::DateTime _now;
  engine::TimeSpan _previousCheatOffset;
  bool _wasAvailable = false;
};

}  // namespace Verdalis
