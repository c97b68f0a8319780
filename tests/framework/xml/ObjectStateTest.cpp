/*
 * Checks ObjectState, a tree that describes a config field by field, as an editor might show it.
 * The serializer builds the tree from an object or from a type alone, with a filter choosing the
 * fields; the parser fills an object from such a tree; Override lays an edited tree over a base.
 * Nodes are shared pointers and may be null, so the tests also watch where nulls stay and where
 * nodes are shared. Tree contains itself, which puts recursion to the test.
 */
#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/CustomXmlSerializer.h"
#include "framework/xml/ObjectState.h"
#include "framework/xml/SampleConfig.h"
#include "framework/xml/XmlNodeExtensions.h"

namespace VQ {
namespace {

using testing::ElementsAre;

struct Tree {
  int Speed = 3, Hidden = 0, New = 0;
  std::vector<std::shared_ptr<Tree>> Branches;
  std::shared_ptr<Tree> Top;
  std::shared_ptr<SampleConfigChild> Leaf;
  engine::OrderedMap<int, float> Rates;
  void Describe(engine::Fields& f) {
    // These details are static because the fields refer to them by address after Describe has
    // returned.
    static const engine::FieldDetails speed{.CustomValues = {{"speed"}}, .CustomRanges = {{0, 10, 5}}};
    static const engine::FieldDetails hidden{.Access = std::string(AccessRules::Transient)};
    static const engine::FieldDetails rates{.CustomValues = {{"level", CustomValueMode::Key}}};
    f("speed", Speed, {.Details = &speed});
    f("hidden", Hidden, {.Details = &hidden});
    f("new", New, {.IntroducedIn = 1});
    f("branch", Branches);
    f("top", Top);
    f("leaf", Leaf);
    f("rate", Rates, {.Details = &rates});
  }
};

// Turns a null node into "none", so gaps in a list can be compared along with the texts.
std::vector<std::string> Texts(const std::vector<ObjectStatePtr>& nodes) {
  std::vector<std::string> texts;
  for (const ObjectStatePtr& each : nodes) texts.push_back(each ? each->ToString() : "none");
  return texts;
}

TEST(ObjectStateSerializer, ShowsEveryFieldThatTheFilterLetsThrough) {
  Tree tree;
  tree.Branches = {std::make_shared<Tree>(), nullptr};
  tree.Rates = {{7, 0.5f}};
  ObjectStatePtr state = ObjectStateSerializer().SerializeToNewState(tree, PropertyFilters::NonTransient, "tree");
  // Seven fields are described and four remain: hidden is transient, new belongs to a later
  // version, and top is null and of the type being shown.
  ASSERT_EQ(state->Props.size(), 4u);
  EXPECT_EQ(state->Props[0]->ToString(), "'speed' = '3' [int]");
  EXPECT_EQ(state->Props[0]->CustomValueFormat, "speed");
  EXPECT_EQ(state->Props[0]->MaxValue, 10);
  EXPECT_EQ(state->Props[1]->Id, "leaf");
  // Leaf is null in the object, yet it is shown with the fields of its type, and it comes before
  // the lists.
  EXPECT_EQ(state->Props[1]->Props.size(), 5u);
  EXPECT_EQ(state->Props[2]->Items.size(), 2u);
  // A null branch keeps its place as a null item, so the positions still match the vector.
  EXPECT_FALSE(state->Props[2]->Items[1]);
  EXPECT_THAT(Texts(state->Props[3]->Items), ElementsAre("'key' = '7' [int] => 'value' = '0.5' [float]"));
  EXPECT_EQ(state->Props[3]->DKeyCustomValueFormat, "level");

  const auto& type = engine::ValueTypeOf<Tree>();
  EXPECT_THAT(ObjectStateSerializer::GetCustomValues(type, PropertyFilters::All), ElementsAre("speed", "level"));
  auto types = ObjectStateSerializer::GetMemberTypes(type, PropertyFilters::All);
  // Tree reaches itself through branch and top but is listed once, so the walk over the types
  // ends.
  EXPECT_EQ(std::count(types.begin(), types.end(), &type), 1);
  EXPECT_EQ(std::count(types.begin(), types.end(), &engine::ValueTypeOf<SampleConfigChild>()), 1);
  // Built from the type without an object. The filter now lets hidden through, which makes five.
  EXPECT_EQ(ObjectStateSerializer().GetState(type, PropertyFilters::All)->Props.size(), 5u);
}

TEST(ObjectStateParser, FillsWhatTheSerializerShowed) {
  XmlDocument document;
  document.Parse(SampleConfig::RawText);
  SampleConfig config, again;
  CustomXmlParser::ParseConfig(config, document.FirstChild());
  ObjectStatePtr state = ObjectStateSerializer().SerializeToNewState(config, PropertyFilters::All, "");
  ASSERT_TRUE(ObjectStateParser::ParseConfig(again, state));
  CustomXmlSerializer serializer;
  // Both configs are compared by their XML, which saves a comparison for each type inside them.
  EXPECT_EQ(serializer.SerializeToNewDocument(again).OuterXml(), serializer.SerializeToNewDocument(config).OuterXml());

  auto node = [](std::string id, ObjectMode mode) {
    ObjectState made;
    made.Id = std::move(id);
    made.Mode = mode;
    return made;
  };
  ObjectState root = node("", ObjectMode::Complex);
  root.Props = {std::make_shared<ObjectState>(node("int", ObjectMode::Complex))};
  ASSERT_TRUE(ObjectStateParser::ParseConfig(again, std::make_shared<ObjectState>(root)));
  // A node without items for the list empties it, even in Complex mode. IntField has no node in
  // this state and keeps the 5 from the parse before.
  EXPECT_THAT(again.IntList, ElementsAre());
  EXPECT_EQ(again.IntField, 5);
}

// Puts inner where the mode expects it: Props for a Complex node, Items for the others.
ObjectStatePtr Node(ObjectMode mode, std::string id, std::string value, std::vector<ObjectStatePtr> inner = {}) {
  auto node = std::make_shared<ObjectState>();
  node->Mode = mode;
  node->Id = std::move(id);
  node->Value = std::move(value);
  (mode == ObjectMode::Complex ? node->Props : node->Items) = std::move(inner);
  return node;
}

TEST(ObjectState, AnEditedTreeLiesOverItsBase) {
  auto simple = [](std::string id, std::string value) { return Node(ObjectMode::Simple, id, value); };
  ObjectStatePtr base = Node(ObjectMode::Complex, "", "", {simple("a", "1"), simple("b", "2"), simple("c", "3")});
  ObjectStatePtr edited = Node(ObjectMode::Complex, "", "", {simple("c", "4"), nullptr, simple("d", "5")});
  EXPECT_EQ(ObjectState::Override(base, nullptr), base);
  // The edited fields lead, in their own order and with their null, followed by the base fields
  // they do not name. So c is 4, not 3, and stands first.
  EXPECT_THAT(Texts(ObjectState::Override(base, edited)->Props),
              ElementsAre("'c' = '4' []", "none", "'d' = '5' []", "'a' = '1' []", "'b' = '2' []"));
  // Without a base the fields of the edited tree are shared, not copied: the pointers are equal.
  EXPECT_EQ(ObjectState::Override(nullptr, edited)->Props[0], edited->Props[0]);

  ObjectStatePtr long_ = Node(ObjectMode::Array, "", "", {base, simple("1", "1")});
  ObjectStatePtr short_ = Node(ObjectMode::Array, "", "", {edited});
  ObjectStatePtr merged = ObjectState::Override(long_, short_);
  // The edited array sets the length: two items under one give one. Items at the same place are
  // merged, so the first has the five fields from above.
  ASSERT_EQ(merged->Items.size(), 1u);
  EXPECT_EQ(merged->Items[0]->Props.size(), 5u);
  EXPECT_THROW(ObjectState::Override(nullptr, Node(ObjectMode::Invalid, "", "")), InvalidOperationException);
}

}  // namespace
}  // namespace VQ
