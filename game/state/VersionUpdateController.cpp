#include "game/state/VersionUpdateController.h"

#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/FarmController.h"
#include "game/state/Reports.h"

namespace Verdalis {
namespace {

void RememberVersion(auto makeEvent, std::string& lastVersion, const std::string& newVersion) {
  if (!lastVersion.empty() && newVersion != lastVersion) Reports().LogEvent(makeEvent(lastVersion, newVersion));
  lastVersion = newVersion;
}

}  // namespace

void VersionUpdateController::UpdateApplicationVersion(const std::string& newVersion) {
  Reports().SetUserProperty("client_version", newVersion);
  RememberVersion(&Events::Analytics::ApplicationUpdateEvent, _lastApplicationVersion, newVersion);
}

void VersionUpdateController::UpdateConfigVersion(const std::string& newVersion) {
  Reports().SetUserProperty("start_config_version", (_isBeforeStartVersion ? "before " : "") + _startConfigVersion);
  Reports().SetUserProperty("config_version", newVersion);
  RememberVersion(&Events::Analytics::ConfigUpdateEvent, _lastConfigVersion, newVersion);
}

void VersionUpdateController::Init() {
  _lastConfigVersion = _startConfigVersion = _farmController.GetFarmVersion();
  _lastApplicationVersion = VQ::ProjectContextResolver::Version().ClientShortVerString();
  _isBeforeStartVersion = !Owner().IsFirstSession();
}

void VersionUpdateController::Load(VQ::XmlNode node) {
  _startConfigVersion = VQ::GetAttrValue(node, "start_config_version", "");
  _lastConfigVersion = VQ::GetAttrValue(node, "last_config_version", "");
  _lastApplicationVersion = VQ::GetAttrValue(node, "last_app_version", "");
  _isBeforeStartVersion = _startConfigVersion.empty() || VQ::GetAttrValue(node, "is_before_start_version", true);
  if (_startConfigVersion.empty()) _startConfigVersion = _farmController.GetFarmVersion();
}

void VersionUpdateController::PostLoad() {
  if (_lastConfigVersion.empty()) _lastConfigVersion = _farmController.GetFarmVersion();
  if (_lastApplicationVersion.empty())
    _lastApplicationVersion = VQ::ProjectContextResolver::Version().ClientShortVerString();
  if (Owner().IsFirstSession()) _startConfigVersion = _lastConfigVersion;
}

void VersionUpdateController::Save(VQ::XmlElement element) {
  VQ::AddAttrValue(element, "start_config_version", _startConfigVersion);
  VQ::AddAttrValue(element, "last_config_version", _lastConfigVersion);
  VQ::AddAttrValue(element, "last_app_version", _lastApplicationVersion);
  VQ::AddAttrValue(element, "is_before_start_version", _isBeforeStartVersion);
}

}  // namespace Verdalis
