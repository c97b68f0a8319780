#include "framework/content/CdnConfigPackLoader.h"
#include "framework/content/ConfigsLoader.h"
#include "framework/xml/FileUtils.h"
#include "tests/framework/content/ContentFixture.h"

namespace VQ {
namespace {

using testing::Contains;
using testing::HasSubstr;

ENUM(Pack, Main, Balance)

struct ShopConfig : IConfig {
  int Price = 1;
  std::string Name;
  bool Load(XmlNode root) override {
    Name = GetAttrValue(root, "name", "");
    Price = GetAttrValue(root, "price", 0);
    if (Price == 666) throw engine::Exception("cursed");
    return Price >= 0;
  }
};
struct FarmConfig : ShopConfig {};
struct StrangeConfig : ShopConfig {};

std::string Shop(int price) { return engine::Format("<root price=\"{0}\"/>", price); }

struct ConfigsLoaderTest : ContentTest {
  ConfigsSettings<Pack> Options{.Packs = {Pack::Main, Pack::Balance}};
  Context::VersionInfo Version{0, 22, 0, 4};
  std::unique_ptr<IConfigsLoader> Loader;
  int Updates = 0;

  struct Listener : engine::Living {
    int& Updates;
    explicit Listener(int& updates) : Updates(updates) {}
    void OnUpdated() { ++Updates; }
  } Listener{Updates};

  ConfigsLoaderTest() {
    Options.RegisterConfig<ShopConfig>(Pack::Main);
    Options.RegisterConfig<FarmConfig>(Pack::Balance);
    Write("resources/Configs/Main/ShopConfig.xml", Shop(10));
    Write("resources/Configs/Main/ShopConfig_b.xml", Shop(20));
    Write("resources/Configs/Balance/FarmConfig.xml", Shop(30));
    EventManager::Subscribe<Configs::Configs_Updated>(&Listener, {&Listener, &Listener::OnUpdated});
    Connect({Server.Url("")});
  }
  ~ConfigsLoaderTest() override { Loader.reset(); }

