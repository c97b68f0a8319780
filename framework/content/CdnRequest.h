#pragma once

#include <unordered_map>

#include "engine/frames/Promise.h"
#include "framework/content/WebRequestManager.h"

namespace VQ {

// Absolute addresses, each put together once.
class UrlCache {
 public:
  const std::string& GetUrl(const std::string& base, const std::string& relative);  // empty when one of them is
  void Clear() { _urls.clear(); }

 private:
  std::unordered_map<std::string, std::unordered_map<std::string, std::string>> _urls;
};

// The content server's base addresses, in the order in which they are tried.
class ICdnUtility {
 public:
  virtual ~ICdnUtility() = default;
  virtual std::string GetBaseCdn(int baseCdnIndex) const = 0;  // empty behind the last one
  virtual std::string GetUrlFromCache(const std::string& baseCdn, const std::string& relativeUrl) = 0;

  // The same from another list when there is one.
  std::string GetCustomCdn(int baseCdnIndex, const std::optional<std::vector<std::string>>& cdnArray) const {
    if (!cdnArray) return GetBaseCdn(baseCdnIndex);
    return baseCdnIndex < static_cast<int>(cdnArray->size()) ? (*cdnArray)[static_cast<size_t>(baseCdnIndex)] : "";
  }
};

// Asks the content server for what lies under a relative path. Moves on to the next base address when one fails.
class CdnRequest : public engine::Living {
 public:
  using CdnOverride = std::optional<std::vector<std::string>>;

  CdnRequest(ICdnUtility& cdnUtility, WebRequestManager& requestManager)
      : _cdnUtility(cdnUtility), _requestManager(requestManager) {}

  // Resolved also when every address failed, with the last answer; rejected only when there is no address at all.
  // Nobody is told when something optional is missing.
  engine::Promise<WebResponse> Get(const std::string& relativeUrl, bool isOptional,
                                   WebRequestManager::Init requestInit = {}, CdnOverride cdnOverride = {});

 private:
  struct Attempt;
  void Send(const std::shared_ptr<Attempt>& attempt);
  void OnResponse(const std::shared_ptr<Attempt>& attempt, const WebResponse& response);

  ICdnUtility& _cdnUtility;
  WebRequestManager& _requestManager;
};

}  // namespace VQ
