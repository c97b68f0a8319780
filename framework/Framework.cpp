#include "framework/Framework.h"

#include "engine/objects/Types.h"
#include "framework/content/AssetBundleManifest.h"
#include "framework/core/ProjectContext.h"
#include "framework/events/EventHelper.h"
#include "framework/events/EventManager.h"
#include "framework/log/LogUtility.h"
#include "framework/scenes/EngineContext.h"
#include "framework/scenes/GraphicsOrderer.h"
#include "framework/scenes/SafeRectangle.h"

namespace VQ {

void RegisterFramework() {
  engine::Types::Add<AssetBundleManifest, GraphicsOrderer, GraphicsStaticOrder, SafeRectangle,
                     TopDownGraphicsOrderer>();
  engine::Console::Follow([](const engine::ExceptionPtr& exception) {
    if (const auto crashReports = ProjectContextResolver::Logger()) crashReports->TraceException(exception, true);
  });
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