  // As the program's start does.
  IConfigsLoader& Start() {
    Loader.reset();
    auto utils = std::make_shared<const ConfigsUtils<Pack>>(
        Options, [](Pack pack) { return "configs/" + engine::ToLower(engine::Print(pack)) + ".zip"; });
    Loader = std::make_unique<ConfigsLoader<Pack>>(Version, EngineContext::Instance(), utils,
                                                   std::make_unique<CdnConfigPackLoader<Pack>>(utils, *Request));
    return *Loader;
  }
  void Refresh() {
    int before = Updates;
    Loader->ResetLastLoadTime();
    engine::Promise<> done = Loader->DownloadNewestConfigs();
    EXPECT_TRUE(done.IsPending());
    EXPECT_TRUE(StepUntil([&] { return Updates > before; }));
    EXPECT_EQ(done.State(), engine::PromiseState::Resolved);
  }
  template <class T = ShopConfig>
  int Price(std::string_view variant = {}) {
    auto config = Loader->GetLatest<T>(variant);
    return config ? config->Price : -1;
  }
  // The latest by memory, and by what is on the device.
  std::pair<int, int> PriceNowAndAfterRestart() {
    int now = Price();
    Start();
    return {now, Price()};
  }
};

TEST_F(ConfigsLoaderTest, WhatIsBuiltInServesWithoutAServer) {
  Options.EnableConfigs = false;
  Start();
  EXPECT_EQ(Price(), 10);
  EXPECT_EQ(Price("b"), 20);
  EXPECT_EQ(Loader->GetLatest<ShopConfig>(), Loader->GetEmbedded<ShopConfig>());
  EXPECT_EQ(Loader->GetLatest<ShopConfig>("missing"), nullptr);
  EXPECT_EQ(Loader->GetLatest<StrangeConfig>(), nullptr);

  bool isOutdated = false;
  EXPECT_TRUE(Loader->GetOutdatable<ShopConfig>(isOutdated));
  EXPECT_TRUE(isOutdated);
  EXPECT_FALSE(Loader->CanStartDownloadNewConfigs());
  EXPECT_EQ(Loader->DownloadNewestConfigs().State(), engine::PromiseState::Resolved);
  EXPECT_TRUE(Loader->GetOutdatable<ShopConfig>(isOutdated));
  EXPECT_FALSE(isOutdated);
  EXPECT_TRUE(Asked.empty());
}

TEST_F(ConfigsLoaderTest, ADocumentThatIsNotAcceptedIsGivenButNotKept) {
  Write("resources/Configs/Main/ShopConfig.xml", "<root name=\"half\" price=\"-5\"/>");
  Write("resources/Configs/Balance/FarmConfig.xml", Shop(666));
  Start();
  auto half = Loader->GetLatest<ShopConfig>();
  ASSERT_TRUE(half);
  EXPECT_EQ(half->Name, "half");
  EXPECT_NE(Loader->GetLatest<ShopConfig>(), half);
  EXPECT_EQ(Loader->GetLatest<FarmConfig>(), nullptr);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Failed to parse config: 'FarmConfig.xml'")));
}

TEST_F(ConfigsLoaderTest, AVariantCannotLeadOutOfTheFolder) {
  Write("resources/Secret.xml", Shop(1));
  Start();
  for (const char* variant : {"/../../../Secret", "\\..\\x", "a/b"}) {
    EXPECT_EQ(Loader->GetUniqueConfigFilename<ShopConfig>(variant), "");
    EXPECT_EQ(Price(variant), -1);
  }
  EXPECT_EQ(Loader->GetUniqueConfigFilename<ShopConfig>("b_2"), "ShopConfig_b_2.xml");
}

TEST_F(ConfigsLoaderTest, FileNamesTellClassAndVariant) {
  struct {
    const char *File, *Name, *Variant;
  } cases[] = {{"FarmConfig.xml", "FarmConfig", ""},  {"FarmConfig_b_2.xml", "FarmConfig", "b_2"},
               {"FarmConfig..xml", "FarmConfig", ""}, {"FarmConfig.txt", nullptr, ""},
               {"FarmConfig", nullptr, ""},           {"a.b.xml", nullptr, ""}};
  for (const auto& each : cases) {
    auto parsed = ConfigFileName::Parse(each.File);
    ASSERT_EQ(parsed.has_value(), each.Name != nullptr) << each.File;
    if (!parsed) continue;
    EXPECT_EQ(parsed->ConfigName, each.Name);
    EXPECT_EQ(parsed->Variant, each.Variant);
  }
  EXPECT_THAT(TakeErrors(), Contains("Can't parse config file name 'a.b.xml'"));
}

TEST_F(ConfigsLoaderTest, DeferredLoadsFillTheMemory) {
  Start();
  auto asset = Loader->LoadEmbeddedAsset<ShopConfig>("b");
  ASSERT_TRUE(asset);
  std::thread(Loader->LoadEmbeddedFromDocument<ShopConfig>(asset, "ShopConfig_b.xml", "b")).join();
  EXPECT_EQ(Loader->LoadEmbeddedAsset<ShopConfig>("b"), nullptr);
  EXPECT_EQ(Price("b"), 20);
  Loader->Unload<ShopConfig>("b");
  EXPECT_TRUE(Loader->LoadEmbeddedAsset<ShopConfig>("b"));
}

TEST_F(ConfigsLoaderTest, ThePreprocessorMayChangeEveryDocument) {
  Start();
  Loader->SetConfigPreprocessor([](XmlElement root, std::string_view name, std::string_view variant) {
    AddAttrValue(root, "name", std::string(name) + "/" + std::string(variant));
    return false;
  });
  EXPECT_EQ(Loader->GetLatest<ShopConfig>("b")->Name, "ShopConfig/b");
}

TEST_F(ConfigsLoaderTest, ARefreshBringsNewDocumentsThatLast) {
  Served["/configs/main.zip"] = {MakeZip({{"deep/ShopConfig.xml", "\xEF\xBB\xBF" + Shop(11)},
                                          {"ShopConfig_c.xml", Shop(12)},
                                          {"FarmConfig.xml", Shop(13)},  // of another pack
                                          {"._ShopConfig.xml", "?"},
                                          {"readme.md", "?"}}),
                                 "\"1\""};
  Start();
  EXPECT_EQ(Price(), 10);
  Refresh();
  bool isOutdated = true;
  EXPECT_EQ(Loader->GetOutdatable<FarmConfig>(isOutdated)->Price, 30);  // its pack isn't on the server
  EXPECT_FALSE(isOutdated);
  EXPECT_EQ(Price("c"), 12);
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(11, 11));
  EXPECT_TRUE(Loader->HasConfigInSave<ShopConfig>("c"));
  EXPECT_FALSE(Loader->HasConfigInSave<FarmConfig>());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("Can't parse config file name 'readme.md'"));

