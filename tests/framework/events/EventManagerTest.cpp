#include "framework/events/EventHelper.h"
#include "framework/events/EventManager.h"
#include "framework/scenes/EngineContext.h"
#include "game/events/FarmEvents.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct FieldOpened {
  int Index = 0;
};
struct FieldClosed {};

std::vector<std::string> heard;

struct Subscriber : engine::Living {
  std::string Name;
  std::function<void()> Act;

  explicit Subscriber(std::string name, std::function<void()> act = {}) : Name(std::move(name)), Act(std::move(act)) {}
  void OnOpened(FieldOpened event) {
    heard.push_back(Name + std::to_string(event.Index));
    if (auto act = Act) act();
  }
  void OnAnything() { heard.push_back(Name); }
};

class View : public engine::Component {};

struct EventsTest : FrameworkTest {
  Subscriber A{"a"}, B{"b"}, C{"c"};

  EventsTest() { heard.clear(); }
  static void Subscribe(Subscriber& who, const engine::Living* watcher = nullptr) {
    EventManager::Subscribe<FieldOpened>(watcher ? watcher : &who, {&who, &Subscriber::OnOpened});
  }
  static void Unsubscribe(Subscriber& who) { EventManager::Unsubscribe<FieldOpened>({&who, &Subscriber::OnOpened}); }
  // What an event reaches, in order.
  static std::vector<std::string> Fire(int index = 1) {
    heard.clear();
    EventManager::Fire(FieldOpened{index});
    return heard;
  }
};

TEST_F(EventsTest, ReachEverySubscriberOnceInTheOrderOfSubscription) {
  Subscribe(A);
  Subscribe(B);
  Subscribe(A);
  EventManager::Subscribe<FieldOpened>(&A, {&A, &Subscriber::OnAnything});
  EventManager::Subscribe<FieldClosed>(&C, {&C, &Subscriber::OnAnything});
  EXPECT_THAT(Fire(7), ElementsAre("a7", "b7", "a"));
}

TEST_F(EventsTest, AFailingCallbackIsReportedAndStopsNoOther) {
  A.Act = [] { throw std::runtime_error("broken"); };
  Subscribe(A);
  Subscribe(B);
  EXPECT_THAT(Fire(), ElementsAre("a1", "b1"));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::AllOf(HasSubstr("Failed to call event callback for FieldOpened"),
                                                       HasSubstr("runtime_error: broken"))));
}

TEST_F(EventsTest, SubscribingAgainBeforeTheCleanUpKeepsThePlace) {
  Subscribe(A);
  Subscribe(B);
  Unsubscribe(A);
  Unsubscribe(A);
  Subscribe(A);
  EXPECT_THAT(Fire(), ElementsAre("a1", "b1"));
  EXPECT_THAT(Fire(), ElementsAre("a1", "b1"));
  Unsubscribe(A);
  EventManager::Instance().CleanUp();
  Subscribe(A);
  EXPECT_THAT(Fire(), ElementsAre("b1", "a1"));
}

TEST_F(EventsTest, CallbacksMayChangeTheListThatCallsThem) {
  A.Act = [&] {
    Unsubscribe(A);
    Unsubscribe(B);
    Subscribe(C);
  };
  Subscribe(A);
  Subscribe(B);
  EXPECT_THAT(Fire(), ElementsAre("a1", "c1"));
  EXPECT_THAT(Fire(), ElementsAre("c1"));
}

// The removals of an inner event, of a window that hides and of a loaded scene wait for the outermost event.
TEST_F(EventsTest, ReachEveryoneAlsoWhenTheyAreCleanedUpMeanwhile) {
  View* view = engine::Object::Make("view")->Add<View>();
  std::vector<std::function<void()>> cleanings = {
      [] { EventManager::Fire(FieldOpened{2}); },
      [] { EventManager::Instance().CleanUp(); },
      [&] {
        view->Owner().Destroy();
        EventManager::Instance().CheckHandlersOnLoad();
      },
  };
  for (auto& clean : cleanings) {
    Subscriber first("first"), cleaner("cleaner"), last("last");
    cleaner.Act = [&] {
      cleaner.Act = nullptr;
      Unsubscribe(first);
      clean();
    };
    Subscribe(first, view);
    Subscribe(cleaner);
    Subscribe(last);
    EXPECT_THAT(Fire(), testing::Contains("last1"));
    EXPECT_THAT(Fire(), ElementsAre("cleaner1", "last1"));
  }
}

