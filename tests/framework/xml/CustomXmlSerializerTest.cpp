/*
 * Checks the text that the serializer makes of a config and that the parser can read it back. The
 * same Describe drives both directions; each field's mode decides whether a default value is
 * written, and the versions of a SerializationContext decide which fields exist for an older
 * reader. Results are compared as whole documents, so the order of attributes and elements is part
 * of what is checked.
 */
#include "framework/core/TimeDelta.h"
#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/CustomXmlSerializer.h"
#include "framework/xml/ReflectionCache.h"
#include "framework/xml/SampleConfig.h"

namespace VQ {
namespace {

using engine::DefaultMode;

TEST(CustomXmlSerializer, WritesWhatTheParserReads) {
  XmlDocument document;
  document.Parse(SampleConfig::RawText);
  SampleConfig config;
  CustomXmlParser::ParseConfig(config, document.FirstChild());
  std::string text = CustomXmlSerializer().SerializeToNewDocument(config).OuterXml();
  // Attributes come first, then child elements. The deprecated field is absent, since version 2 no
  // longer carries it, while a false introduced_value is still written.
  EXPECT_EQ(text, R"(<root cfg_ver="2" string_field="test string field" int_field="5" float_field="0.1" )"
                  R"(introduced_value="false"><child_object string_param="qwer" float_param="1.51" )"
                  R"(date_time="2019-12-19 20-00" bool_param="true"><set value="a"/><set value="b"/><set value="c"/>)"
                  R"(</child_object><int value="0"/><int value="1"/><int value="2"/><int value="3"/><int value="4"/>)"
                  R"(<int value="6"/><string_dict name="a" value="0"/><string_dict name="b" value="1"/>)"
                  R"(<string_dict name="c" value="2"/></root>)");
  document.Parse(text);
  SampleConfig again;
  ASSERT_TRUE(CustomXmlParser::ParseConfig(again, document.FirstChild()));
  // Comparing the second text with the first covers the fields without needing SampleConfig to be
  // comparable.
  EXPECT_EQ(CustomXmlSerializer().SerializeToNewDocument(again).OuterXml(), text);
}

struct Values {
  int Zero = 0, ZeroKept = 0, ZeroTried = 0, Five = 5, ZeroOfFive = 0;
  // Rounds to 0.00 at two decimals, so it counts as zero and is left out.
  float Small = 0.004f;
  bool No = false, NoTried = false;
  std::string Empty, TriedZero = "0";
  // Ms copies Half, and members are initialised in the order of declaration, so Half has to stay
  // in front of it.
  TimeDelta None, NoneComplex, Half = TimeDelta::FromSec(90), Ms = Half, Hours = TimeDelta::FromSec(5400);
  engine::DateTime Old = engine::DateTime::Of(1899, 1, 1);
  std::vector<int> List, ListTried;
  std::set<int> Set{1};
  std::optional<int> Missing;
  void Describe(engine::Fields& f) {
    // Static because a field keeps just the address. The default becomes 5 here, so Five is left
    // out and ZeroOfFive, though zero, is written.
    static const engine::FieldDetails five{.DefaultValues = {"5", "7"}};
    // Positions put the list before the set although the set is described first. The set ignores
    // its wrapper; the empty list still writes one.
    f("set", Set, {.In = "no", .Position = 2});
    f("list", List, {.In = "wrapped", .Position = 1});
    f("list_tried", ListTried, {.In = "tried", .Mode = DefaultMode::TrySkipDefaultValue});
    f("zero", Zero);
    f("zero_kept", ZeroKept, {.Mode = DefaultMode::AlwaysUseDefaultValue});
    f("zero_tried", ZeroTried, {.Mode = DefaultMode::TrySkipDefaultValue});
    f("five", Five, {.Mode = DefaultMode::TrySkipDefaultValue, .Details = &five});
    f("zero_of_five", ZeroOfFive, {.Mode = DefaultMode::TrySkipDefaultValue, .Details = &five});
    f("small", Small);
    f("no", No);
    f("no_tried", NoTried, {.Mode = DefaultMode::TrySkipDefaultValue});
    f("empty", Empty);
    // The text "0" counts as a default in this mode and is left out, though it is not empty.
    f("tried_zero", TriedZero, {.Mode = DefaultMode::TrySkipDefaultValue});
    f("none", None);
    f("none_complex", NoneComplex, {.Format = "cmplx"});
    f("half", Half, {.Format = "min"});
    f("ms", Ms, {.Format = "ms"});
    f("hours", Hours, {.Format = "hr"});
    f("old", Old);
    f("missing", Missing, {.Mode = DefaultMode::AlwaysUseDefaultValue});
    // Values declares no version and is written as version 0, so a field introduced in 1 does not
    // appear.
    f("later", Five, {.IntroducedIn = 1});
  }
};

TEST(CustomXmlSerializer, LeavesDefaultsOutAsTheFieldsAsk) {
  // Zero, empty text and the date of 1899 vanish by default, but a false flag and the complex form
  // of no time are written. Half is 90 s, or 1.5 minutes, and Hours is 5400 s, or 1.5 hours.
  EXPECT_EQ(CustomXmlSerializer().SerializeToNewDocument(Values()).OuterXml(),
            R"(<error zero_kept="0" zero_of_five="0" no="false" none_complex="0s" half="1.5" ms="90000" hours="1.5" )"
            R"(missing=""><wrapped/><set value="1"/></error>)");
}

TEST(CustomXmlSerializer, WritesTheVersionsOfItsContext) {
  RegisterFrameworkConfigs();
  SerializationContext context;
  // An empty version is not added, hence the size of 1 below.
  context.AppendVersion("");
  context.AppendVersion("1.0");
  ASSERT_EQ(context.Versions.Size(), 1u);
  context.Versions.At(0).second->RawElementVersions.Set("VQ::SampleConfig", 1);
  // No type of this name is in use here; the entry must not disturb writing or reading the
  // context.
  context.Versions.At(0).second->RawElementVersions.Set("VQ::Gone", 1);

  XmlDocument document = CustomXmlSerializer().SerializeToNewDocument(context);
  SerializationContext read;
  ASSERT_TRUE(CustomXmlParser::ParseConfig(read, document.FirstChild()));
  SampleConfig config;
  config.DeprecatedValue = true;
  // The versions come from the context that was read back, so this also proves that they survive
  // the XML. At version 1 both the introduced and the deprecated field are written.
  XmlDocument old = CustomXmlSerializer(read.Versions.At(0).second).SerializeToNewDocument(config);
  EXPECT_EQ(old.OuterXml(), R"(<root cfg_ver="1" float_field="0" deprecated_value="true" introduced_value="false"/>)");
}

}  // namespace
}  // namespace VQ
