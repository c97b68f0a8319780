#include <nlohmann/json.hpp>

#include "framework/core/Json.h"
#include "framework/core/TimeDelta.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

ENUM(Fruit, Unknown = -1, Apple, Pear)

struct Basket {
  std::string Name;
  int Count = 3;
  void Describe(engine::Fields& f) { FIELDS(f, Name, Count) }
  bool operator==(const Basket&) const = default;
};

struct Stall {
  std::string Type = "stall";
  bool IsOpen = false;
  float Price = 0;
  double Share = 0;
  int64_t Visitors = 0;
  Fruit Best = Fruit::Apple;
  std::vector<Basket> Baskets;
  std::set<int> Days;
  engine::OrderedMap<std::string, int> Stock;
  std::optional<Basket> Display;
  std::shared_ptr<Basket> Spare;
  Json Notes;
  void Describe(engine::Fields& f) {
    f("$type", Type);
    FIELDS(f, IsOpen, Price, Share, Visitors, Best, Baskets, Days, Stock, Display, Spare, Notes)
  }
};

struct JsonTest : FrameworkTest {
  JsonTextSerializer Serializer;
};

constexpr std::string_view StallText =
    R"({"$type":"__type","IsOpen":true,"Price":0.1,"Share":0.25,"Visitors":9007199254740993,"Best":1,)"
    R"("Baskets":[{"Name":"\"\n","Count":1},{"Name":"b","Count":2}],"Days":[1,5],"Stock":{"z":1,"a":2},)"
    R"("Display":{"Name":"d","Count":4},"Spare":null,"Notes":{"any":[1,null,"x"]}})";

TEST_F(JsonTest, WritesWhatItReads) {
  auto stall = Serializer.ToObject<Stall>(StallText);
  EXPECT_EQ(stall.Price, 0.1f);
  EXPECT_EQ(stall.Best, Fruit::Pear);
  EXPECT_EQ(stall.Baskets[0].Name, "\"\n");
  EXPECT_EQ(stall.Stock.At(0).first, "z");
  EXPECT_EQ(Serializer.ToJson(stall), StallText);
}

TEST_F(JsonTest, RenamesTheTypeInTheText) {
  auto stall = Serializer.ToObject<Stall>(R"({"__type":"__type"})", true);
  EXPECT_EQ(stall.Type, "$type");
  EXPECT_THAT(Serializer.ToJson(stall, true), testing::StartsWith(R"({"__type":"__type",)"));
}

struct Countdown {
  TimeDelta Left = TimeDelta::FromSec(1);
  void Describe(engine::Fields& f) { FIELDS(f, Left) }
};

TEST_F(JsonTest, ATimeSpanIsAnObject) {
  constexpr std::string_view text = R"({"Left":{"Span":900000005}})";
  auto countdown = Serializer.ToObject<Countdown>(text);
  EXPECT_EQ(countdown.Left.Span.Ticks, 900000005);
  EXPECT_EQ(Serializer.ToJson(countdown), text);
  EXPECT_EQ(Serializer.ToObject<Countdown>(R"({"Left":{}})").Left, TimeDelta::FromSec(1));
  for (const char* wrong : {R"({"Left":90})", R"({"Left":{"Span":"90"}})", R"({"Left":{"Span":1.5}})"})
    EXPECT_THROW(Serializer.ToObject<Countdown>(wrong), JsonException) << wrong;
}

TEST_F(JsonTest, FillsOnlyWhatTheTextHas) {
  Stall stall;
  stall.IsOpen = true;
  stall.Baskets = {{"old", 1}};
  stall.Display.emplace();
  Serializer.Populate(stall, R"({"Display":null,"Best":"pear","Price":"2.5","Unknown":[],"Baskets":[{"Name":"new"}]})");
  EXPECT_TRUE(stall.IsOpen);
  EXPECT_FALSE(stall.Display);
  EXPECT_EQ(stall.Best, Fruit::Pear);
  EXPECT_EQ(stall.Price, 2.5f);
  EXPECT_EQ(stall.Baskets, (std::vector<Basket>{{"new", 3}}));
  Serializer.PopulateFromToken(stall, Json{{"Visitors", 7}});
  EXPECT_EQ(stall.Visitors, 7);
}

