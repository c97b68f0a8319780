#include <thread>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/log/ILogger.h"
#include "framework/log/Log.h"
#include "framework/log/LogUtility.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using engine::LogType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

LOG_TAGS(FarmLogTag, State = 100, Loading, Utils = 120)
LOG_TAGS(ClashingLogTag, Loading = 5)

struct CrashReports : IExtendedLogger {
  std::vector<std::string> Messages;
  std::vector<engine::ExceptionPtr> Exceptions;
  void TraceMessage(LogType, const std::string& message) override { Messages.push_back(message); }
  void TraceException(const engine::ExceptionPtr& exception, bool) override { Exceptions.push_back(exception); }
};

struct LogTest : FrameworkTest {
  std::shared_ptr<InMemoryStorage> Storage = std::make_shared<InMemoryStorage>();
  std::shared_ptr<CrashReports> Crashes = std::make_shared<CrashReports>();

  LogTest() {
    ProjectContextResolver::Register([this] {
      ProjectContext context;
      context.Version = {0, 22, 0, 4};
      context.LogTags = &FarmLogTag::Table();
      context.Logger = Crashes;
      context.DeviceStorage = Storage;
      return context;
    });
  }

  // The lines of all log files of this test.
  std::vector<std::string> FileLines() {
    std::vector<std::string> lines;
    for (const auto& file : std::filesystem::directory_iterator(Folder.Path()))
      if (file.path().extension() == ".log") {
        std::string text = engine::Files::Read(file.path());
        for (std::string_view line : engine::Split(text, '\n')) lines.emplace_back(line);
      }
    if (!lines.empty()) lines.pop_back();  // behind the last line's end
    return lines;
  }
};

TEST_F(LogTest, WritesErrorsToTheConsoleAndToTheCrashReports) {
  auto* object = engine::Object::Make("Barn");
  Log::TraceError(LogTag::Web, "no answer {0}");
  Log::TraceErrorFormat(FarmLogTag::Loading, object, "{0} of {1}, {2} {3}", 1, LogType::Assert, true);
  Log::TraceError(LogTag::System, "dropped");
  const auto lines = TakeLines();
  ASSERT_THAT(lines, SizeIs(2));
  EXPECT_EQ(lines[0].Tag, "Web");
  EXPECT_EQ(lines[0].Message, "no answer {0}");
  EXPECT_EQ(lines[1].Tag, "Loading");
  EXPECT_EQ(lines[1].Source, "Barn");
  EXPECT_THAT(Crashes->Messages, ElementsAre("no answer {0}", "1 of Assert, True {3}"));
}

TEST_F(LogTest, WritesOtherTypesOnlyWhenTypeAndTagAreOn) {
  Log::TraceWarning(LogTag::Web, "off");
  EXPECT_THAT(TakeLines(), IsEmpty());
  LogUtility::SetActiveTypes({LogType::Warning});
  LogUtility::SetActiveTags({LogTag::Web});
  Log::TraceWarning(LogTag::Web, "on");
  Log::TraceWarningFormat(LogTag::Xml, "other tag {0}", 1);
  Log::TraceFormat(LogTag::Web, "other type {0}", 1);
  Log::TraceError(LogTag::Xml, "always");
  EXPECT_THAT(TakeLines(), ElementsAre(Says("on"), Says("always")));
  EXPECT_EQ(Storage->GetString("LogTypes"), "Warning");
}

TEST_F(LogTest, TellsWhatIsMissing) {
  auto* barn = engine::Object::Make("Barn");
  std::vector<int> fields;
  Log::TraceErrorIfNull(LogTag::Xml, "Barn", barn);
  barn->Destroy();
  Log::TraceErrorIfNull(LogTag::Xml, "Barn", barn);
  Log::TraceErrorIfNull(LogTag::Xml, nullptr, "Truck", std::shared_ptr<int>());
  Log::TraceErrorIfNullOrEmpty(LogTag::Xml, "Fields", &fields);
  fields.push_back(1);
  Log::TraceErrorIfNullOrEmpty(LogTag::Xml, "Fields", &fields);
  Log::TraceErrorIfNullOrEmpty(LogTag::Xml, nullptr, "Roads", static_cast<std::vector<int>*>(nullptr));
  EXPECT_THAT(TakeErrors(),
              ElementsAre("Missing Barn", "Missing Truck", "Collection Fields is empty", "Collection Roads is null"));
}

