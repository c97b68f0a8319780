#include <latch>

#include "engine/objects/Types.h"
#include "framework/content/BatchBundlesLoader.h"
#include "framework/content/DependentAssetBundleLoader.h"
#include "framework/xml/XmlElementExtensions.h"
#include "tests/framework/content/ContentFixture.h"

namespace VQ {
namespace {

using engine::PromiseState;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using Tag = std::string;
using Wrapper = std::shared_ptr<IBundleWrapper>;

struct Note : engine::DataAsset {
  std::string Text;
  void Describe(engine::Fields& f) override { FIELDS(f, Text) }
};

// "fields=farm" is a package with its tag; those of the tag "embedded" come with the game.
struct Places : IBundleInfoProvider<Tag> {
  std::filesystem::path Content;
  engine::OrderedMap<std::string, Tag> Tags;

  std::string GetBundlesInfoUrl(BundlesType) const override { return "bundles.xml"; }
  bool HasBundle(const std::string& name) const override { return Tags.Has(name); }
  BundlesSource GetBundleSource(const std::string& name) const override {
    return GetTagForBundle(name) == "embedded" ? BundlesSource::Client : BundlesSource::CDN;
  }
  std::string GetBundleUrl(BundlesType type, BundlesSource source, const std::string& name) const override {
    std::string path = "bundles/" + engine::Print(type) + "/" + name;
    return source == BundlesSource::Client ? (Content / path).string() : path;
  }
  std::vector<std::string> GetBundlesForTag(const Tag& tag) const override {
    std::vector<std::string> names;
    for (const auto& [name, itsTag] : Tags)
      if (itsTag == tag) names.push_back(name);
    return names;
  }
  Tag GetTagForBundle(const std::string& name) const override { return DictionaryExtensions::GetOrEmpty(Tags, name); }
};

struct Events : engine::Living {
  std::vector<std::string> Told;
  Events() {
    EventManager::Subscribe<Bundles::Loading_BundleProgressChange>(this, {this, &Events::OnProgress});
    EventManager::Subscribe<Bundles::Loading_BundleFinish>(this, {this, &Events::OnFinish});
    EventManager::Subscribe<Bundles::Loading_Started<Tag>>(this, {this, &Events::OnTagsStarted});
    EventManager::Subscribe<Bundles::Loading_TagProgressChange<Tag>>(this, {this, &Events::OnTagProgress});
    EventManager::Subscribe<Bundles::Loading_TagFinish<Tag>>(this, {this, &Events::OnTagFinish});
  }
  void OnProgress(const Bundles::Loading_BundleProgressChange& e) { Add("{0} {1}", e.BundleName, e.Progress); }
  void OnFinish(const Bundles::Loading_BundleFinish& e) { Add("{0} ends {1}", e.BundleName, e.Error); }
  void OnTagsStarted(const Bundles::Loading_Started<Tag>& e) { Add("started {0}", engine::Join(e.Tags, ",")); }
  void OnTagProgress(const Bundles::Loading_TagProgressChange<Tag>& e) { Add("tag {0} {1}", e.Tag, e.Progress); }
  void OnTagFinish(const Bundles::Loading_TagFinish<Tag>& e) { Add("tag {0} ends {1}", e.Tag, e.Error); }
  template <class... A>
  void Add(std::string_view format, const A&... arguments) {
    Told.emplace_back(engine::Trim(engine::Format(format, arguments...)));
  }
  std::vector<std::string> Take() { return std::exchange(Told, {}); }
};

struct BundlesLoaderTest : ContentTest {
  AssetBundleLoaderSettings Options;
  Context::VersionInfo Version{0, 22, 0, 4};
  std::shared_ptr<Places> Provider = std::make_shared<Places>();
  uint64_t FreeSpace = 1 << 30;
  std::unique_ptr<IBundlesLoader<Tag>> Loader;
  Events Seen;

  BundlesLoaderTest() {
    RegisterFramework();
    engine::Types::Add<Note>();
    Provider->Content = Folder / "content";
    Connect({Server.Url("")});
    for (const char* name : {"common", "farm", "fields"}) {
      Write(std::string("bundles/HD/") + name + "/Note.xml", std::string("<Note Text=\"") + name + "\"/>");
      Provider->Tags.Set(name, "embedded");
    }
    SetManifest("<b Name=\"farm\" Dependencies=\"fields\"/><b Name=\"fields\" Dependencies=\"common\"/>");
  }
  ~BundlesLoaderTest() override { Loader.reset(); }