TEST_F(JsonTest, RefusesWhatDoesntFit) {
  for (const char* text :
       {R"({"IsOpen":"perhaps"})", R"({"Baskets":{}})", R"({"Days":[1.5]})", R"([])", R"({"Visitors":[]})"})
    EXPECT_THROW(Serializer.ToObject<Stall>(text), JsonException) << text;
  EXPECT_ANY_THROW(Serializer.ToObject<Stall>("{"));
  EXPECT_THROW(Serializer.ToJObject(R"({"a":)" + std::string(100'000, '[')), JsonException);

  Basket basket{"old", 1};
  EXPECT_FALSE(JsonSerializerExtensions::TryParse(Serializer, "{", basket));
  EXPECT_EQ(basket, Basket{});
  EXPECT_EQ(TakeErrors().size(), 1u);
}

// What comes from outside is as long as its sender likes.
TEST_F(JsonTest, ALongTextTakesNoTimeToSpeakOf) {
  std::string baskets, stock;
  for (int i = 0; i < 100'000; ++i) {
    baskets += R"({"Count":1},)";
    stock += engine::Format(R"("{0}":1,)", i);
  }
  const auto start = std::chrono::steady_clock::now();
  const auto stall =
      Serializer.ToObject<Stall>(R"({"Baskets":[)" + baskets + R"({}],"Stock":{)" + stock + R"("z":2}})");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
  EXPECT_EQ(stall.Baskets.size(), 100'001U);
  EXPECT_EQ(*stall.Stock.Find("z"), 2);
}

TEST_F(JsonTest, AStateTellsWhyItIsNone) {
  using Result = JsonTextUtils::JsonTokenizeResult;
  for (auto [text, expected] : std::initializer_list<std::pair<const char*, Result>>{{"", Result::NullInput},
                                                                                     {"[]", Result::NullInput},
                                                                                     {" {}", Result::InvalidStartToken},
                                                                                     {"{]", Result::InvalidStartToken},
                                                                                     {"[1]", Result::TokenizeException},
                                                                                     {"{x}", Result::TokenizeException},
                                                                                     {"{ }", Result::Success}}) {
    Json tree;
    EXPECT_EQ(JsonTextUtils::TokenizeStateJson(Serializer, text, true, tree), expected) << text;
    EXPECT_EQ(tree.is_object(), expected == Result::Success);
  }
  EXPECT_EQ(TakeErrors().size(), 2u);  // one for each exception
}

TEST_F(JsonTest, MembersHaveDefaultsAndOtherKindsAreReported) {
  Json dict = {{"text", "12"}, {"part", "1.9"},   {"word", "abc"},  {"big", (int64_t{1} << 32) + 1},
               {"yes", true},  {"none", nullptr}, {"list", {1, 2}}, {"dict", {{"a", 1}}}};
  EXPECT_EQ(JsonExtensions::GetStr(dict, "missing"), "");
  EXPECT_EQ(JsonExtensions::GetStr(dict, "big"), std::nullopt);
  EXPECT_EQ(JsonExtensions::GetLong(dict, "text"), 12);
  EXPECT_EQ(JsonExtensions::GetLong(dict, "part"), 1);
  EXPECT_EQ(JsonExtensions::GetInt(dict, "big"), 1);
  EXPECT_EQ(JsonExtensions::GetLong(dict, "none"), 0);
  EXPECT_TRUE(JsonExtensions::GetBool(dict, "yes"));
  EXPECT_TRUE(JsonExtensions::GetDict(dict, "dict") && JsonExtensions::GetList(dict, "list"));
  EXPECT_FALSE(JsonExtensions::GetDict(dict, "list") || JsonExtensions::GetList(dict, "missing"));
  EXPECT_EQ(JsonExtensions::GetLong(dict, "word") + JsonExtensions::GetLong(dict, "yes"), 0);
  EXPECT_FALSE(JsonExtensions::GetBool(dict, "text"));
  EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(JsonTest, AResultSaysWhatCameOut) {
  EXPECT_EQ(JsonLoadResult::NotFound().ToString(), "Type: NotFound, Document: , Exception: ");
  EXPECT_TRUE(JsonLoadResult::Loaded(std::make_shared<IJsonPayload>()).Success());
}

}  // namespace
}  // namespace VQ
