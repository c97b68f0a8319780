/*
 * Checks how XML attributes and child elements become the fields of a config. A type lists its
 * fields in Describe, and ParseConfig walks that list over a node, applying versions, formats and
 * containers. The structs here start with values unlike those expected, so that a field left alone
 * can be told from one that was read as zero or emptied. Mistakes in the text mostly give zero or
 * a skipped entry; a version that is too new is logged, and a repeated key throws.
 */
#include "framework/core/TimeDelta.h"
#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/SampleConfig.h"
#include "framework/xml/SimpleValues.h"

namespace VQ {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Parses the text and fills a fresh T, expecting ParseConfig to return accepted. The document ends
// with this call, so the returned config has to own what it read.
template <class T>
T Parsed(std::string_view text, bool accepted = true) {
  XmlDocument document;
  EXPECT_EQ(document.Parse(text).Reason, "");
  T config;
  EXPECT_EQ(CustomXmlParser::ParseConfig(config, document.FirstChild()), accepted);
  return config;
}

TEST(CustomXmlParser, ReadsTheSample) {
  auto config = Parsed<SampleConfig>(SampleConfig::RawText);
  EXPECT_EQ(config.StringField, "test string field");
  EXPECT_EQ(config.IntField, 5);
  EXPECT_EQ(config.FloatField, 0.1f);
  EXPECT_THAT(config.IntList, ElementsAre(0, 1, 2, 3, 4, 6));
  EXPECT_THAT(config.StringDict, ElementsAre(Pair("a", "0"), Pair("b", "1"), Pair("c", "2")));
  ASSERT_TRUE(config.ChildConfig);
  EXPECT_EQ(config.ChildConfig->StringField, "qwer");
  EXPECT_EQ(config.ChildConfig->FloatField, 1.51f);
  EXPECT_EQ(config.ChildConfig->DateField, engine::DateTime::Of(2019, 12, 19, 20));
  EXPECT_THAT(config.ChildConfig->SetField, ElementsAre("a", "b", "c"));
  EXPECT_TRUE(config.ChildConfig->BoolField);
}

TEST(CustomXmlParser, ReadsWhatTheFileVersionCarries) {
  constexpr std::string_view text = R"(<root cfg_ver="{0}" string_field="a" introduced_value="true"
    deprecated_value="true" int_field="4"><int value="1"/></root>)";
  auto at = [&](int version, bool accepted = true) {
    return Parsed<SampleConfig>(engine::Format(text, version), accepted);
  };
  // Version 0 lacks the introduced field, 1 has both, and 2 has dropped the deprecated one.
  // Version 3 is above the maximum, so it is refused and logged. Version -1 is accepted without an
  // error, yet nothing is read from it.
  SampleConfig oldest = at(0), middle = at(1), newest = at(2), tooNew = at(3, false), none = at(-1);
  EXPECT_EQ(std::tuple(oldest.StringField, oldest.IntroducedValue, oldest.DeprecatedValue),
            std::tuple("a", false, true));
  EXPECT_EQ(std::tuple(middle.StringField, middle.IntroducedValue, middle.DeprecatedValue),
            std::tuple("a", true, true));
  EXPECT_EQ(std::tuple(newest.StringField, newest.IntroducedValue, newest.DeprecatedValue),
            std::tuple("a", true, false));
  for (const SampleConfig* each : {&tooNew, &none}) {
    EXPECT_EQ(each->IntField, 0);
    EXPECT_THAT(each->IntList, ElementsAre());
  }
  // An empty node is refused and logged, which accounts for the second of the two errors below.
  EXPECT_FALSE(CustomXmlParser::ParseConfig(oldest, XmlNode()));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("is 3, which, max supported is 2"),
                                        testing::HasSubstr("Cannot parse config")));
}

ENUM(Crop, None, Corn, Wheat = 5)

