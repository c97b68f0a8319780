// Configuration. A class lists its fields, and the parser fills it from an element of a document:
//
//   void FarmFieldInfo::Describe(engine::Fields& f) {
//     f("upgrade_price_coef", UpgradePriceCoef);            // a plain value: an attribute
//     f("time", Time, {.Format = "cmplx"});                 // written "1h 30m"
//     f("boost", Boosts);                                   // a list: each child element "boost" is an item
//     f("region", Regions, {.In = "regions"});              // the same inside one element "regions"
//     f("common", Common);                                  // a class: the first child element "common"
//   }
//   void FarmFieldInfo::OnAfterParsing() { … }              // optional: the last step, its parts are ready
//
// An absent or empty attribute keeps the value that a new object has, unreadable text gives zero, a collection is
// always read anew. Hold nested objects and items that readers keep by std::shared_ptr<const T>.
#pragma once

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "framework/xml/XmlNode.h"

namespace VQ {

class CustomXmlParser {
 public:
  // False, and an error in the log, when there is no element or its file version is above the class's; the object is
  // untouched then. Throws what the class's own steps throw, and DuplicateKeyException. Any thread may parse.
  template <engine::Record T>
  static bool ParseConfig(T& config, XmlNode node, int sequencePosition = 0) {
    return ParseConfig(&config, engine::ValueTypeOf<T>(), node, sequencePosition);
  }
  // The document's element must have the name that the class declares.
  template <engine::Record T>
  static bool ParseConfig(T& config, const XmlDocument& document) {
    return ParseConfig(config, document.FirstChild(engine::ValueTypeOf<T>().Declaration.ConfigName));
  }
  static bool ParseConfig(void* config, const engine::ValueType& type, XmlNode node, int sequencePosition);
};

class DuplicateKeyException : public engine::ExceptionOf<DuplicateKeyException> {
 public:
  using ExceptionOf::ExceptionOf;
};

}  // namespace VQ
