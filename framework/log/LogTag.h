#pragma once

#include "engine/base/Enum.h"
#include "framework/core/Namespaces.h"

// Declares a table of log tags. They are plain numbers: LogTag::Web is 10.
#define LOG_TAGS(Type, ...)                                                       \
  struct Type {                                                                   \
    enum Value : int32_t { __VA_ARGS__ };                                         \
    friend constexpr std::string_view EnumMembers(Value) { return #__VA_ARGS__; } \
    static const engine::EnumInfo& Table() { return engine::EnumOf<Value>(); }    \
  };

namespace VQ::Utils::Logger {

// Which part of the foundation speaks. The game has a table of its own, from 100 on.
LOG_TAGS(LogTag, Common = 1, System, Utils, Event, Bundles, Cdn, Configs, Xml, Crashlytics, Web, BrainCloud, Json,
         DeepLink = 14, Analytics, Steam)

}  // namespace VQ::Utils::Logger