  Version.QARevision = 5;  // documents of another version of the game may not fit
  Start();
  EXPECT_FALSE(Loader->HasConfigInSave<ShopConfig>());
  EXPECT_EQ(Price(), 10);
}

TEST_F(ConfigsLoaderTest, OfTwoDocumentsWithOneNameTheLaterOneCounts) {
  Served["/configs/main.zip"] = {MakeZip({{"old/ShopConfig.xml", Shop(11)}, {"new/ShopConfig.xml", Shop(12)}}), ""};
  Start();
  Refresh();
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(12, 12));
}

TEST_F(ConfigsLoaderTest, AnUnchangedPackIsNotSentAgain) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), "\"1\""};
  Start();
  Refresh();
  Refresh();
  EXPECT_EQ(Asked[0].Headers.Get("If-None-Match"), "");
  EXPECT_EQ(Asked[2].Headers.Get("If-None-Match"), "\"1\"");
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(11, 11));
}

TEST_F(ConfigsLoaderTest, OnePackThatFailsFailsTheRefreshAndNothingChanges) {
  Options.EnableEncryptConfigs = false;
  Write("resources/ConfigSchemas/BaseSchema.xsd",
        "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'><xs:simpleType name='price'>"
        "<xs:restriction base='xs:int'><xs:maxInclusive value='1000'/></xs:restriction></xs:simpleType></xs:schema>");
  Write("resources/ConfigSchemas/FarmConfig.xsd",
        "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'><xs:element name='root'><xs:complexType>"
        "<xs:attribute name='price' type='price'/></xs:complexType></xs:element></xs:schema>");
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), "\"1\""};
  Served["/configs/balance.zip"] = {MakeZip({{"FarmConfig.xml", Shop(31)}}), "\"1\""};
  Start();
  Refresh();
  ASSERT_EQ(Price<FarmConfig>(), 31);

  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(12)}}), "\"2\""};
  struct {
    File Answer;
    const char* Reported;
  } cases[] = {{{"an error page", ""}, "Balance = UnpackFailed"},
               {{"", ""}, "Balance = UnpackFailed"},
               {{MakeZip({{"FarmConfig.xml", "<root"}}), ""}, "Balance = ParsingFailed"},
               {{MakeZip({{"FarmConfig.xml", "<other/>"}}), ""}, "Balance = ProcessingFailed"},
               {{MakeZip({{"FarmConfig.xml", Shop(1001)}}), ""}, "Failed to validate config: 'FarmConfig.xml'"},
               {{MakeZip({{"FarmConfig.xml", Shop(-1)}}), ""}, "Balance = LoadingFailed"},
               {{MakeZip({{"FarmConfig.xml", Shop(666)}}), ""}, "cursed"},
               {{"", "", 500}, "Balance = DownloadFailed"}};
  for (const auto& each : cases) {
    TakeErrors();
    Served["/configs/balance.zip"] = each.Answer;
    Refresh();
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr(each.Reported)));
    EXPECT_EQ(Price(), 11) << each.Reported;
    EXPECT_EQ(Price<FarmConfig>(), 31) << each.Reported;
  }

  // The server thinks that the game has the first pack, although its refresh failed: it is asked for in full.
  Served["/configs/balance.zip"] = {MakeZip({{"FarmConfig.xml", Shop(32)}}), "\"3\""};
  Refresh();
  EXPECT_EQ(Price<FarmConfig>(), 32);
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(12, 12));
}

TEST_F(ConfigsLoaderTest, SchemasThatDoNotGoTogetherEndTheRefreshToo) {
  Write("resources/ConfigSchemas/BaseSchema.xsd", "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'/>");
  Write("resources/ConfigSchemas/ShopConfig.xsd",
        "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'><xs:element name='root' type='unknown'/></xs:schema>");
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), ""};
  Start();
  Refresh();
  EXPECT_EQ(Price(), 10);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Invalid schema")));
}