struct Plain {
  // Seven, true and Corn are unlike what bad text gives, so a kept value and a zeroed one cannot
  // be confused.
  int Whole = 7;
  uint32_t Positive = 7;
  float Real = 7, Long = 7;
  bool Flag = true;
  Crop Kind = Crop::Corn;
  engine::DateTime Date = engine::DateTime::Of(2000, 1, 1);
  // A member may share the name of its class only while the class declares no constructor, so
  // adding one to this struct would not compile.
  TimeDelta Plain, Ms, Min, Hr, Complex;
  void Describe(engine::Fields& f) {
    f("whole", Whole);
    f("positive", Positive);
    f("real", Real);
    // Three decimals instead of the usual two: 0.1256 is read as 0.126.
    f("long", Long, {.Format = "3"});
    f("flag", Flag);
    f("kind", Kind);
    f("date", Date);
    f("sec", Plain);
    f("ms", Ms, {.Format = TimeDeltaFormat::Ms});
    f("min", Min, {.Format = TimeDeltaFormat::Min});
    f("hr", Hr, {.Format = TimeDeltaFormat::Hr});
    f("complex", Complex, {.Format = TimeDeltaFormat::Complex});
  }
};

TEST(CustomXmlParser, ReadsPlainValuesInTheirForms) {
  auto good =
      Parsed<Plain>(R"xml(<x whole="(1,000)" positive="1e3" real="0.125" long="0.1256" flag=" TRUE " kind="Wheat"
    date="2019-12-19" sec="1.234" ms="90000" min="90" hr="2.5" complex="1h 30m"/>)xml");
  // Brackets mean a negative number and the comma separates thousands, so (1,000) is -1000.
  EXPECT_EQ(good.Whole, -1000);
  EXPECT_EQ(good.Positive, 1000u);
  // Rounded to two decimals. 0.125 lies exactly halfway and goes to the even digit, 0.12.
  EXPECT_EQ(good.Real, 0.12f);
  EXPECT_EQ(good.Long, 0.126f);
  EXPECT_TRUE(good.Flag);
  EXPECT_EQ(good.Kind, Crop::Wheat);
  EXPECT_EQ(good.Date, engine::DateTime::Of(2019, 12, 19));
  // Seconds are rounded to two decimals as well, so 1.234 becomes 1.23 s, or 1230 ms.
  EXPECT_EQ(good.Plain.MsLong(), 1230);
  EXPECT_EQ(good.Ms.MsLong(), 90000);
  EXPECT_EQ(good.Min.MsLong(), 90 * 60'000);
  EXPECT_EQ(good.Hr.MsLong(), 150 * 60'000);
  EXPECT_EQ(good.Complex.MsLong(), 90 * 60'000);

  // Bad text is zero, also for numbers that no value can hold; an empty one is as good as absent.
  auto bad = Parsed<Plain>(R"(<x whole="99999999999" positive="-1" real="x" long="" flag="1" kind="corn"
    date="2019-12-19 20:00" sec="1h" ms="1e30" min="1e38" hr="9e37" complex="90"/>)");
  EXPECT_EQ(bad.Whole, 0);
  EXPECT_EQ(bad.Positive, 0u);
  EXPECT_EQ(bad.Real, 0);
  // The attribute is there but empty, so the field keeps its 7.
  EXPECT_EQ(bad.Long, 7);
  EXPECT_FALSE(bad.Flag);
  // Names of an enum must match in case, and this failure is the one in this text that is logged.
  EXPECT_EQ(bad.Kind, Crop::None);
  EXPECT_EQ(bad.Date, engine::DateTime());
  // 1e38 minutes and 9e37 hours still fit a float, but their milliseconds do not. "1h" fails where
  // plain seconds are wanted, and "90" fails in the complex form because it has no unit.
  for (TimeDelta each : {bad.Plain, bad.Ms, bad.Min, bad.Hr, bad.Complex}) EXPECT_TRUE(each.IsZero());
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Failed to convert 'corn' to Crop")));
  // A number is taken as the value itself, even when the enum has no name for it.
  EXPECT_EQ(Parsed<Plain>(R"(<x kind="3"/>)").Kind, static_cast<Crop>(3));
}

// Reads itself as a part of something else, and by its fields as an item.
struct Reward {
  int Hard = 0;
  // The factor 100 shows which way a Reward was read: hard="2" gives 200 through Load and 2
  // through Describe.
  void Load(XmlNode node) { Hard = 100 * engine::ToInt32(std::atof(node.Attribute("hard"))); }
  void Save(XmlElement) const {}
  void Describe(engine::Fields& f) { f("hard", Hard); }
};

struct Part {
  static constexpr engine::ClassDeclaration Declaration{.CurrentVersion = 1};
  int Index = -1, Level = 1;
  bool IsReady = false;
  void Describe(engine::Fields& f) {
    // Without the attribute, an index field takes the element's place in its list; with one, as in
    // index="8", the attribute wins.
    f("index", Index, {.Index = true});
    f("level", Level);
  }
  void OnAfterParsing() { IsReady = true; }
};

struct Whole {
  // Two parts to begin with, so the tests can see that reading replaces a list instead of adding
  // to it.
  std::vector<Part> Parts{{}, {}};
  std::vector<int> Direct{1, 2};
  std::set<int> Set;
  engine::OrderedMap<std::string, std::shared_ptr<const Part>> ByName;
  engine::OrderedMap<Crop, int> ByCrop;
  std::shared_ptr<const Part> First;
  std::shared_ptr<const Reward> Single;
  Reward Hosted;
  std::vector<Reward> Rewards;
  bool PartsWereReady = false;
  void Describe(engine::Fields& f) {
    f("part", Parts, {.In = "parts"});
    f("n", Direct);
    // The wrapper named here has no effect on a set: its elements are read straight from the
    // parent.
    f("s", Set, {.In = "ignored"});
    f("named", ByName);
    f("crop", ByCrop);
    f("first", First);
    f("reward", Single);
    f("self", Hosted, {.Hosted = true});
    f("item", Rewards);
  }
  // Sees a ready First because the hook of a child runs before that of its parent.
  void OnAfterParsing() { PartsWereReady = First && First->IsReady; }
};

TEST(CustomXmlParser, ReadsCollectionsAndObjects) {
  auto whole = Parsed<Whole>(R"(<x hard="1"><part level="9"/><parts><part level="2"/><part cfg_ver="2" level="3"/>
    <part index="8"/></parts><parts><part/></parts><s value="4"/><s value="4"/><s value=""/><s value="x"/>
    <named name="a" level="5"/><named level="6"/><crop name="Corn" value="3"/><crop name="Wheat"/>
    <first level="7"/><first level="8"/><reward hard="2"/><item hard="3"/></x>)");
  // The part outside the wrapper and the second wrapper are both passed over, which leaves the
  // three parts of the first one.
  ASSERT_EQ(whole.Parts.size(), 3u);
  EXPECT_EQ(whole.Parts[0].Index, 0);
  EXPECT_EQ(whole.Parts[0].Level, 2);
  EXPECT_EQ(whole.Parts[1].Level, 1);  // too new: as made, but counted
  EXPECT_EQ(whole.Parts[1].Index, -1);
  EXPECT_EQ(whole.Parts[2].Index, 8);
  // No n element is present, and the list is emptied instead of keeping its 1 and 2.
  EXPECT_THAT(whole.Direct, ElementsAre());
  // Both fours become one entry, while the empty text and "x" are both read as 0.
  EXPECT_THAT(whole.Set, ElementsAre(0, 4));
  // The entry without a name is dropped without an error, as is the crop that has no value.
  ASSERT_EQ(whole.ByName.Size(), 1u);
  EXPECT_EQ(whole.ByName.At(0).second->Level, 5);
  EXPECT_THAT(whole.ByCrop, ElementsAre(Pair(Crop::Corn, 3)));
  // Of two elements for a single object the first one counts.
  EXPECT_EQ(whole.First->Level, 7);
  EXPECT_TRUE(whole.PartsWereReady);
  EXPECT_EQ(whole.Single->Hard, 200);
  // A hosted field has no element of its own: it reads hard="1" from the root.
  EXPECT_EQ(whole.Hosted.Hard, 100);
  EXPECT_EQ(whole.Rewards.at(0).Hard, 3);
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("is 2, which, max supported is 1")));

  // A missing wrapper empties the list too, and the part lying beside it is not picked up.
  EXPECT_THAT(Parsed<Whole>(R"(<x hard="1"><part/></x>)").Parts, ElementsAre());
  XmlDocument twice;
  twice.Parse(R"(<x hard="1"><named name="a"/><named name="a"/></x>)");
  EXPECT_THROW(CustomXmlParser::ParseConfig(whole, twice.FirstChild()), DuplicateKeyException);
}

}  // namespace
}  // namespace VQ