  void SetManifest(const std::string& bundles) {
    Provider->Tags.Set("HD", "embedded");
    Write("bundles/HD/HD/AssetBundleManifest.xml",
          "<AssetBundleManifest><Bundles>" + bundles + "</Bundles></AssetBundleManifest>");
  }

  DiskSpaceResolver Space() {
    return DiskSpaceResolver([this] { return FreeSpace; }, 1 << 20);
  }
  template <template <class> class T = DependentAssetBundleLoader>
  IBundlesLoader<Tag>& Start() {
    Loader.reset();
    EngineContext& context = EngineContext::Instance();
    Loader = std::make_unique<T<Tag>>(Options, Provider, *Utility, *Request, context,
                                      std::make_unique<BundlesHolder>(context, false), Space(), Version);
    return *Loader;
  }

  // Puts a package on the server and into its index, whose first attribute is the version.
  void Serve(const std::string& name, const std::string& text, const std::string& hash, const Tag& tag = "later") {
    Options.EnableRemoteBundles = true;
    Provider->Tags.Set(name, tag);
    Served["/bundles/HD/" + name] = {MakeZip({{"Note.xml", "<Note Text=\"" + text + "\"/>"}}), ""};
    Index += engine::Format("<bundle name=\"{0}\" size=\"3145733\" hash=\"{1}\"/>", name, hash + std::string(31, '0'));
    Served["/bundles.xml"] = {"<root version=\"0.22.0.4\">" + Index + "</root>", ""};
  }
  std::string Index;

