#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/SampleConfig.h"

namespace VQ {
namespace {

using testing::ElementsAre;
using testing::Pair;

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

}  // namespace
}  // namespace VQ
