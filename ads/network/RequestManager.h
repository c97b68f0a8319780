#pragma once

#include "ads/common/AdCommonSettings.h"
#include "engine/web/Web.h"

namespace Tovarel::ZephrinAdNetwork {

// Sends the network's requests. When it goes, nobody is told any more what became of them.
class RequestManager final : public engine::Living {
 public:
  using Handler = std::function<void(const engine::HttpResponse& response, bool isSuccess)>;

  explicit RequestManager(const AdCommon::AdCommonSettings& settings) : _settings(settings) {}

  // A failure is logged as that of `operation`.
  void Send(std::string operation, engine::HttpRequest request, Handler handler = {});

 private:
  bool IsSuccess(const std::string& operation, const std::string& url, const engine::HttpResponse& response) const;

  const AdCommon::AdCommonSettings& _settings;
};

}  // namespace Tovarel::ZephrinAdNetwork
