#include "engine/web/Datagram.h"
#include "game/events/ApplicationEvents.h"
#include "game/state/TimeController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using engine::Clock::Advance;
using engine::Clock::UtcNow;
using testing::ElementsAre;

constexpr engine::DateTime Start1900 = engine::DateTime{engine::DateTime::UnixEpoch - 25567 * engine::TimeSpan::PerDay};

std::string Bytes(uint32_t number) {
  std::string bytes;
  for (int shift : {24, 16, 8, 0}) bytes += static_cast<char>(number >> shift);
  return bytes;
}
std::string Answer(uint32_t seconds, uint32_t fraction = 0) {
  return std::string(NtpTime::ServerReplyTime, '\7') + Bytes(seconds) + Bytes(fraction);
}
std::string AnswerAt(engine::DateTime time) { return Answer(static_cast<uint32_t>((time - Start1900).Seconds())); }

TEST(NtpTime, IsReadFromTheAnswersLastField) {
  struct {
    std::string Answer;
    std::optional<uint64_t> Milliseconds;
  } cases[] = {
      {Answer(3'900'000'000, 1U << 31), 3'900'000'000'500},
      {Answer(3'900'000'000).substr(1), {}},
      {Answer(3'900'000'000) + "more", {}},
      {Answer(0, 5), {}},              // a server without the time
      {Answer(1), 4'294'967'297'000},  // after the count's end in 2036
      {Answer(1U << 31), 2'147'483'648'000},
  };
  for (const auto& [answer, milliseconds] : cases) EXPECT_EQ(NtpTime::ReadTime(answer), milliseconds);
}

// A time server that answers when the test says so.
struct TimeControllerTest : StateTest {
  std::vector<std::promise<std::string>> Questions;

  TimeControllerTest() {
    engine::Clock::Stop(engine::DateTime::Of(2024, 5, 15, 12));
    Connect();
    engine::Datagram::Script([this](const std::string& question) {
      EXPECT_EQ(question, "\x1B" + std::string(47, '\0'));
      return Questions.emplace_back().get_future();
    });
  }
  ~TimeControllerTest() override { engine::Datagram::Script(nullptr); }

  static void Pass(TimeController& time, double seconds) {
    Advance(seconds);
    time.Update();
  }
  static double SecondsBetween(engine::DateTime a, engine::DateTime b) { return (b - a).Seconds(); }
};

TEST_F(TimeControllerTest, FollowsTheDeviceUntilTheNetworkAnswers) {
  Listen<Events::TimeChanged>();
  TimeController time(*this);
  EXPECT_FALSE(time.Ready());
  Pass(time, 2);
  EXPECT_EQ(time.Now(), UtcNow());

  engine::DateTime network = engine::DateTime::Of(2024, 5, 14, 8);  // the device is more than a day ahead
  Questions.at(0).set_value(AnswerAt(network));
  Pass(time, 0);
  EXPECT_TRUE(time.IsAvailable() && time.Ready());
  EXPECT_EQ(time.Now(), network);
  Pass(time, 10);
  EXPECT_NEAR(SecondsBetween(network, time.Now()), 10, 0.001);
  EXPECT_THAT(WhatHappened(), ElementsAre("TimeChanged"));
  EXPECT_THAT(SavedBy(time),
              testing::HasSubstr("last_server_time=\"" +
                                 engine::Print((network + engine::TimeSpan::FromSeconds(10)).UnixSeconds())));
}

TEST_F(TimeControllerTest, AsksAgainSoonerWithoutAnAnswer) {
  TimeController time(*this);
  Pass(time, 1);
  Questions.at(0).set_value("short");
  Pass(time, 0);
  EXPECT_TRUE(time.Ready() && !time.IsAvailable());
  Pass(time, 4.9);
  EXPECT_EQ(Questions.size(), 1U);
  Pass(time, 0.2);
  ASSERT_EQ(Questions.size(), 2U);
  Pass(time, NtpTime::Timeout + 0.1);  // nobody answers this one
  Pass(time, 5.1);
  ASSERT_EQ(Questions.size(), 3U);

  engine::DateTime network = engine::DateTime::Of(2024, 5, 15, 13);
  Questions[2].set_value(AnswerAt(network));
  Pass(time, 0);
  Pass(time, 59.9);
  EXPECT_EQ(Questions.size(), 3U);
  Pass(time, 0.2);
  ASSERT_EQ(Questions.size(), 4U);
  for (size_t i = 3; i < 5; ++i) {
    Questions.at(i).set_exception(std::make_exception_ptr(engine::Exception("cable cut")));
    Pass(time, 0);
    Pass(time, 60.1);
  }
  EXPECT_TRUE(time.IsAvailable());
  EXPECT_NEAR(SecondsBetween(network, time.Now()), 180.3, 0.001);
}

TEST_F(TimeControllerTest, NeverGoesBackBehindTheLastSave) {
  engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
  TimeController time(*this);
  EXPECT_TRUE(time.Ready());
  engine::DateTime saved = UtcNow() + engine::TimeSpan{2 * engine::TimeSpan::PerDay};
  LoadInto(time, engine::Format("<t last_server_time=\"{0}\"/>", saved.UnixSeconds()));
  Pass(time, 100);
  EXPECT_NEAR(SecondsBetween(saved, time.Now()), engine::Clock::SinceStart(), 0.001);
  LoadInto(time, "<t last_server_time=\"5\"/>");  // older than what is known
  EXPECT_GT(time.Now(), saved);
}

}  // namespace
}  // namespace Verdalis
