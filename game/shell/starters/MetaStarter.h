#pragma once

#include "game/shell/starters/PlayedStarter.h"
#include "game/ui/kit/CollectManager.h"

namespace Verdalis {

struct MapScope;

// Brings the world map to life.
class MetaStarter final : public PlayedStarter {
 public:
  engine::Handle<CollectManager> FlyingItemManager;
  void Describe(engine::Fields& f) override { FIELDS(f, FlyingItemManager) }

  static MetaStarter& Of(const engine::Object& object);  // of the scene that the object is in
  bool IsReady() const { return _scope != nullptr; }     // the map's managers are there
  MapScope& Scope() const;
  MetaStarter();
  ~MetaStarter() override;

 protected:
  SceneScope& PlayedScope() const override;
  void Init() override;
  void Start() override;

 private:
  void OnDeeplinkQuestRequested(const int& requestedLevelProgress);
  std::shared_ptr<MapScope> _scope;
};

}  // namespace Verdalis
