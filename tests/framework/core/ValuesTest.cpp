#include "framework/core/BaseEnumFactory.h"
#include "framework/core/Collections.h"
#include "framework/core/CustomTimer.h"
#include "framework/core/ParsingExtensions.h"
#include "framework/core/ProjectContext.h"
#include "framework/core/SafeCallWrapper.h"
#include "framework/device/IOUtils.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {

ENUM(Crop, Unknown = -1, Corn, Wheat, Rice = 4)
ENUM(OldCrop, Corn, Wheat)

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ValuesTest : FrameworkTest {};

TEST_F(ValuesTest, EnumerationsAreReadAndPrinted) {
  using Factory = BaseEnumFactory<Crop>;
  EXPECT_THAT(Factory::GetValues(), ElementsAre(Crop::Corn, Crop::Wheat, Crop::Rice, Crop::Unknown));
  EXPECT_THAT(Factory::GetNames(), ElementsAre("Corn", "Wheat", "Rice", "Unknown"));
  EXPECT_EQ(Factory::Parse("wHEAT"), Crop::Wheat);
  EXPECT_EQ(Factory::Parse(" wheat, rice "), static_cast<Crop>(5));
  EXPECT_EQ(Factory::ConvertToString(Factory::Parse("7")), "7");
  EXPECT_EQ(Factory::Parse("-1"), Crop::Unknown);
  Crop crop = Crop::Rice;
  EXPECT_FALSE(Factory::TryParse("", crop, Crop::Unknown, true));
  EXPECT_EQ(crop, Crop::Unknown);
  EXPECT_EQ(Factory::Parse("weed"), Crop::Corn);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("EnumParseException: Failed to convert 'weed' to Crop")));
}

TEST_F(ValuesTest, LegacyNamesStandInForMembers) {
  ProjectContextResolver::Register([] {
    auto settings = std::make_shared<EnumSettings>();
    settings->LegacyEnums = {{"VQ::OldCrop", {{"Corn", "maize"}}}};
    return ProjectContext{.EnumSettings = settings};
  });
  using Factory = BaseEnumFactory<OldCrop>;
  EXPECT_EQ(Factory::ConvertToString(OldCrop::Corn), "maize");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("names count for VQ::OldCrop: 1 != 2"),
                                        HasSubstr("legacy enum name Wheat not found for type VQ::OldCrop")));
  OldCrop crop = OldCrop::Wheat;
  EXPECT_FALSE(Factory::TryParse("Maize", crop, OldCrop::Wheat, true));
  EXPECT_TRUE(Factory::TryParse("maize", crop));
  EXPECT_TRUE(Factory::TryParse("corn", crop));
  EXPECT_EQ(crop, OldCrop::Corn);
}

TEST_F(ValuesTest, VersionsAreReadComparedAndNumbered) {
  using Context::VersionInfo;
  for (auto [text, long_] : std::initializer_list<std::pair<const char*, const char*>>{{"0.22.0.4", "0.22.0.4"},
                                                                                       {"1.2.3", "1.2.3.0"},
                                                                                       {"1.2.3.x", "1.2.3.0"},
                                                                                       {"1.2.3.4.5", "1.2.3.0"},
                                                                                       {"1.2", ""},
                                                                                       {"1.2.x", ""},
                                                                                       {"1..3", ""},
                                                                                       {"", ""}}) {
    auto version = VersionInfo::FromString(text);
    EXPECT_EQ(version ? version->ClientVerString() : "", long_) << text;
  }
  VersionInfo version{0, 22, 0, 4};
  EXPECT_EQ(version.ClientShortVerString(), "0.22.0");
  EXPECT_EQ(version.ClientUniqueVer(), 22000004);
  EXPECT_EQ(version.ToUniqueVersion(true, true, true, false), 22000000);
  EXPECT_EQ(VersionInfo::FromUniqueVersion(22000004), version);
  EXPECT_EQ(VersionInfo::FromUniqueVersion(-1).QARevision, -1);
  VersionInfo minor{0, 1, 0, 0}, revision{0, 0, 1000, 0};
  EXPECT_EQ(minor.CompareTo(revision), 0);
  EXPECT_NE(minor, revision);
  EXPECT_LT((VersionInfo{21, 48, 0, 0}), revision);
  EXPECT_FALSE(version > std::nullopt || version < std::nullopt);
}

