/*
 * Checks the helpers that read and write single attributes, lists and maps on XML nodes. Readers
 * return the caller's default when an attribute is absent or does not fit the type, unlike
 * ParseConfig, which turns bad text into zero. Writers produce forms that the readers understand.
 * List and map helpers either convert one attribute per element or fill an object through its
 * Describe, with callbacks where the caller wants to make or write the item itself.
 */
#include "framework/core/TimeDelta.h"
#include "framework/xml/XmlElementExtensions.h"

namespace VQ {
namespace {

using engine::DateTime;
using testing::ElementsAre;
using testing::Pair;

// Expects the text to be well formed. The caller keeps the returned document for as long as it
// uses nodes from it.
XmlDocument Parsed(std::string_view text) {
  XmlDocument document;
  EXPECT_EQ(document.Parse(text).Reason, "");
  return document;
}

TEST(XmlNodeExtensions, ReadWhatTheyCanAndElseTheDefault) {
  XmlDocument document = Parsed(R"xml(<root blank=" 12 " thousand="1,000" low="(5)" half="5.5" big="99999999999"
    yes="TRUE" one="1" none="" moment="60" far="99999999999999999" minute="2021-05-03 07-45" colon="2021-05-03 07:45"
    span="90000" words="1m 30s" long="99999999999999999" tongue="german" other="klingon"/>)xml");
  XmlNode root = document.FirstChild();
  EXPECT_EQ(GetAttrValue(root, "blank", 7), 12);
  EXPECT_EQ(GetAttrValue(root, "thousand", 7), 1000);
  EXPECT_EQ(GetAttrValue(root, "low", 7), -5);
  // -5 does not fit an unsigned number, so the default is returned instead of a wrapped value.
  EXPECT_EQ(GetAttrValue(root, "low", 7u), 7u);
  // A fraction is not cut to 5 for an int: it counts as unreadable.
  EXPECT_EQ(GetAttrValue(root, "half", 7), 7);
  EXPECT_EQ(GetAttrValue(root, "half", 7.f), 5.5f);
  EXPECT_EQ(GetAttrValue(root, "big", 7), 7);
  EXPECT_EQ(GetAttrValue(root, "big", int64_t{7}), 99999999999);
  EXPECT_TRUE(GetAttrValue(root, "yes", false));
  EXPECT_FALSE(GetAttrValue(root, "one", false));
  // A plain number is read as seconds since the start of 1970, so 60 is one minute past midnight.
  EXPECT_EQ(GetAttrValue(root, "moment", DateTime()), DateTime::Of(1970, 1, 1, 0, 1));
  EXPECT_EQ(GetAttrValue(root, "far", DateTime()), DateTime());
  EXPECT_EQ(GetAttrValue(root, "minute", DateTime()), DateTime::Of(2021, 5, 3, 7, 45));
  EXPECT_EQ(GetAttrValue(root, "colon", DateTime()), DateTime());
  // A bare number means milliseconds, so 90000 and "1m 30s" are the same 90 seconds.
  for (const char* each : {"span", "words"}) EXPECT_EQ(GetAttrValue(root, each, TimeDelta()).Sec(), 90);
  EXPECT_EQ(GetAttrValue(root, "long", TimeDelta::FromSec(1)), TimeDelta::FromSec(1));

  std::string text = "old";
  // Present but empty counts as found for a string, so the old text is overwritten.
  EXPECT_TRUE(TryGetAttrValue(root, "none", text));
  EXPECT_EQ(text, "");
  EXPECT_THROW(GetNotEmptyStringAttr(root, "none"), InvalidOperationException);
  engine::Language language;
  EXPECT_TRUE(TryGetAttrValue(root, "tongue", language));
  EXPECT_EQ(language, engine::Language::German);
  EXPECT_FALSE(TryGetAttrValue(root, "absent", language));
  // A failed attempt does not leave the former value: German is reset to Unknown.
  EXPECT_EQ(language, engine::Language::Unknown);
}

TEST(XmlElementExtensions, WriteWhatTheReadersFindAgain) {
  XmlDocument document;
  XmlElement root = document.AddChild("root");
  AddAttrValue(root, "tenth", 0.1f);
  AddAttrValue(root, "span", TimeDelta{{15'000}});
  AddAttrValue(root, "moment", DateTime::Of(1969, 12, 31, 23, 59, 59));
  AddAttrValue(root, "text", "a");
  AddAttrValue(root, "text", "b");
  AddNonDefaultValue(root, "level", -1, 1);
  AddNonDefaultValue(root, "same", 1.5f, 1.5f);
  // The date one second before 1970 becomes -1, the second text replaces the first, and same is
  // missing because it equals its default.
  EXPECT_EQ(document.OuterXml(), R"(<root tenth="0.1" span="1" moment="-1" text="b" level="-1"/>)");

  EXPECT_TRUE(TryChangeAttr<int>(root, "level", [](int level) { return level + 5; }));
  // "-1" cannot be read as a bool, so the change is not made and the attribute stays for the check
  // below.
  EXPECT_FALSE(TryChangeAttr<bool>(root, "level", [](bool) { return true; }));
  EXPECT_FALSE(TryChangeAttr<int>(root, "absent", [](int) { return 1; }));
  EXPECT_EQ(GetAttrValue(root, "level", 0), 4);
}

struct Robot {
  std::string Name;
  int Level = 0;
  // Name is not described, so Level is the one field read or written; a name in the XML comes from
  // the key of a map.
  void Describe(engine::Fields& f) { f("level", Level); }
};

TEST(XmlNodeExtensions, ReadListsAndMaps) {
  XmlDocument document = Parsed(R"(<root><n v="1"/><in><n v="2"/><n v="x"/></in><in><n v="9"/></in><n v="3"/>
    <text t="a"/><text t=""/><bad/><key name="a" value="1"/><key name="b"/><key name="a" value="3"/>
    <robot name="Bolt" level="1"/><robot name="Nut" level="2"/><robot name="Cog" level="3"/></root>)");
  XmlNode root = document.FirstChild();
  // Takes the direct children alone: the 2 and 9 inside the in elements are not found.
  EXPECT_THAT(LoadNodeList(root, "n", "v", 0), ElementsAre(1, 3));
  // Goes into the first in element and no further; "x" is no number and becomes the default 7.
  EXPECT_THAT(LoadNodeList(root, "in", "n", "v", 7.f), ElementsAre(2, 7));
  EXPECT_THAT(LoadNodeList(root, "absent", "n", "v", 0), ElementsAre());
  EXPECT_THAT(LoadNodeList(root, "text", "t"), ElementsAre("a", ""));
  // An element without the attribute throws here, where the numeric lists would use a default.
  EXPECT_THROW(LoadNodeList(root, "bad", "t"), InvalidOperationException);
  // The second "a" replaces the value of the first but keeps its place, and "b" without a value
  // gets the default.
  EXPECT_THAT(LoadNodeDict(root, "key", 2), ElementsAre(Pair("a", 3), Pair("b", 2)));
  EXPECT_THROW(LoadNodeDict(root, "bad", 2), InvalidOperationException);

  std::vector<int> places;
  auto robots = LoadNodeList(root, "robot", [&](int place) {
    places.push_back(place);
    // The second call returns null, which skips Nut. The place is not used up, so Cog is offered 1
    // again and ends as robots[1].
    return places.size() == 2 ? nullptr : std::make_shared<Robot>();
  });
  EXPECT_THAT(places, ElementsAre(0, 1, 1));
  ASSERT_EQ(robots.size(), 2u);
  EXPECT_EQ(robots[1]->Level, 3);
  // The callback makes the object before the fields are read, so Nut starts at -1 and the
  // attribute turns it into 2.
  auto byName = LoadNodeDict(root, "robot", [](const std::string& name, int index) { return Robot{name, -index}; });
  ASSERT_EQ(byName.Size(), 3u);
  EXPECT_EQ(byName.Find("Nut")->Level, 2);
  EXPECT_EQ(LoadFromXPath(root, "robot", Robot{"one", 0}).Level, 1);
  EXPECT_EQ(LoadFromXPathStrict(root, "robot[@name='Cog']", Robot()).Level, 3);
  // Without a match the object passed in comes back unchanged.
  EXPECT_EQ(LoadFromXPath(root, "absent", Robot{"one", 5}).Level, 5);
}

TEST(XmlElementExtensions, LetTheCallerWriteAndFindItems) {
  XmlDocument document;
  XmlElement root = document.AddChild("root"), list = root.AddChild("list");
  SaveNodeRawList(list, "n", std::vector{1, 2}, [](int item, XmlElement to) { AddAttrValue(to, "twice", 2 * item); });
  XmlElement first = SelectFirstNode(root, "list", "n");
  // The element found is a handle into the document, so writing to it changes the tree.
  AddAttrValue(first, "first", true);
  EXPECT_EQ(document.OuterXml(), R"(<root><list><n twice="2" first="true"/><n twice="4"/></list></root>)");
  // A missing parent gives an empty element instead of an exception.
  EXPECT_FALSE(SelectFirstNode(root, "absent", "n"));
}

TEST(XmlElementExtensions, WriteListsAndMaps) {
  XmlDocument document;
  XmlElement root = document.AddChild("root");
  SaveNodeList(root, "n", "v", std::vector{1, 2});
  // An empty list still writes its parent, so it can be told from a list that was never saved.
  SaveNodeListWithParent(root, "texts", "t", "v", std::vector<std::string>{});
  SaveNodeList(root, "robot", std::vector{std::make_shared<Robot>(Robot{"", 4})});
  SaveListToNewChild(root, "robots", "robot", std::vector<Robot>{});
  // The entry with the empty key is skipped and logged; the others keep the order in which they
  // were added.
  SaveNodeDict(root, "key", engine::OrderedMap<std::string, bool>{{"b", true}, {"", true}, {"a", false}});
  SaveNodeDictWithParent(root, "named", "robot", engine::OrderedMap<std::string, Robot>{{"Nut", {"Nut", 2}}});
  SaveVectorToNode({1.5f, -2}, root);
  EXPECT_EQ(document.OuterXml(), R"(<root x="1.5" y="-2"><n v="1"/><n v="2"/><texts/><robot level="4"/><robots/>)"
                                 R"(<key name="b" value="true"/><key name="a" value="false"/>)"
                                 R"(<named><robot name="Nut" level="2"/></named></root>)");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("An entry 'key' of 'root' has no key and is not saved"));
}

}  // namespace
}  // namespace VQ
