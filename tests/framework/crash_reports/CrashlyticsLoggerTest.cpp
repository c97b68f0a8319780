#include <thread>

#include "engine/files/Files.h"
#include "framework/crash_reports/CrashlyticsLogger.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ::CrashlyticsSupport {
namespace {

using engine::LogType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

struct Service final : ICrashReporter {
  std::vector<std::string> Told;
  std::function<void(bool)> WhenChecked;
  void Start(std::function<void(bool)> whenChecked) override { WhenChecked = std::move(whenChecked); }
  void Log(const std::string& line) override { Told.push_back(line); }
  void LogException(const engine::Exception& exception) override { Told.push_back("! " + exception.Message()); }
  void SetUserId(const std::string& value) override { Told.push_back("user " + value); }
  void SetCustomKey(const std::string& key, const std::string& value) override { Told.push_back(key + "=" + value); }
};

struct CrashlyticsLoggerTest : FrameworkTest {
  std::shared_ptr<CrashlyticsSupport::Service> Service = std::make_shared<CrashlyticsSupport::Service>();

  std::vector<std::string> ToldIn(int frames) {
    while (frames-- > 0) Frame();
    return std::exchange(Service->Told, {});
  }
};

TEST_F(CrashlyticsLoggerTest, SendsAFewRecordsInEachFrameOnceTheServiceIsReady) {
  CrashlyticsLogger sink(Service);
  sink.Init(EngineContext::Instance());
  std::thread([&] {
    for (int i = 0; i < 12; ++i) sink.TraceMessage(LogType::Warning, engine::Print(i));
  }).join();
  EXPECT_THAT(ToldIn(3), IsEmpty());
  std::thread(Service->WhenChecked, true).join();
  EXPECT_THAT(ToldIn(1), ElementsAre("Warning: 0", "Warning: 1", "Warning: 2", "Warning: 3", "Warning: 4"));
  EXPECT_THAT(ToldIn(1), SizeIs(5));
  EXPECT_THAT(ToldIn(1), SizeIs(2));
}

TEST_F(CrashlyticsLoggerTest, OnlyImportantExceptionsAndWantedLinesPass) {
  CrashlyticsLogger sink(Service, {.TraceFilter = {LogType::Error}});
  sink.Init(EngineContext::Instance());
  Service->WhenChecked(true);
  sink.TraceMessage(LogType::Log, "no");
  sink.TraceMessage(LogType::Error, "yes");
  sink.TraceException(nullptr, true);
  sink.TraceException(std::make_shared<engine::Exception>("small"), false);
  sink.TraceException(std::make_shared<engine::Exception>("big"), true);
  EXPECT_THAT(ToldIn(1), ElementsAre("Error: yes", HasSubstr("big"), "! big"));
}

TEST_F(CrashlyticsLoggerTest, TheQueueIsBounded) {
  CrashlyticsLogger sink(Service);
  for (size_t i = 0; i < CrashlyticsLogger::Capacity; ++i) sink.TraceMessage(LogType::Log, "x");
  sink.TraceMessage(LogType::Log, "one more");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("queue is full")));
}

struct Informed final : CrashlyticsLogger {
  using CrashlyticsLogger::CrashlyticsLogger;
  bool IsAsked = false;
  ExtendedInfo UpdateInfo() override {
    if (!std::exchange(IsAsked, true)) std::thread([this] { TraceMessage(LogType::Log, "meanwhile"); }).join();
    TraceMessage(LogType::Log, "while it is asked");
    return {{{"", "nameless"}, {"id", "p7"}, {"level", "3"}},
            {{"fails", []() -> std::string { throw engine::Exception("no answer"); }}, {"id", [] { return ""; }}}};
  }
};

TEST_F(CrashlyticsLoggerTest, RecordsSayWhatTheGameKnows) {
  Informed sink(Service, {.UserIdKey = "id"});
  sink.Init(EngineContext::Instance());
  sink.TraceMessage(LogType::Error, "lost");
  Service->WhenChecked(true);
  EXPECT_THAT(ToldIn(1), ElementsAre("Log: while it is asked", "user p7", "level=3", "Log: meanwhile",
                                     "Log: while it is asked", "user p7", "level=3", "Error: lost"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no answer"), HasSubstr("no answer")));
}

TEST_F(CrashlyticsLoggerTest, AFileHoldsTheReportOfTheLastRunAndAnotherOneThatBefore) {
  const auto file = Folder.Path() / "report.txt";
  for (const char* run : {"first", "second", "third"}) {
    FileCrashReporter reporter(file);
    bool isAvailable = false;
    reporter.Start([&](bool answer) { isAvailable = answer; });
    EXPECT_TRUE(isAvailable);
    reporter.Log(run);
  }
  EXPECT_THAT(engine::Files::Read(file), testing::AllOf(HasSubstr("third\n"), Not(HasSubstr("second"))));
  EXPECT_THAT(engine::Files::Read(Folder.Path() / "previous_report.txt"),
              testing::AllOf(HasSubstr("second\n"), Not(HasSubstr("first"))));
}

}  // namespace
}  // namespace VQ::CrashlyticsSupport