TEST_F(EventsTest, SkipAndDropCallbacksWhoseOwnObjectIsGone) {
  auto gone = std::make_unique<Subscriber>("gone");
  Subscribe(*gone, &A);
  Subscribe(B);
  gone.reset();
  EXPECT_THAT(Fire(), ElementsAre("b1"));
  EXPECT_EQ(EventManager::Instance().Handlers()[0]->Watchers().size(), 1u);
}

TEST_F(EventsTest, ADestroyedComponentsSubscriptionEndsWhenASceneHasBeenLoaded) {
  View* view = engine::Object::Make("view")->Add<View>();
  auto plain = std::make_unique<Subscriber>("plain");
  Subscribe(A, view);
  Subscribe(B, plain.get());
  view->Owner().Destroy();
  plain.reset();
  EXPECT_THAT(Fire(), ElementsAre("a1", "b1"));
  engine::Scenes::WasLoaded().Fire(*engine::Scenes::Active(), engine::SceneMode::Beside);
  EXPECT_THAT(Fire(), ElementsAre("b1"));
}

TEST_F(EventsTest, RemovalsAreAppliedEveryTenSecondsOfGameTime) {
  Subscribe(A);
  Unsubscribe(A);
  const HandlerBase* handler = EventManager::Instance().Handlers()[0];
  engine::Clock::SetTimeScale(0);
  for (int i = 0; i < 12; ++i) Frame(1);
  EXPECT_TRUE(handler->HasWatchers());
  engine::Clock::SetTimeScale(1);
  for (int i = 0; i < 11; ++i) Frame(1);
  EXPECT_TRUE(handler->HasWatchers());
  Frame(1);
  EXPECT_FALSE(handler->HasWatchers());
}

TEST_F(EventsTest, TheHelperTellsWhoListens) {
  View* view = engine::Object::Make("view")->Add<View>();
  Subscribe(A, view);
  Subscribe(B);
  EventManager::Subscribe<FieldOpened>(nullptr, {&C, &Subscriber::OnAnything});
  auto* helper = engine::Scenes::Find<EventHelper>();
  ASSERT_NE(helper, nullptr);
  EXPECT_EQ(helper->Owner().Name(), "[EventHelper]");
  helper->Fill();
  helper->Fill();
  ASSERT_EQ(helper->Events.size(), 1u);
  EXPECT_THAT(helper->Events[0].Name, HasSubstr("FieldOpened"));
  EXPECT_THAT(helper->Events[0].MonoWatchers, ElementsAre(view));
  EXPECT_THAT(helper->Events[0].OtherWatchers, ElementsAre(HasSubstr("Subscriber"), "null"));
  helper->ClearEventHandlers();
  EXPECT_THAT(Fire(), IsEmpty());
}

struct Owner {
  EventBus<int> Changed;
  EventBus<> Closed;
};

TEST_F(EventsTest, ABusLivesAndDiesWithItsOwner) {
  auto owner = std::make_unique<Owner>();
  owner->Closed.Fire();
  EXPECT_FALSE(EventBusManager::HasInstance());
  A.Act = [&] { owner.reset(); };
  struct Listener : Subscriber {
    using Subscriber::Subscriber;
    void OnChanged(int value) { OnOpened({value}); }
  } closer("closer", [&] { owner.reset(); });
  owner->Changed.Subscribe(&closer, {&closer, &Listener::OnChanged});
  owner->Changed.Subscribe(&B, {&B, &Subscriber::OnAnything});
  owner->Changed.Fire(4);
  EXPECT_THAT(heard, ElementsAre("closer4"));
  EXPECT_EQ(EventBusManager::Instance().BusCount(), 1u);
  Frame(6);
  EXPECT_EQ(EventBusManager::Instance().BusCount(), 0u);
}

TEST_F(EventsTest, ABusWithoutSubscribersIsForgottenUnlessSomeoneComesBack) {
  Owner owner;
  owner.Closed.Subscribe(&A, {&A, &Subscriber::OnAnything});
  owner.Closed.Subscribe(&A, {&A, &Subscriber::OnAnything});
  EXPECT_EQ(EventBusManager::Instance().BusCount(), 1u);
  auto leave = [&] {
    owner.Closed.Unsubscribe({&A, &Subscriber::OnAnything});
    owner.Closed.Fire();
  };
  leave();
  owner.Closed.Subscribe(&A, {&A, &Subscriber::OnAnything});
  Frame(6);
  EXPECT_EQ(EventBusManager::Instance().BusCount(), 1u);
  leave();
  Frame(6);
  EXPECT_EQ(EventBusManager::Instance().BusCount(), 0u);
  EXPECT_THAT(heard, IsEmpty());
}

}  // namespace
}  // namespace VQ