TEST_F(LogTest, ReportsExceptionsWithWhereTheyComeFrom) {
  EXPECT_EQ(Log::TraceException(nullptr, true), nullptr);
  auto bare = std::make_shared<engine::Exception>("bare");
  EXPECT_EQ(Log::TraceException(bare, true), bare);
  auto traced = InvalidArgumentException::Null("path");
  Log::TraceException(traced, false);
  ASSERT_THAT(Crashes->Exceptions, SizeIs(2));
  EXPECT_EQ(Crashes->Exceptions[0]->TypeName(), "WrapperException");
  EXPECT_EQ(Crashes->Exceptions[0]->Inner(), bare);
  EXPECT_EQ(Crashes->Exceptions[1], traced);
  EXPECT_EQ(TakeLines().at(0).Type, LogType::Error);
  auto scripted = engine::Device::Current();
  engine::Device::Current().Platform = [] { return engine::Platform::Desktop; };
  Log::TraceException(traced, false);
  engine::Device::Current() = scripted;
  EXPECT_EQ(TakeLines().at(0).Type, LogType::Exception);
}

TEST_F(LogTest, CrashReportsHearOfWhatTheEngineHasCaught) {
  RegisterFramework();
  engine::Guarded([] { throw engine::Exception("a moment failed"); });
  ASSERT_THAT(Crashes->Exceptions, SizeIs(1));
  EXPECT_EQ(Crashes->Exceptions[0]->Message(), "a moment failed");
  EXPECT_THAT(TakeErrors(), SizeIs(1));
}

TEST_F(LogTest, WhatTheDeviceStoresGoesOverTheSettings) {
  EXPECT_THAT(LogUtility::ActiveTags(), SizeIs(18));
  EXPECT_THAT(LogUtility::ActiveTypes(), ElementsAre(LogType::Error, LogType::Exception));
  Storage->SetString("LogTags", "4|100");
  LogUtility::Reset();
  EXPECT_THAT(LogUtility::ActiveTags(), ElementsAre(4, 100));
  LogUtility::SetActiveTags({});
  LogUtility::Reset();
  EXPECT_THAT(LogUtility::ActiveTags(), SizeIs(18));
}

TEST_F(LogTest, TheContentMayHoldSettings) {
  engine::Files::SetContentFolder(Folder.Path());
  std::filesystem::create_directory(Folder / "resources");
  engine::Files::Write(Folder / "resources/LogSettings.xml",
                       R"(<LogSettings Tags="3; 100" AnyType="true" EditorHandlers="None"
                               BuildHandlers="FileHandler; EngineHandler"/>)");
  EXPECT_THAT(LogUtility::ActiveTags(), ElementsAre(3, 100));
  EXPECT_THAT(LogUtility::ActiveTypes(), SizeIs(5));
  EXPECT_EQ(LogUtility::Handler()->Name(), "[FileLogger, EngineLogger]");
  Log::TraceError(LogTag::Web, "to both");
  EXPECT_THAT(FileLines().back(), HasSubstr("to both"));
  EXPECT_THAT(TakeErrors(), ElementsAre("to both"));
  engine::Files::SetContentFolder({});
}

TEST_F(LogTest, ABadStoredValueCostsNoMoreThanItself) {
  Storage->SetString("LogTags", "4||x|99999999999|100");
  Storage->SetString("LogTypes", "Nonsense|Warning");
  Log::TraceError(LogTag::Web, "written");
  EXPECT_THAT(LogUtility::ActiveTags(), ElementsAre(4, 100));
  EXPECT_THAT(LogUtility::ActiveTypes(), ElementsAre(LogType::Error, LogType::Warning));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to convert 'Nonsense' to LogType"), "written"));
  EXPECT_THAT(Crashes->Messages, ElementsAre("written"));
}

TEST_F(LogTest, NeverThrowsAndFindsTheConsoleWhenItsContextIsBroken) {
  ProjectContextResolver::Register([]() -> ProjectContext { throw std::runtime_error("no context"); });
  Log::TraceError(LogTag::Web, "still there");
  EXPECT_THAT(TakeErrors(), ElementsAre("runtime_error: no context", "still there"));
}

TEST_F(LogTest, TagsWithOneNumberAreReportedAndTheLaterNameCounts) {
  ProjectContextResolver::Register([] { return ProjectContext{.LogTags = &ClashingLogTag::Table()}; });
  EXPECT_EQ(LogUtility::TagUtility().GetName(5), "Loading");
  EXPECT_EQ(LogUtility::TagUtility().GetName(0), "");
  EXPECT_THAT(TakeErrors(), ElementsAre("Duplicated log tags for 5: 'Loading' and 'Bundles'"));
}

