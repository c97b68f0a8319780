#pragma once

#include "framework/xml/XmlNode.h"

namespace VQ {

// What a configuration document is read into. Made empty, filled once, perhaps on another thread, and from then on
// shared and constant: a newer document is a new object.
class IConfig {
 public:
  virtual ~IConfig() = default;
  // `root` is the document's element. False when the document is not to be used; the log says why.
  virtual bool Load(XmlNode root) = 0;
};

}  // namespace VQ
