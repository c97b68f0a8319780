#pragma once

#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

class CameraZoom;
class CollectManager;
struct FarmScope;

// Brings the current farm level to life.
class FarmStarter final : public BaseStarter {
 public:
  engine::Handle<Verdalis::CameraZoom> CameraZoom;
  engine::Handle<CollectManager> FlyingItemManager;

  static FarmStarter& Of(const engine::Object& object);  // of the scene that the object is in
  bool IsReady() const { return _scope != nullptr; }     // the level's managers are there
  FarmScope& Scope() const;
  void Describe(engine::Fields& f) override;

  FarmStarter();
  ~FarmStarter() override;

 protected:
  void Init() override;
  void Start() override;
  void OnBackButtonPressed() override;

 private:
  struct Neighbours;
  std::unique_ptr<Neighbours> _neighbours;
  std::shared_ptr<FarmScope> _scope;
};

}  // namespace Verdalis