  template <class P>
  P Settled(P promise) {
    EXPECT_TRUE(StepUntil([&] { return !promise.IsPending(); }));
    return promise;
  }
  // The text in the package, or what went wrong.
  std::string Load(const std::string& name) {
    auto loaded = Settled(Loader->DownloadBundle(name));
    if (loaded.State() == PromiseState::Rejected) return loaded.Error()->Message();
    return loaded.Result()->LoadAsset<Note>("Note")->Text;
  }
};

TEST_F(BundlesLoaderTest, WhatAPackageNeedsComesFirstAndStaysWithIt) {
  Start();
  EXPECT_EQ(Load("farm"), "farm");
  std::vector<std::string> ends;
  for (const std::string& each : Seen.Take())
    if (each.ends_with("ends")) ends.push_back(each);
  EXPECT_THAT(ends, ElementsAre("HD ends", "common ends", "fields ends", "farm ends"));
  EXPECT_TRUE(Asked.empty());

  Wrapper farm = Settled(Loader->DownloadBundle("farm")).Result();
  EXPECT_EQ(std::static_pointer_cast<std::vector<Wrapper>>(farm->CustomHandle)->size(), 2);
  EXPECT_THAT(Seen.Take(), ElementsAre("common 1", "common ends", "fields 1", "fields ends", "farm 1", "farm ends"));
  Settled(Loader->DownloadBundle("farm", {.BackgroundOpt = true}));
  EXPECT_THAT(Seen.Take(), ElementsAre());
  Loader->DownloadBundle("farm", nullptr);
  EXPECT_THAT(Seen.Take(), Contains("farm ends"));
}

TEST_F(BundlesLoaderTest, AssetsAreGivenByNameAndClass) {
  Start();
  Wrapper farm = Settled(Loader->DownloadBundle("farm")).Result();
  EXPECT_EQ(farm->LoadAssetAsync<Note>("Note").Result()->Text, "farm");
  EXPECT_EQ(farm->LoadAllAssetAsync<Note>().Result().size(), 1);
  EXPECT_TRUE(farm->LoadAllAssetAsync<AssetBundleManifest>().Result().empty());
  EXPECT_EQ(farm->LoadAssetAsync<AssetBundleManifest>("Note").State(), PromiseState::Rejected);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Asset 'Note' not found in asset bundle 'farm'.")));
}

TEST_F(BundlesLoaderTest, ASecondRequestJoinsTheFirstAndBringsItToTheForeground) {
  Start<AssetBundleLoader>();
  auto first = Loader->DownloadBundle("farm", {.BackgroundOpt = true});
  EXPECT_TRUE(Loader->IsBundleCurrentDownloading("farm"));
  EXPECT_FALSE(Loader->IsDownloadingAnyBundles(true));
  auto second = Loader->DownloadBundle("farm");
  EXPECT_TRUE(Loader->IsDownloadingAnyBundles(true));
  EXPECT_EQ(Settled(second).Result(), Settled(first).Result());
  EXPECT_FALSE(Loader->IsDownloadingAnyBundles(false));
  EXPECT_THAT(Seen.Take(), ElementsAre("farm 1", "farm ends"));
}

TEST_F(BundlesLoaderTest, WhoeverAskedHearsOfEveryFailure) {
  Start();
  EXPECT_EQ(Load("missing"), "Bundle 'missing' unknown streaming assets error.");
  for (const char* name : {"../HD/farm", "..", "a\\b", ""}) EXPECT_THAT(Load(name), HasSubstr("Bundle incorrect"));

  std::filesystem::remove_all(Folder / "content/bundles/HD/HD");
  Start();
  std::vector<std::string> heard;
  engine::Packages::Close((Folder / "content/bundles/HD/HD").string());
  Loader->DownloadBundle("farm", [&](const Wrapper& wrapper, const std::string& message, uint64_t) {
    EXPECT_FALSE(wrapper);
    heard.push_back(message);
  });
  Loader->DownloadTagWithCallback("embedded", [&](const std::string& message, uint64_t) { heard.push_back(message); });
  Loader->DownloadTagsWithCallback({"embedded"},
                                   [&](const std::string& message, uint64_t) { heard.push_back(message); });
  EXPECT_TRUE(StepUntil([&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, testing::Each(std::string("Bundle 'HD' unknown streaming assets error.")));
  EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(BundlesLoaderTest, APackageFromTheServerIsKeptUntilItChanges) {
  Serve("meta", "first", "1");
  Start();
  EXPECT_FALSE(Loader->IsBundleDownloaded("meta"));
  EXPECT_EQ(Load("meta"), "first");
  EXPECT_EQ(Loader->GetBundleSize("meta", false), 3145733);
  EXPECT_EQ(Loader->GetBundlesSize({"meta", "meta", "farm"}, true), 0);
  EXPECT_EQ(CacheCleanUtility::LastInstalledVersion(), "0.22.0.4");

  engine::PackageCache::KeepOnly("..", {});  // no name of a package

  Start();  // the index that was saved is asked for again, the package isn't
  EXPECT_TRUE(Loader->IsBundleDownloaded("meta"));
  EXPECT_EQ(Load("meta"), "first");
  EXPECT_EQ(Count("/bundles/HD/meta"), 1);
  EXPECT_EQ(Count("/bundles.xml"), 2);

  Folder.Write("Packages/1" + std::string(31, '0') + "/meta.zip", "half of it");  // the game was ended meanwhile
  Version.QARevision = 5;
  Index.clear();
  Serve("meta", "second", "2");
  Served["/bundles.xml"].Body = engine::Replace(Served["/bundles.xml"].Body, "0.22.0.4", "0.22.0.5");
  Start();
  EXPECT_FALSE(std::filesystem::exists(Folder / "bundles.xml"));
  EXPECT_EQ(Load("meta"), "second");
  EXPECT_EQ(std::distance(std::filesystem::recursive_directory_iterator(Folder / "Packages"), {}), 3)
      << "folder, package and asset of the new copy";
}

TEST_F(BundlesLoaderTest, EveryAddressIsTriedBeforeAPackageIsGivenUp) {
  Serve("meta", "here", "1");
  Options.RetryAttempts = 2;
  Options.DownloadTimeout = 0.5f;
  std::string good = Served["/bundles/HD/meta"].Body;
  struct {
    const char* About;
    File First, Second;
    size_t FirstCount, SecondCount;
    const char* Result;
  } cases[] = {{"the second one has it", {"", "", 500}, {good, ""}, 1, 1, "here"},
               {"a broken archive", {good.substr(9), ""}, {good, ""}, 1, 1, "here"},
               {"nobody has it", {"", "", 404}, {"", "", 500}, 3, 3, "All requests to 'bundles/HD/meta'"},
               {"the last one stands still", {"", "", 404}, {good, "", 200, 5}, 1, 1, "error: 'Aborted'"}};
  for (const auto& each : cases) {
    std::filesystem::remove_all(Folder / "Packages");
    Asked.clear();
    Connect({Server.Url("/a"), Server.Url("/b")});
    Served["/a/bundles.xml"] = Served["/bundles.xml"];
    Served["/a/bundles/HD/meta"] = each.First;
    Served["/b/bundles/HD/meta"] = each.Second;
    Start<AssetBundleLoader>();
    EXPECT_THAT(Load("meta"), HasSubstr(each.Result)) << each.About;
    EXPECT_EQ(Count("/a/bundles/HD/meta"), each.FirstCount) << each.About;
    EXPECT_EQ(Count("/b/bundles/HD/meta"), each.SecondCount) << each.About;
    EXPECT_FALSE(Loader->IsBundleCurrentDownloading("meta"));
  }
}

TEST_F(BundlesLoaderTest, HalfAPackageDoesNotStayOnTheDisk) {
  Serve("meta", "here", "1");
  std::string& archive = Served["/bundles/HD/meta"].Body;
  archive = MakeZip({{"Good.xml", "<Note/>"}, {"Note.xml", "some text that is stored here"}});
  archive[archive.find("Note.xml") + 12] ^= 1;  // in the packed text, behind the name
  Options.RetryAttempts = 0;
  Start<AssetBundleLoader>();
  EXPECT_THAT(Load("meta"), HasSubstr("All requests to 'bundles/HD/meta'"));
  EXPECT_EQ(std::distance(std::filesystem::recursive_directory_iterator(Folder / "Packages"), {}), 1)
      << "the empty folder of its version";
}

TEST_F(BundlesLoaderTest, OnlyTheServerWithTheRightKeyIsBelieved) {
  Serve("meta", "here", "1");
  HttpServer secure([&](const ServedRequest& request) { return ServedAnswer{.Body = Served[request.Path].Body}; },
                    true);
  std::ofstream(Folder / "bundles.xml") << Served["/bundles.xml"].Body;
  Options.RetryAttempts = 0;
  HttpServer other([](const ServedRequest&) { return ServedAnswer(); }, true);
  for (const auto& [key, result] : {std::pair(other.PublicKey(), "All requests"), {secure.PublicKey(), "here"}}) {
    Options.PublicKey = key;
    Connect({secure.Url("")});
    Start<AssetBundleLoader>();
    EXPECT_THAT(Load("meta"), HasSubstr(result));
  }
  EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("All requests to 'bundles.xml' failed")));
}

TEST_F(BundlesLoaderTest, WithoutAGoodIndexNothingIsAskedFor) {
  Serve("meta", "here", "1");
  struct {
    File Answer;
    const char* Message;
  } cases[] = {
      {{"", "", 404}, "Downloading bundles not found"},
      {{"", "", 500}, "Downloading bundles xml error"},
      {{"<root", ""}, "Downloading bundles xml error"},
      {{"<root version=\"0.1.0.0\"/>", ""}, "Downloading bundles xml error"},
      {{"<root version=\"0.22.0.4\"><bundle name=\"meta\"/></root>", ""}, "Downloading bundles xml error"},
      {{"<root version=\"0.22.0.4\"><bundle name=\"..\" hash=\"1\"/></root>", ""}, "Downloading bundles xml error"},
      {{"<root version=\"0.22.0.4\"/>", ""}, "Bundle size not found: 'meta'."}};
  for (const auto& each : cases) {
    std::filesystem::remove(Folder / "bundles.xml");
    File good = std::exchange(Served["/bundles.xml"], each.Answer);
    Start();
    EXPECT_THAT(Load("meta"), HasSubstr(each.Message));
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr(each.Message)));
    Served["/bundles.xml"] = good;
    engine::Clock::Advance(3601);
    EXPECT_EQ(Load("meta"), "here") << "after " << each.Message;
    std::filesystem::remove_all(Folder / "Packages");
  }