TEST_F(ConfigsLoaderTest, ASaveThatFailsLeavesTheOldDocuments) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}, {"ShopConfig_b.xml", Shop(21)}}), ""};
  Start();
  Refresh();
  engine::Files::Script([](engine::FileAct act, const std::filesystem::path& path) {
    return act == engine::FileAct::Write && path.filename().string().starts_with("ShopConfig_b.xml") ? ENOSPC : 0;
  });
  for (int price : {12, 13}) {  // the second one must not cost what the first one has left
    Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(price)}, {"ShopConfig_b.xml", Shop(price)}}), ""};
    Refresh();
  }
  engine::Files::Script(nullptr);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Failed to process config pack: 'Main'")));
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(11, 11));
  EXPECT_EQ(Price("b"), 21);
}

TEST_F(ConfigsLoaderTest, WhoReadsWhileARefreshSavesDoesNotPutOldDocumentsBack) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), ""};
  Start();
  Refresh();
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(12)}, {"ShopConfig_b.xml", Shop(22)}}), ""};
  engine::Files::Script([](engine::FileAct act, const std::filesystem::path& path) {
    bool isBetween = act == engine::FileAct::Write && path.filename() != "ShopConfig.xml";
    if (isBetween) std::this_thread::sleep_for(std::chrono::milliseconds(30));
    return 0;
  });
  int before = Updates;
  Loader->DownloadNewestConfigs();
  EXPECT_TRUE(StepUntil([&] {
    Loader->ClearSavedConfigs();
    EXPECT_THAT(Price(), testing::AnyOf(11, 12));
    return Updates > before;
  }));
  engine::Files::Script(nullptr);
  EXPECT_EQ(PriceNowAndAfterRestart(), std::pair(12, 12));
}

TEST_F(ConfigsLoaderTest, ADamagedSavedDocumentGivesWayToTheBuiltInOne) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), ""};
  Start();
  Refresh();
  Start();
  std::ofstream(Folder / "ShopConfig.xml") << Shop(99);
  EXPECT_EQ(Price(), 10);
  EXPECT_FALSE(Loader->HasConfigInSave<ShopConfig>());
  EXPECT_FALSE(std::filesystem::exists(Folder / "ShopConfig.xml"));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("Invalid base64 string")));
}

TEST_F(ConfigsLoaderTest, WithoutAnAddressTheRefreshEndsOnceAndSaysWhy) {
  Connect({});
  Start();
  Refresh();
  for (int i = 0; i < 30; ++i) Frame();
  EXPECT_EQ(Updates, 1);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Failed to download config pack: 'Balance'")));
  EXPECT_EQ(Price(), 10);
}

TEST_F(ConfigsLoaderTest, RequestsAreHeldBackForAPeriod) {
  Options.RequestPeriod = TimeDelta::FromMin(5);
  Start();
  EXPECT_TRUE(Loader->CanStartDownloadNewConfigs());
  Refresh();
  size_t asked = Asked.size();
  EXPECT_FALSE(Loader->CanStartDownloadNewConfigs());
  EXPECT_EQ(Loader->DownloadNewestConfigs().State(), engine::PromiseState::Resolved);
  engine::Clock::Advance(301);
  EXPECT_TRUE(Loader->CanStartDownloadNewConfigs());
  EXPECT_EQ(Asked.size(), asked);
}

TEST_F(ConfigsLoaderTest, TheLoaderMayGoDuringADownload) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), "", 200, 3};  // never comes to its end
  Start();
  Loader->DownloadNewestConfigs();
  EXPECT_TRUE(StepUntil([&] { return !Asked.empty(); }));
  Loader.reset();
  for (int i = 0; i < 5; ++i) Frame();
}

TEST_F(ConfigsLoaderTest, TheProgramMayEndWhileTheWorkerWorks) {
  Served["/configs/main.zip"] = {MakeZip({{"ShopConfig.xml", Shop(11)}}), ""};
  Start();
  Loader->DownloadNewestConfigs();
  EXPECT_TRUE(StepUntil([&] { return Asked.size() == 2; }));
  for (int i = 0; i < 5; ++i) Frame();
  EngineContext::Instance().Owner().Destroy();
  EXPECT_EQ(Updates, 0);
  EXPECT_FALSE(std::filesystem::exists(Folder / "configs.xml"));
}

}  // namespace
}  // namespace VQ