TEST_F(LogTest, AFileKeepsTheOrderAndItsFrame) {
  engine::Clock::Stop(engine::DateTime::Of(2026, 12, 18, 9, 5, 30));
  Storage->SetBool("EnableFileLogging", true);
  EXPECT_EQ(LogUtility::Handler()->Name(), "FileLogger");
  EXPECT_TRUE(std::filesystem::exists(Folder / "QZ_Log_0.22.0.4_9_5_30.log"));
  LogUtility::SetActiveTypes({LogType::Log, LogType::Warning});
  Log::Trace(LogTag::System, "one");
  Log::Trace(LogTag::Web, "two");
  EXPECT_THAT(FileLines(), SizeIs(2));
  engine::Clock::Advance(1);
  Log::TraceWarning(FarmLogTag::State, "three");
  Log::TraceException(std::make_shared<engine::Exception>("four"), true);
  Log::Trace(LogTag::Web, "five");
  EXPECT_THAT(FileLines(), SizeIs(6));
  Frame(4);
  EXPECT_THAT(FileLines(), SizeIs(7));
  Log::Trace(LogTag::Web, "six");
  engine::Stop();
  EXPECT_THAT(
      FileLines(),
      ElementsAre("", "[D:] 12/18/2026 09:05:30; [M:] START SESSION. v0.22.0.4",
                  "[D:] 09:05:31; [Tg:] System; [Tp:] Log; [M:] one", "[D:] 09:05:31; [Tg:] Web; [Tp:] Log; [M:] two",
                  "[D:] 09:05:31; [Tg:] State; [Tp:] Warning; [M:] three",
                  "[D:] 09:05:31; [Tg:] Utils; [Tp:] Exception; [M:] Exception (important: True): "
                  "'Exception: four'",
                  "[D:] 09:05:35; [Tg:] Web; [Tp:] Log; [M:] five", "[D:] 09:05:35; [Tg:] Web; [Tp:] Log; [M:] six",
                  "[D:] 12/18/2026 09:05:35; [M:] END SESSION"));
}

TEST_F(LogTest, TheFileCanBeSwitchedOnAndOff) {
  EXPECT_EQ(LogUtility::Handler()->Name(), "EngineLogger");
  LogUtility::SetOverrideFileLoggingEnabled(true);
  EXPECT_EQ(LogUtility::Handler()->Name(), "FileLogger");
  LogUtility::SetOverrideFileLoggingEnabled(false);
  EXPECT_EQ(LogUtility::Handler()->Name(), "EngineLogger");
}

TEST_F(LogTest, ThreadsMayReportAtOnce) {
  Storage->SetBool("EnableFileLogging", true);
  std::thread([] { Log::TraceError(LogTag::Web, "too early for the file"); }).join();
  EXPECT_THAT(TakeErrors(), ElementsAre("too early for the file"));
  LogUtility::Handler();
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([] {
      for (int n = 0; n < 100; ++n) Log::TraceErrorFormat(LogTag::Web, "line {0}", n);
    });
  for (int n = 0; n < 100; ++n) Log::TraceError(LogTag::Web, "main");
  for (auto& thread : threads) thread.join();
  auto lines = FileLines();
  EXPECT_THAT(lines, SizeIs(502));
  EXPECT_EQ(std::count_if(lines.begin(), lines.end(), [](const auto& line) { return line.starts_with("[D:] "); }), 501);
}

TEST_F(LogTest, OtherRoomsErrorsArePassedOn) {
  EngineLogger logger;
  logger.TraceErrorFormat(LogTag::Configs, "bad {0}", "value");
  logger.TraceWarningFormat(LogTag::Configs, "strange {0}", "value");
  logger.Trace(LogTag::Configs, "read");
  EXPECT_THAT(TakeLines(), ElementsAre(Says("bad value")));
}

TEST_F(LogTest, CrashReportsTakeWhatTheMainThreadCanTell) {
  ExtendedInfo info;
  info.IndependentKeyValues = {{"a", "1"}};
  info.MainThreadKeyValues = {{"b", [] { return "2"; }}, {"a", [] { return "3"; }}, {"c", nullptr}};
  auto applied = ExtendedInfo::ApplyMainThreadKeys(info);
  EXPECT_EQ(applied.IndependentKeyValues, (engine::OrderedMap<std::string, std::string>{{"a", "1"}, {"b", "2"}}));
  EXPECT_TRUE(applied.MainThreadKeyValues.IsEmpty());
  EXPECT_THAT(TakeErrors(), SizeIs(2));
}

}  // namespace
}  // namespace VQ