  // The index that was saved before serves, and isn't lost to a page of somebody else.
  for (const File& answer : {File{"", "", 500}, File{"<html>Please sign in</html>", ""}, File{"<root", ""}}) {
    Served["/bundles.xml"] = answer;
    Start();
    EXPECT_EQ(Load("meta"), "here");
    EXPECT_FALSE(TakeErrors().empty());
  }
}

TEST_F(BundlesLoaderTest, AFullDiskIsToldBeforeTheDownload) {
  Serve("meta", "here", "1");
  Start();
  FreeSpace = 2 << 20;
  uint64_t lacking = 0;
  Loader->DownloadBundle("meta", [&](const Wrapper&, const std::string& message, uint64_t size) {
    EXPECT_THAT(message, HasSubstr("Not enough disk space: IsEnough: False, Needed: 3"));
    lacking = size;
  });
  EXPECT_TRUE(StepUntil([&] { return lacking > 0; }));
  EXPECT_EQ(lacking, 3);
  EXPECT_EQ(Count("/bundles/HD/meta"), 0);
}

TEST_F(BundlesLoaderTest, TagsLoadTheirPackagesAndTellTheirMean) {
  Serve("a1", "x", "1", "a");
  Serve("a2", "x", "2", "a");
  Serve("b1", "x", "3", "b");
  auto& loader = static_cast<AssetBundleLoader<Tag>&>(Start<AssetBundleLoader>());
  Load("a1");
  Seen.Take();
  std::latch isHalfSeen(1);
  Served["/bundles/HD/a2"].HalfWay = [&] { isHalfSeen.wait(); };
  auto tags = loader.DownloadTags({"a", "b"}, {});
  // One package is there, a quarter of the work for the other one is done: it has to be opened, too.
  EXPECT_TRUE(StepUntil([&] {
    return std::ranges::any_of(Seen.Told, [](const std::string& each) { return each.starts_with("tag a 0.62"); });
  }));
  isHalfSeen.count_down();
  EXPECT_EQ(Settled(tags).State(), PromiseState::Resolved);
  std::vector<std::string> told = Seen.Take();
  std::erase_if(told, [](const std::string& each) { return !each.starts_with("started") && !each.starts_with("tag"); });
  EXPECT_THAT(told, testing::IsSupersetOf({"tag a 1", "tag b 1"}));
  std::erase_if(told, [](const std::string& each) { return each.starts_with("tag") && !each.ends_with("ends"); });
  EXPECT_THAT(told, ElementsAre("started a,b", "started a", "tag a ends", "started b", "tag b ends"));

  EXPECT_TRUE(loader.IsTagDownloaded("a"));
  EXPECT_EQ(loader.DownloadTag("a", {}).State(), PromiseState::Resolved);
  EXPECT_THAT(Seen.Take(), ElementsAre("tag a 1", "tag a ends"));
  loader.DownloadTag("a", {.BackgroundOpt = true});
  EXPECT_THAT(Seen.Take(), ElementsAre());
  EXPECT_EQ(loader.GetTagSize("a", false), 2 * 3145733);
  EXPECT_EQ(loader.GetTagSize("a", true), 0);
}

TEST_F(BundlesLoaderTest, ATagInTheBackgroundIsJoinedAndMayFail) {
  Serve("a1", "x", "1", "a");
  Serve("a2", "x", "2", "a");
  Served.erase("/bundles/HD/a1");
  Options.EnableParallelTagDownload = false;
  Options.RetryAttempts = 0;
  Start();
  auto first = Loader->DownloadTag("a", {.BackgroundOpt = true});
  EXPECT_TRUE(StepUntil([&] { return Loader->IsTagCurrentDownloading("a"); }));
  EXPECT_FALSE(Loader->IsDownloadingAnyTags(true));
  EXPECT_EQ(Settled(first).State(), PromiseState::Rejected);
  EXPECT_EQ(Count("/bundles/HD/a2"), 0);
  std::vector<std::string> told = Seen.Take();
  EXPECT_THAT(told.back(), HasSubstr("tag a ends All requests to 'bundles/HD/a1'"));
  EXPECT_THAT(told, Not(Contains("started a")));
  EXPECT_FALSE(Loader->IsTagDownloaded("a"));
}

TEST_F(BundlesLoaderTest, QuestionsCountKnownDependenciesIn) {
  Serve("base", "x", "1");
  Serve("top", "x", "2");
  SetManifest("<b Name=\"top\" Dependencies=\"base\"/>");
  Start();
  Load("top");
  EXPECT_EQ(Loader->GetBundleSize("top", false), 2 * 3145733);
  Loader->UnloadBundles();
  EXPECT_TRUE(Loader->IsBundleDownloaded("top"));
  std::filesystem::remove_all(Folder / "Packages" / ("1" + std::string(31, '0')));
  EXPECT_FALSE(Loader->IsBundleDownloaded("top"));
  EXPECT_EQ(Loader->GetBundleSize("top", true), 3145733);
}

TEST_F(BundlesLoaderTest, ABatchIsOneLoadWithOneProgress) {
  BatchBundlesLoader<Tag> batch(Start(), Space());
  EXPECT_EQ(batch.Download({}).State(), PromiseState::Resolved);
  EXPECT_EQ(batch.UpdateProgress({"farm", 0.5f}), 1);

  auto done = batch.Download({"farm", "common", "fields", "missing"});
  EXPECT_TRUE(batch.IsDownloading());
  batch.UpdateProgress({"common", 1});
  batch.UpdateProgress({"a stranger", 1});
  EXPECT_EQ(batch.UpdateProgress({"farm", 0.5f}), 0.375f);
  EXPECT_EQ(batch.Download({"farm"}).Error()->Message(), "Download already started!");
  EXPECT_EQ(Settled(done).State(), PromiseState::Rejected);
  EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("Bundle 'missing'")));
  EXPECT_FALSE(batch.IsDownloading());
}

