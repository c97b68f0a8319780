#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Says whether the views below its object still follow the game. A window holds them still from the moment it closes.
class ViewHost {
 public:
  virtual bool AreViewsLive() const = 0;

 protected:
  ~ViewHost() = default;
};

// Shows a part of the game. `Refresh` puts what is into the controls. It runs at most once a frame, before the frame is
// drawn, when something has happened since the last time; so no view follows events to stay true.
//
// Refresh only shows: it fires no event, opens no window, changes no model, and leaves alone what an animation is
// moving. Its first run sets everything at once. What runs by itself (a truck, a countdown) is read in `WhenUpdated`,
// and what is played or counted once follows its event: Hear<Events::FieldOpened>(this, &FieldView::OnFieldOpened).
class View : public GameComponent {
 public:
  // For what is seen before the frame's turn comes: a window that opens. Parents first.
  static void RefreshBelow(const engine::Object& top);

 protected:
  virtual void Refresh() = 0;
  virtual bool IsResting() const;  // it keeps what it shows

  void WhenEnabled() override;
  void WhenDisabled() override;

 private:
  friend class Views;
  uint64_t _seen = 0;  // how far it has followed the game
  engine::Handle<engine::Component> _hostComponent;
  const ViewHost* _host = nullptr;
};

}  // namespace Verdalis
