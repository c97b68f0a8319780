#include "framework/Framework.h"

#include "engine/objects/Types.h"
#include "framework/content/AssetBundleManifest.h"
#include "framework/core/EngineContext.h"
#include "framework/core/GraphicsOrderer.h"
#include "framework/core/LogUtility.h"
#include "framework/core/ProjectContext.h"
#include "framework/core/SafeRectangle.h"
#include "framework/events/EventHelper.h"
#include "framework/events/EventManager.h"

namespace VQ {

void RegisterFramework() {
  engine::Types::Add<AssetBundleManifest, GraphicsOrderer, GraphicsStaticOrder, SafeRectangle,
                     TopDownGraphicsOrderer>();
}

void ResetFramework() {
  if (auto* helper = engine::Scenes::Find<EventHelper>()) helper->Owner().Destroy();
  if (auto* context = EngineContext::SafeInstance()) context->Owner().Destroy();
  if (auto* buses = EventBusManager::SafeInstance()) buses->Owner().Destroy();
  EventManager::DropInstance();
  LogUtility::Reset();
  ProjectContextResolver::Register(nullptr);
}

}  // namespace VQ