TEST_F(BundlesLoaderTest, ABatchNeedsRoomOnlyForWhatIsMissing) {
  Serve("meta", "here", "1");
  BatchBundlesLoader<Tag> batch(Start(), Space());
  FreeSpace = 0;
  EXPECT_THAT(Load("meta"), HasSubstr("Not enough disk space"));  // the index is known now
  EXPECT_THAT(batch.Download({"farm", "meta"}).Error()->Message(), HasSubstr("Not enough disk space"));
  EXPECT_EQ(Settled(batch.Download({"farm"})).State(), PromiseState::Resolved);
  EXPECT_TRUE(batch.IsEmpty());
}

TEST_F(BundlesLoaderTest, TheRegistryKeepsOnePackageForEachName) {
  BundlesHolder holder(EngineContext::Instance(), true);
  auto open = [&](const char* name) {
    return Settled(engine::Packages::Open((Folder / "content/bundles/HD" / name).string())->Done).Result();
  };
  Wrapper farm = holder.Hold("farm", open("farm"));
  EXPECT_EQ(holder.Hold("farm", open("common")), farm);
  farm->CustomHandle = holder.Hold("common", open("common"));
  Frame(1.1f);
  EXPECT_TRUE(holder.Contains("common"));
  farm.reset();
  EXPECT_TRUE(holder.Contains("farm"));
  EXPECT_FALSE(holder.Find("farm")->CustomHandle);
  Frame(1.1f);
  EXPECT_FALSE(holder.Contains("farm"));
  EXPECT_FALSE(holder.Contains("common"));
}

