// What can go wrong with asset packages.
#pragma once

#include "engine/objects/PackageDownload.h"
#include "framework/content/WebRequestManager.h"
#include "framework/core/WrapperException.h"

namespace VQ {

// Made by IBundleWrapper::ReportMissing, which logs it and returns it; throwing it is left to the
// caller.
class AssetNotFoundException : public WrapperExceptionOf<AssetNotFoundException> {
 public:
  // The package comes first here but second in the text. Both are string views, so the compiler
  // won't notice swapped arguments.
  AssetNotFoundException(std::string_view bundleName, std::string_view assetName)
      : ExceptionOf(engine::Format("Asset '{0}' not found in asset bundle '{1}'.", assetName, bundleName)) {}
};

// The name can't be that of a file.
class BundleIncorrectException : public WrapperExceptionOf<BundleIncorrectException> {
 public:
  // The quotes make an empty name visible, as in "Bundle incorrect: ''."
  explicit BundleIncorrectException(std::string_view bundleName)
      : ExceptionOf(engine::Format("Bundle incorrect: '{0}'.", bundleName)) {}
};

// LoadRemote rejects with this when the index has no entry. DownloadBundle checks the size first,
// so a name that was never listed ends in BundleSizeNotFoundException instead.
class BundleNotFoundException : public WrapperExceptionOf<BundleNotFoundException> {
 public:
  explicit BundleNotFoundException(std::string_view bundleName)
      : ExceptionOf(engine::Format("Bundle not found: '{0}'.", bundleName)) {}
};

// Stands for a size of 0, either because the index doesn't list the package or because its entry
// gives no size.
class BundleSizeNotFoundException : public WrapperExceptionOf<BundleSizeNotFoundException> {
 public:
  explicit BundleSizeNotFoundException(std::string_view bundleName)
      : ExceptionOf(engine::Format("Bundle size not found: '{0}'.", bundleName)) {}
};

class BundleTagSizeNotFoundException : public WrapperExceptionOf<BundleTagSizeNotFoundException> {
 public:
  explicit BundleTagSizeNotFoundException(std::string_view bundleTag)
      : ExceptionOf(engine::Format("Tag size not found or incorrect: '{0}'.", bundleTag)) {}
};

// Wraps the error that came from opening a package among the game's own files, and adds the
// package's name to it.
class BundleUnknownStreamingAssetsException : public WrapperExceptionOf<BundleUnknownStreamingAssetsException> {
 public:
  BundleUnknownStreamingAssetsException(std::string_view bundleName, engine::ExceptionPtr inner)
      : ExceptionOf(engine::Format("Bundle '{0}' unknown streaming assets error.", bundleName), std::move(inner)) {}
};

// The index of the packages that a server has.
class BundlesInfoNotFoundException : public WrapperExceptionOf<BundlesInfoNotFoundException> {
 public:
  explicit BundlesInfoNotFoundException(std::string_view url)
      : ExceptionOf(engine::Format("Downloading bundles not found: '{0}'.", url)) {}
};

// Raised when a good index arrived but couldn't be written. The wait for the index then fails,
// since the index is taken from the file and not from the answer.
class BundlesInfoSaveException : public WrapperExceptionOf<BundlesInfoSaveException> {
 public:
  explicit BundlesInfoSaveException(engine::ExceptionPtr inner)
      : ExceptionOf("Save bundles xml error", std::move(inner)) {}
};

// Has two uses in OnBundlesInfoLoaded: thrown when no usable index is left, only logged when a
// saved one can serve in place of a bad answer.
class BundlesInfoXmlException : public WrapperExceptionOf<BundlesInfoXmlException> {
 public:
  explicit BundlesInfoXmlException(const WebResponse& response)
      : ExceptionOf(
            engine::Format("Downloading bundles xml error ('{0}'): {1}.", response.Url(), response.ToString())) {}
};

// The content server gave no package, whatever its address and however often it was asked.
class BundleRequestException : public WrapperExceptionOf<BundleRequestException> {
 public:
  // Reads everything it needs from the request while it is built, so the request may go
  // afterwards.
  BundleRequestException(std::string_view baseUrl, std::string_view relativeUrl, std::string_view bundleName,
                         const engine::PackageDownload& request);
};

class DownloadAlreadyStartedException : public WrapperExceptionOf<DownloadAlreadyStartedException> {
 public:
  DownloadAlreadyStartedException() : ExceptionOf("Download already started!") {}
};

}  // namespace VQ
