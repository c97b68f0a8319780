// Filling a configuration of 1 MB beside the bare parse of the same text, and a save on its way to the disk and back.
#include <benchmark/benchmark.h>

#include <pugixml.hpp>

#include "framework/core/TimeDelta.h"
#include "framework/log/Log.h"
#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlUtils.h"
#include "tests/support/TemporaryFolder.h"

namespace VQ {
namespace {

// One level of a machine. Its fields cover an int, a 64-bit number and a time in the complex form,
// so each filled Boost pays for three kinds of conversion.
struct Boost {
  int Level = 0, Hard = 0;
  int64_t Coef = 0;
  TimeDelta Time;
  void Describe(engine::Fields& f) {
    f("level", Level);
    f("coef", Coef);
    f("time", Time, {.Format = "cmplx"});
    f("hard", Hard);
  }
};

struct Machine {
  float PriceCoef = 0;
  int MaxLevel = 0;
  std::string Name;
  // Each boost is an object of its own behind a pointer, so filling the list includes an
  // allocation for every element.
  std::vector<std::shared_ptr<const Boost>> Boosts;
  void Describe(engine::Fields& f) {
    f("name", Name);
    f("upgrade_price_coef", PriceCoef);
    f("max_upgrade_level", MaxLevel);
    f("boost", Boosts, {.In = "boosts"});
  }
};

struct Balance {
  std::vector<std::shared_ptr<const Machine>> Machines;
  void Describe(engine::Fields& f) { f("field", Machines); }
};

// Builds the text at the first call and keeps it, so both parsing benchmarks work on the same
// bytes.
const std::string& Text() {
  static const std::string text = [] {
    std::string all = "<root>\n";
    // The size is tested between fields, so the text ends with a whole field, slightly above
    // 1,000,000 bytes.
    for (int i = 0; all.size() < 1'000'000; ++i) {
      all += engine::Format(
          "  <field name=\"field_{0}\" upgrade_price_coef=\"1.{0}\" max_upgrade_level=\"200\">\n    <boosts>\n", i);
      // Ten boosts for each field. Level 2, for example, gives level="50" coef="24690" time="50m
      // 30s" hard="2".
      for (int level = 1; level <= 10; ++level)
        all += engine::Format("      <boost level=\"{0}\" coef=\"{1}\" time=\"{0}m 30s\" hard=\"{2}\"/>\n", level * 25,
                              level * 12345, level % 3);
      all += "    </boosts>\n  </field>\n";
    }
    return all + "</root>\n";
  }();
  return text;
}

void BareParse(benchmark::State& state) {
  for (auto _ : state) {
    pugi::xml_document document;
    // load_buffer works on a copy, so the shared text is unchanged for the next round.
    benchmark::DoNotOptimize(document.load_buffer(Text().data(), Text().size()));
  }
}
BENCHMARK(BareParse);

void FillConfiguration(benchmark::State& state) {
  XmlDocument document;
  // Parsed before the loop, so the rounds measure the filling of the objects without the parse.
  document.Parse(Text());
  for (auto _ : state) {
    // Made anew in each round, so filling starts from an empty list, and releasing the objects is
    // part of the time.
    Balance balance;
    benchmark::DoNotOptimize(CustomXmlParser::ParseConfig(balance, document.FirstChild()));
  }
}
BENCHMARK(FillConfiguration);

// A save of 200 KB: onto the device and back.
const XmlDocument& Save() {
  static const XmlDocument document = [] {
    XmlDocument made;
    XmlElement root = made.AddChild("root");
    for (int i = 0; i < 2000; ++i) {
      XmlElement field = root.AddChild("field_state");
      // The int64_t comes first so that the product is 64 bits wide; as an int it would overflow
      // from i = 18 on.
      AddAttrValue(field, "storage", int64_t{i} * 123456789);
      AddAttrValue(field, "progress", static_cast<float>(i) / 7);
      AddAttrValue(field, "upgrade_level", i);
      AddAttrValue(field, "robot_name", "robot");
    }
    return made;
  }();
  return document;
}

void SaveDocument(benchmark::State& state) {
  TemporaryFolder folder;
  // This call also builds the document, which keeps that work out of the timed loop.
  state.counters["bytes"] = static_cast<double>(Save().OuterXml().size());
  for (auto _ : state) benchmark::DoNotOptimize(XmlUtils::SaveXmlDocument(Save(), "save.xml", true, true).Success());
}
BENCHMARK(SaveDocument);

void LoadDocument(benchmark::State& state) {
  TemporaryFolder folder;
  // The file must be written before the loop reads it, and the folder has to live until the loop
  // is over.
  XmlUtils::SaveXmlDocument(Save(), "save.xml", true, true);
  for (auto _ : state) benchmark::DoNotOptimize(XmlUtils::LoadXmlDocumentFromSave("save.xml", true, 0).Success());
}
BENCHMARK(LoadDocument);

}  // namespace
}  // namespace VQ
