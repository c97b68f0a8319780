#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlRecord.h"

namespace VQ {
namespace {

ENUM(ConveyorMood, Waiting, Loading)

struct Line {
  ConveyorMood Mood = ConveyorMood::Waiting;
  float Progress = 0;
  void Describe(engine::Fields& f) {
    f("mood", Mood);
    f("progress", Progress);
  }
};

// A form that no list of fields says: two numbers in one attribute.
struct Span {
  int From = 0, To = 0;
  void Load(XmlNode node) {
    std::string text = GetAttrValue(node, "span", "0-0");
    engine::Parse(text.substr(0, text.find('-')), From);
    engine::Parse(text.substr(text.find('-') + 1), To);
  }
  void Save(XmlElement element) const { AddAttrValue(element, "span", engine::Format("{0}-{1}", From, To)); }
};

struct Barn {
  bool IsActive = true;
  std::string Worker = "farmer";
  engine::DateTime LastVisit;
  std::vector<Line> Lines;
  std::vector<std::shared_ptr<Span>> Spans;
  std::vector<std::string> Robots;
  engine::OrderedMap<int, Line> ByLevel;
  engine::OrderedMap<std::string, int> Prices;
  Span Open;
  void Describe(engine::Fields& f) {
    if (f.Reading()) IsActive = false;  // absent means no
    f("active", IsActive);
    f("worker", Worker);
    f("last_visit", LastVisit);
    f("line", Lines, {.In = "lines"});
    f("span", Spans);
    f("robots", Robots, {.Attribute = "robot"});
    f("level", ByLevel);
    f("price", Prices, {.In = "prices"});
    f("open", Open);
  }
};

TEST(XmlRecord, IsReadBackAsItWasSaved) {
  Barn barn;
  barn.Worker = "a \"b\" <c>\n&";
  barn.LastVisit = engine::DateTime::Of(2021, 5, 3, 7, 45);
  barn.Lines = {{ConveyorMood::Loading, 0.5f}, {}};
  barn.Spans = {std::make_shared<Span>(Span{1, 2}), nullptr};
  barn.Robots = {"Bolt", ""};
  barn.ByLevel = {{7, {ConveyorMood::Loading, 1}}, {3, {}}};
  barn.Prices = {{"b", 1}, {"", 9}, {"a", -2}};
  barn.Open = {3, 4};
  XmlDocument document;
  std::string text = CreateFrom(document, barn).OuterXml();
  EXPECT_EQ(text,
            "<root active=\"true\" worker=\"a &quot;b&quot; &lt;c>&#10;&amp;\" last_visit=\"1620027900\"><lines>"
            "<line mood=\"Loading\" progress=\"0.5\"/><line mood=\"Waiting\" progress=\"0\"/></lines>"
            "<span span=\"1-2\"/><robots robot=\"Bolt\"/><robots robot=\"\"/>"
            "<level name=\"7\" mood=\"Loading\" progress=\"1\"/><level name=\"3\" mood=\"Waiting\" progress=\"0\"/>"
            "<prices><price name=\"b\" value=\"1\"/><price name=\"a\" value=\"-2\"/></prices>"
            "<open span=\"3-4\"/></root>");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("An entry 'price' of 'prices' has no key and is not saved"));
  XmlDocument again;
  again.Parse(text);
  Barn read = LoadAs<Barn>(again);
  EXPECT_EQ(read.Worker, barn.Worker);
  XmlDocument copy;
  EXPECT_EQ(CreateFrom(copy, read).OuterXml(), text);
}

}  // namespace
}  // namespace VQ
