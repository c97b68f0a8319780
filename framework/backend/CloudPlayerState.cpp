#include "framework/backend/CloudPlayerState.h"

namespace VQ::Backend {

Json ParseStoredState(const std::string& json) {
  Json root;
  const auto result = JsonTextUtils::TokenizeStateJson(JsonTextSerializer(), json, true, root);
  if (result != JsonTextUtils::JsonTokenizeResult::Success)
    throw JsonException(
        engine::Format("RawStateHandler.CreateOuterContainer: failed to tokenize state with result {0}", result));
  return root;
}

bool IsNewerClient(const std::string& remote, const Context::VersionInfo& local) {
  const auto version = Context::VersionInfo::FromString(remote);
  return version && version->ToUniqueVersion(true, true, true, false) > local.ToUniqueVersion(true, true, true, false);
}

std::shared_ptr<XmlDocument> XmlCloudPlayerStateController::CreateState(const std::string& container) const {
  auto document = std::make_shared<XmlDocument>();
  if (auto error = document->Parse(container); !error.Reason.empty()) throw engine::Exception(error.Reason);
  return document;
}

}  // namespace VQ::Backend
