#pragma once

#include "game/shell/starters/PlayedStarter.h"

namespace Verdalis {

class CameraZoom;
class CollectManager;
class ScrollRectController;
struct FarmScope;

// Brings the current farm level to life.
class FarmStarter final : public PlayedStarter {
 public:
  engine::Handle<Verdalis::CameraZoom> CameraZoom;
  engine::Handle<CollectManager> FlyingItemManager;
  engine::Handle<ScrollRectController> Pages;

  static FarmStarter& Of(const engine::Object& object);  // of the scene that the object is in
  bool IsReady() const { return _scope != nullptr; }     // the level's managers are there
  FarmScope& Scope() const;
  void Describe(engine::Fields& f) override;

  FarmStarter();
  ~FarmStarter() override;

 protected:
  SceneScope& PlayedScope() const override;
  void Init() override;
  void Start() override;
  void GoBack() override;

 private:
  struct Exits;
  std::unique_ptr<Exits> _exits;
  std::shared_ptr<FarmScope> _scope;
};

}  // namespace Verdalis