TEST_F(ValuesTest, TheDevicesStorageKeepsItsTypes) {
  KeyValueStorage kept;
  InMemoryStorage passing;
  for (IDeviceStorage* storage : std::initializer_list<IDeviceStorage*>{&kept, &passing}) {
    EXPECT_TRUE(storage->GetBool("a", true));
    storage->SetFloat("a", 1.5f);
    EXPECT_EQ(storage->GetFloat("a"), 1.5f);
    EXPECT_EQ(storage->GetString("a"), "");
    storage->SetBool("b", true);
    EXPECT_TRUE(storage->GetBool("b"));
    storage->DeleteKey("b");
    storage->DeleteKey("c");
    EXPECT_FALSE(storage->HasKey("b"));
    storage->DeleteAll();
    EXPECT_FALSE(storage->HasKey("a"));
  }
}

TEST_F(ValuesTest, ATimerFiresOnceACallAndKeepsTheSurplus) {
  CustomTimer timer(1.0f);
  EXPECT_FALSE(timer.Tick(0.5f));
  EXPECT_FALSE(timer.Tick(0.5f));
  EXPECT_TRUE(timer.Tick(1.5f));
  EXPECT_EQ(timer.Timer(), 1.5f);
  EXPECT_TRUE(timer.Tick(0));
  EXPECT_FALSE(timer.Tick(0));
  timer.Reset(0, engine::TimeSpan::FromSeconds(2));
  engine::Clock::SetTimeScale(0);
  Frame(3);
  EXPECT_FALSE(timer.DeltaTick());
  EXPECT_TRUE(timer.UnscaledDeltaTick());
  engine::Clock::SetTimeScale(1);
}

TEST_F(ValuesTest, ATimerIsStillRightAfterAWeek) {
  CustomTimer timer(1'000'000.0F);
  timer.Reset(600'000, 1'000'000.0F);
  for (int frame = 0; frame < 600; ++frame) timer.Tick(1 / 60.0F);
  EXPECT_NEAR(timer.Timer(), 600'010, 0.1);
}

TEST_F(ValuesTest, ExceptionsSayWhatAndWhere) {
  EXPECT_EQ(InvalidArgumentException::Null("path")->Message(), "Argument 'path' is null.");
  EXPECT_EQ(InvalidArgumentException::Empty("name", "Load")->Message(), "Argument 'name' is empty for 'Load'.");
  EXPECT_EQ(Images::Exceptions::ImageValidateException({"a", "b"}).Message(),
            "Image validation failed! \n'Invalid Images: \na\nb'");
  auto made = InvalidArgumentException::Null("path");
  EXPECT_THAT(made->StackTrace(), HasSubstr("  at "));
  try {
    made->Raise();
  } catch (const InvalidArgumentException& raised) {
    EXPECT_EQ(raised.Message(), made->Message());
    EXPECT_NE(raised.StackTrace(), made->StackTrace());
  }
}

TEST_F(ValuesTest, SafeCallsGiveTheFailureBack) {
  auto fail = []() -> int { throw std::runtime_error("broken"); };
  EXPECT_EQ(SafeCallWrapper::Call([] {}, "Init"), nullptr);
  EXPECT_EQ(SafeCallWrapper::Call([] { return 5; }).ValueOrDefault(7), 5);
  EXPECT_EQ(SafeCallWrapper::Call(fail).ValueOrDefault(7), 7);
  EXPECT_EQ(SafeCallWrapper::Call([&] { fail(); }, "Init")->Message(), "broken");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("InvocationException: Failed to call 'Init'")));
  EXPECT_TRUE(Result<bool>::Of(false).Success());
  EXPECT_TRUE(EmptyResult::Ok().Success());
}

