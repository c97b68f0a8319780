// The example of a configuration: plain values, collections, versions, a nested object.
#pragma once

#include <set>

#include "framework/xml/CustomXmlParser.h"

namespace VQ {

struct SampleConfigChild {
  // The same name that SampleConfig::Describe gives to its ChildConfig field.
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "child_object"};

  std::string StringField;
  float FloatField = 0;
  engine::DateTime DateField;
  std::set<std::string> SetField;
  bool BoolField = false;
  void Describe(engine::Fields& f);
};

struct SampleConfig {
  static constexpr engine::ClassDeclaration Declaration{.ConfigName = "root", .CurrentVersion = 2};
  // Views a string literal, so it stays good for the whole run.
  static const std::string_view RawText;

  std::string StringField;
  int IntField = 0;
  float FloatField = 0;
  std::vector<int> IntList;
  engine::OrderedMap<std::string, std::string> StringDict;
  bool IntroducedValue = false;
  bool DeprecatedValue = false;
  // Null in a fresh record, while the other fields start as zero, false or empty: check it before
  // use.
  std::shared_ptr<SampleConfigChild> ChildConfig;
  void Describe(engine::Fields& f);
};

}  // namespace VQ
