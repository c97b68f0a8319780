#include "engine/device/Device.h"
#include "game/configs/BaseConfig.h"
#include "game/records/EnumCodes.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/shell/context/InternetConnection.h"
#include "game/ui/GameComponent.h"
#include "game/values/RandUtils.h"
#include "game/values/ReactValue.h"
#include "tests/framework/FrameworkTest.h"

namespace Verdalis {
namespace {

using Utilities = VQ::FrameworkTest;

TEST(RandUtils, PickByWeight) {
  EXPECT_EQ(RandUtils::GetRandomWeightedElementIndex({0, 0}, 0), 0);
  EXPECT_EQ(RandUtils::GetRandomWeightedElementIndex({1, 2}, 1), 0);
  EXPECT_EQ(RandUtils::GetRandomWeightedElementIndex({1, 2}, 3), 1);
  EXPECT_EQ(RandUtils::GetRandomWeightedElementIndex({1, 2}, 3.5F), 2);
  EXPECT_EQ(RandUtils::GetRandomWeightedElementIndex({}, 0), 0);

  std::vector<WeightedObject> items = {{2}, {0}, {3}};
  EXPECT_EQ(RandUtils::GetTotalWeightOfCollection(items), 5);
  for (auto [value, place] : {std::pair{0, 0U}, {1, 0U}, {2, 2U}, {4, 2U}, {5, 2U}})
    EXPECT_EQ(RandUtils::GetRandomWeightedElement(items, value), &items[place]) << value;
  EXPECT_EQ(RandUtils::GetRandomWeightedElement(std::vector<const WeightedObject*>{}, 0), nullptr);
}

TEST(RandUtils, DrawEveryItemOnce) {
  std::vector<int> numbers = RandUtils::GenerateRandomUniqueNumbersInRange(9, 3, 8);
  EXPECT_THAT(numbers, testing::UnorderedElementsAre(3, 4, 5, 6, 7));
  EXPECT_EQ(RandUtils::GetRandomItem(std::vector<int>{}, 7), 7);
  EXPECT_EQ((RandUtils::GetRandomDictionaryPair(engine::OrderedMap<int, int>{{4, 5}})), (std::pair{4, 5}));
}

TEST(BigIntegerRandomGenerator, ReachesEveryAmountButTheLast) {
  std::set<std::string> drawn;
  for (int i = 0; i < 200; ++i) drawn.insert(Print(BigIntegerRandomGenerator::NextBigInteger(7, 3)));
  EXPECT_THAT(drawn, testing::ElementsAre("3", "4", "5", "6"));
  EXPECT_EQ(BigIntegerRandomGenerator::NextBigInteger(5, 5), 5);
  SoftCurrency large = SoftCurrency::MAXFloatSc * 1'000;
  engine::Random::Script([] { return 1.0; });
  SoftCurrency highest = BigIntegerRandomGenerator::NextBigInteger(0, large);
  engine::Random::Script(nullptr);
  EXPECT_LT(highest, large);
  EXPECT_GT(highest, large - large / 60'000);
}

TEST_F(Utilities, ActionsWaitTheirFrames) {
  std::string order;
  auto& executor = DelayedActionExecutor::Instance();
  executor.AddAction(nullptr);
  executor.AddAction([&] { order += "b"; });
  executor.AddAction(
      [&] {
        order += "a";
        executor.AddAction([&] { order += "c"; }, 0);
        throw std::runtime_error("the others still run");
      },
      0);
  Frame();
  EXPECT_EQ(order, "ac");
  EXPECT_EQ(TakeErrors().size(), 1U);
  Frame();
  Frame();
  EXPECT_EQ(order, "acb");
}

struct Listener : engine::Living {
  std::vector<bool> Heard;
  void Hear(bool value) { Heard.push_back(value); }
};

TEST_F(Utilities, TheNetworkIsAnnouncedWhenItChanges) {
  auto reachability = engine::Reachability::LocalNetwork;
  engine::Device::Current().Reachability = [&] { return reachability; };
  Listener listener;
  InternetConnection::Instance().InternetAvailabilityChanged.Subscribe(&listener, {&listener, &Listener::Hear});
  Frame();
  reachability = engine::Reachability::NotReachable;
  Frame();
  Frame();
  reachability = engine::Reachability::CarrierNetwork;
  Frame();
  EXPECT_THAT(listener.Heard, testing::ElementsAre(false, true));
}

TEST_F(Utilities, AReactValueTellsOfEveryAssignment) {
  Listener listener;
  ReactValue<bool> value;
  value.OnValueChanged.Subscribe(&listener, {&listener, &Listener::Hear});
  value = true;
  value = true;
  EXPECT_TRUE(value);
  EXPECT_THAT(listener.Heard, testing::ElementsAre(true, true));
}

struct Jukebox : ImmortalSingleton<Jukebox> {
  int Starts = 0;
  void AfterLevelStarted() override { ++Starts; }
};

TEST_F(Utilities, ALaterImmortalGoes) {
  EXPECT_EQ(Jukebox::Instance(), nullptr);
  auto* first = engine::Object::Make("first")->Add<Jukebox>();
  engine::Handle<Jukebox> second = engine::Object::Make("second")->Add<Jukebox>();
  EXPECT_EQ(Jukebox::Instance(), first);
  EXPECT_FALSE(second);
  engine::Scenes::WasLoaded().Fire(*engine::Scenes::Active(), engine::SceneMode::Beside);
  EXPECT_EQ(first->Starts, 2);
}

TEST_F(Utilities, EnumerationsAreWrittenByName) {
  EXPECT_EQ(BoosterTypeFactory::Parse("instanttruck"), BoosterType::InstantTruck);
  EXPECT_EQ(QuestTypeFactory::ConvertToString(QuestType::OpenTerritoryWithChest), "OpenTerritoryWithChest");
  EXPECT_EQ(static_cast<int>(QuestType::CompleteFarmLevel), 109);
  EXPECT_EQ(BoosterTypeFactory::Parse("rocket"), BoosterType::Income);
  EXPECT_EQ(RobotInstalledPlaceTypeFactory::Parse(""), RobotInstalledPlaceType::Unknown);
  EXPECT_EQ(TakeErrors().size(), 2U);
}

}  // namespace
}  // namespace Verdalis
