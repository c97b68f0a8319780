#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/content/IBundlesLoader.h"
#include "game/configs/BundleConfig.h"

namespace Verdalis {

ENUM(WindowContentType, Embedded, Gameplay, Meta, Common)

struct ContentInfo {
  WindowContentType Type = WindowContentType::Common;
  bool IsCached = false;  // loaded before the scene starts, so that it opens at once
};

// Every window by its class, which is also the name of its template.
const engine::OrderedMap<std::string, ContentInfo>& WindowContentSetup();

// The templates of the windows. They come from four packages, which are never downloaded for the sake of a window.
class WindowContentLoader : public engine::Living {
 public:
  using TemplatePromise = engine::Promise<std::shared_ptr<engine::Template>>;

  explicit WindowContentLoader(VQ::IBundlesLoader<BundleTag>& bundles) : _bundles(bundles) {}

  // Resolved at once for a template that is there.
  TemplatePromise Load(const std::string& windowName);
  bool IsWindowReady(const std::string& windowName);  // it could open without a download
  void PreloadToCache();
  void ForgetOthers();  // what was loaded on demand for one scene

 private:
  VQ::IBundlesLoader<BundleTag>& _bundles;
  engine::OrderedMap<std::string, std::shared_ptr<engine::Template>> _templates;
};

}  // namespace Verdalis