TEST_F(ValuesTest, ListsAndMapsAnswerWithADefault) {
  std::vector<int> list{1, 2, 3};
  EXPECT_EQ(CollectionExtensions::GetAtOrElse(list, -1, 9), 9);
  EXPECT_EQ(CollectionExtensions::GetAtOrElse(list, 3, 9), 9);
  EXPECT_EQ(CollectionExtensions::FirstOrDef(std::vector<int>()), 0);
  EXPECT_EQ(CollectionExtensions::FindByClampIndex(list, -5), 1);
  EXPECT_EQ(CollectionExtensions::FindByClampIndex(list, 7), 3);
  EXPECT_THROW(CollectionExtensions::FindByClampIndex(std::vector<int>(), 0), std::out_of_range);
  EXPECT_TRUE(CollectionExtensions::HasDuplicates({"a", "b", "a"}));
  EXPECT_FALSE(CollectionExtensions::HasDuplicates({"a", "A"}));
  CollectionExtensions::AddOrReplace(
      list, [](int each) { return each > 1; }, 7);
  EXPECT_THAT(list, ElementsAre(1, 7, 3));

  std::map<std::string, int> map{{"b", 0}};
  engine::OrderedMap<std::string, int> ordered{{"b", 0}};
  EXPECT_EQ(DictionaryExtensions::GetOrElse(map, "b", 9), 0);
  EXPECT_EQ(DictionaryExtensions::GetOrElse(ordered, "c", 9), 9);
  DictionaryExtensions::Increment(ordered, "c");
  DictionaryExtensions::Increment(ordered, "c", -3);
  EXPECT_EQ(DictionaryExtensions::GetOrDefault(ordered, "c"), -2);
  EXPECT_EQ(DictionaryExtensions::GetOrCreate(map, "d", [] { return 4; }), 4);
  EXPECT_THROW(CollectionExtensions::AddRange(map, std::map<std::string, int>{{"a", 1}, {"b", 2}, {"c", 3}}),
               engine::Exception);
  EXPECT_EQ(map, (std::map<std::string, int>{{"a", 1}, {"b", 0}, {"d", 4}}));
}

TEST_F(ValuesTest, PathsAndFolders) {
  EXPECT_EQ(IOUtils::CombinePath({"a", "", "b", "c"}), "a/b/c");
  EXPECT_EQ(IOUtils::CombinePath({"a", "/b"}), "/b");
  EXPECT_EQ(IOUtils::CombinePath({"a/", "b"}), "a/b");
  EXPECT_EQ(IOUtils::CombinePath({}), "");
  EXPECT_THAT(IOUtils::SplitPath("/a//b/"), ElementsAre("", "a", "", "b", ""));
  std::string from = Folder / "from", to = Folder / "to";
  IOUtils::CleanDirectory(from + "/.DS_Store");
  for (const char* name : {"/file", "/.DS_Store/inner", "/.DS_Store/.DS_Store"}) engine::Files::Write(from + name, "x");
  IOUtils::CopyDirectory(from, to);
  EXPECT_TRUE(std::filesystem::exists(to + "/file"));
  EXPECT_TRUE(std::filesystem::exists(to + "/.DS_Store/inner"));
  EXPECT_FALSE(std::filesystem::exists(to + "/.DS_Store/.DS_Store"));
  IOUtils::CleanDirectory(to);
  EXPECT_TRUE(std::filesystem::is_empty(to));
}

TEST_F(ValuesTest, NumbersThatCannotBeReadAreZero) {
  int number = 5;
  EXPECT_FALSE(ParsingExtensions::TrySafeParseToInt("0x1F", number));
  EXPECT_EQ(number, 0);
  EXPECT_TRUE(ParsingExtensions::TrySafeParseToInt("1,000", number));
  EXPECT_EQ(number, 1000);
  float real = 5;
  EXPECT_TRUE(ParsingExtensions::TrySafeParseToFloat("-Infinity", real));
  EXPECT_LT(real, 0);
  EXPECT_TRUE(ParsingExtensions::TrySafeParseToFloat("1,5", real));
  EXPECT_EQ(real, 15);
}

}  // namespace
}  // namespace VQ
