// What can go wrong with configurations from a server.
#pragma once

#include "engine/base/Format.h"
#include "framework/core/WrapperException.h"

namespace VQ {

// ConfigsLoader wraps the error of a rejected download in it for the log; the refresh goes on with
// the other packs.
class ConfigPackDownloadException : public WrapperExceptionOf<ConfigPackDownloadException> {
 public:
  ConfigPackDownloadException(std::string_view configPackLink, engine::ExceptionPtr inner)
      : ExceptionOf(engine::Format("Failed to download config pack: '{0}'", configPackLink), std::move(inner)) {}
};

// Also logged when the index file can't be saved, so the text in quotes may be a pack's address, a
// pack's name or a file name.
class ConfigPackProcessException : public WrapperExceptionOf<ConfigPackProcessException> {
 public:
  ConfigPackProcessException(std::string_view configPackLink, engine::ExceptionPtr inner)
      : ExceptionOf(engine::Format("Failed to process config pack: '{0}'", configPackLink), std::move(inner)) {}
};

class ConfigParseException : public WrapperExceptionOf<ConfigParseException> {
 public:
  // Without an inner exception it stands for a document that was read but that the configuration
  // didn't accept.
  explicit ConfigParseException(std::string_view configName, engine::ExceptionPtr inner = nullptr)
      : ExceptionOf(engine::Format("Failed to parse config: '{0}'", configName), std::move(inner)) {}
};

class ConfigValidateException : public WrapperExceptionOf<ConfigValidateException> {
 public:
  // The cause has no default here, so it must be passed explicitly.
  ConfigValidateException(std::string_view configName, engine::ExceptionPtr inner)
      : ExceptionOf(engine::Format("Failed to validate config: '{0}'", configName), std::move(inner)) {}
};

}  // namespace VQ