TEST(AssetBundleManifest, GivesWhatAPackageNeedsInTurnAndOnlyOnce) {
  AssetBundleManifest manifest;
  manifest.Bundles = {{"farm", {"fields", "common"}}, {"fields", {"common", "farm"}}, {"common", {"fonts"}}};
  EXPECT_THAT(manifest.GetAllDependencies("farm"), ElementsAre("fonts", "common", "fields"));
  EXPECT_THAT(manifest.GetAllDependencies("fonts"), ElementsAre());
}

TEST(DiskSpace, IsEnoughWhenMoreIsFreeThanNeeded) {
  constexpr uint64_t most = std::numeric_limits<uint64_t>::max();
  struct {
    CheckDiskSpaceResult Result;
    bool IsEnough;
  } cases[] = {{{5, 15, 10}, false}, {{5, 16, 10}, true}, {{most - 5, 100, 10}, false}, {{0, 5, 10}, false}};
  for (const auto& each : cases) EXPECT_EQ(each.Result.IsEnough(), each.IsEnough) << each.Result.ToString();
  EXPECT_TRUE(DiskSpaceResolver::GetAlwaysEnough().IsEnough());
}

TEST(BundlesInfo, IsReadAsItIsWritten) {
  BundlesInfoHolder info{"1.2.3.4", {{"a", 7, {1, 0xab}}, {"a", 0, {}}}};
  XmlDocument document;
  CreateFrom(document, info);
  EXPECT_EQ(document.OuterXml(),
            "<root version=\"1.2.3.4\"><bundle name=\"a\" size=\"7\" hash=\"000000000000000100000000000000ab\"/>"
            "<bundle name=\"a\" size=\"0\" hash=\"00000000000000000000000000000000\"/></root>");
  auto read = LoadAs<BundlesInfoHolder>(document);
  ASSERT_EQ(read.AssetBundles.size(), 2);
  EXPECT_EQ(read.AssetBundles[0].Hash, info.AssetBundles[0].Hash);
}

}  // namespace
}  // namespace VQ
