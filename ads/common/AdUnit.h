// An ad to be shown, and what its window tells whoever shows it.
#pragma once

#include <memory>
#include <optional>

#include "engine/base/Enum.h"

namespace engine {
class Sprite;
}

namespace Tovarel::AdCommon {

// How a show ended. All that begin with Error_ mean that the ad could not be shown.
ENUM(CloseReason, Unknown, NotSupported, NotAvailable, Completed, Cancelled, Error_InvalidPrefab, Error_VideoError,
     Error_VideoTimeout, Error_UnexpectedException, Error_ErrorResponse, Error_InvalidResponse,
     Error_InvalidCreativeFormat, Error_MetadataRequestError, Error_InvalidMetadata, Error_NoMetadataCreativeFound,
     Error_NoMetadataAppFound, Error_AppIconRequestError, Error_BackgroundAppIconError,
     Error_BackgroundStaticSpriteError, Error_BackgroundVideoError)

constexpr bool IsLoadingError(CloseReason reason) { return reason >= CloseReason::Error_InvalidPrefab; }

struct AppMetadata {
  std::string AppTitle = {}, AppDescription = {};
  std::shared_ptr<engine::Sprite> AppIcon = {};  // or null
};

// A film or a picture. Where both are set, the picture is shown.
struct AdUnit {
  std::shared_ptr<engine::Sprite> Image = {};
  std::string VideoUrl = {};  // a file on the device, or an address
  std::string Url = {};       // where the button leads; without one there is no button
  AdCommon::AppMetadata AppMetadata = {};

  std::string_view CreativeType() const { return !VideoUrl.empty() ? "Video" : Image ? "Image" : ""; }
};

// Whoever shows an ad. Lives until it has heard OnClose.
class IAdUnitHandler {
 public:
  virtual ~IAdUnitHandler() = default;
  // Seconds until the ad can be closed. None: as long as the film lasts, less what the player has waited for it.
  virtual std::optional<float> GetCloseAdButtonShowTimer(const AdUnit& unit) const = 0;
  virtual float GetLoadingDelay(const AdUnit& unit) const = 0;
  virtual bool IsClosableByBackButton(const AdUnit& unit) const = 0;
  virtual void OpenAdUrl(const AdUnit& unit) = 0;
  virtual void OnWatched(const AdUnit& unit) = 0;  // once, when it can first be closed; it is still there
  virtual void OnClose(const AdUnit& unit, CloseReason reason) = 0;  // once; may destroy the window
};

}  // namespace Tovarel::AdCommon
