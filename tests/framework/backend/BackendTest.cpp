#include "engine/device/Device.h"
#include "framework/backend/BrainCloudConfigPackLoader.h"
#include "framework/backend/BrainCloudConnector.h"
#include "framework/backend/ChatService.h"
#include "framework/backend/CloudPlayerState.h"
#include "framework/backend/GroupService.h"
#include "framework/backend/LeaderboardService.h"
#include "framework/backend/PlayerServices.h"
#include "framework/events/EventManager.h"
#include "tests/framework/FrameworkTest.h"
#include "tests/framework/backend/FakeBackend.h"
#include "tests/framework/content/ContentFixture.h"

namespace VQ::Backend {
namespace {

using engine::PromiseState;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct BackendTest : FrameworkTest {
  FakeBackend Server;
  engine::Reachability Network = engine::Reachability::LocalNetwork;
  BrainCloudAnonymousConnector Player{EngineContext::Instance(), Server};

  BackendTest() {
    engine::Device::Current().Reachability = [this] { return Network; };
    Frame();
  }
  void Run(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.1F) Frame(0.1F);
  }
  void LogIn(const std::string& country = "DE") {
    Server.WillAnswer(
        "AuthenticateAnonymous",
        {{"id", "1"}, {"server_time", 1'700'000'000'000}, {"countryCode", country}, {"playerName", "Ida"}});
    EXPECT_EQ(Player.Login(true).State(), PromiseState::Resolved);
  }
  template <class TException>
  static bool FailedWith(const engine::ExceptionPtr& error) {
    return dynamic_cast<const TException*>(error.get()) != nullptr;
  }
};

// --- Session

TEST_F(BackendTest, AFailingServerDoesNotCostThePlayerHisProfile) {
  struct {
    int Status, Code;
    bool IsForgotten;
  } const cases[] = {{503, 1, false}, {900, ReasonCodes::NetworkErrorTimeout, false}, {403, 40206, true}};
  for (const auto& each : cases) {
    Server.ProfileId = "profile";
    Server.WillFail("AuthenticateAnonymous", each.Status, each.Code, 5);
    const auto login = Player.Login(true);
    Run(33);
    EXPECT_EQ(login.State(), PromiseState::Rejected);
    EXPECT_EQ(Server.ProfileId.empty(), each.IsForgotten) << each.Status;
    EXPECT_EQ(TakeErrors().size(), 5u);  // one for each try
  }
}

TEST_F(BackendTest, ALoginIsTriedFiveTimesAndBeginsAgainWithTheNetwork) {
  Network = engine::Reachability::NotReachable;
  const auto login = Player.Login(true);
  Run(33);
  EXPECT_TRUE(FailedWith<NetworkNotAvailableException>(login.Error()));
  EXPECT_EQ(TakeErrors().size(), 5u);
  EXPECT_TRUE(Server.Requests.empty());
  Server.WillAnswer("AuthenticateAnonymous", {{"id", "1"}});
  Network = engine::Reachability::LocalNetwork;
  Run(0.3F);
  EXPECT_TRUE(Player.IsConnected());
}

TEST_F(BackendTest, WhoHasLoggedOutStaysOut) {
  const auto login = Player.Login(true);
  Player.Logout(false);
  EXPECT_TRUE(FailedWith<NotLoggedInException>(login.Error()));
  Server.Last().OnSuccess(R"({"status":200,"data":{"id":"1"}})");
  EXPECT_FALSE(Player.UserInfo());

  const auto second = Player.Login(true);
  Player.Login(true);
  int logins = 0;
  struct Counter : engine::Living {
    int& Count;
    explicit Counter(int& count) : Count(count) { Hear<BrainCloudLoginSuccess>(this, &Counter::Add); }
    void Add() { ++Count; }
  } counter(logins);
  for (size_t i = 1; i < 3; ++i) Server.Requests[i].OnSuccess(R"({"status":200,"data":{"id":"1"}})");
  EXPECT_EQ(second.State(), PromiseState::Resolved);
  EXPECT_EQ(logins, 1);
}

TEST_F(BackendTest, AnIdentityIsAttachedOnceAndMayBeThereAlready) {
  BrainCloudGoogleConnector connector(EngineContext::Instance(), Server);
  EXPECT_EQ(connector.TryAttachIdentity().Error()->Message(),
            "BrainCloudGoogleConnector.AttachIdentity: no google user id provided");
  EXPECT_EQ(TakeErrors().size(), 1u);
  connector.InitCredentials("ida", "token");
  const auto attach = connector.TryAttachIdentity();
  Server.Last().OnFailure(400, ReasonCodes::DuplicateIdentityType, "there");
  EXPECT_EQ(attach.State(), PromiseState::Resolved);
  connector.TryAttachIdentity();
  EXPECT_EQ(Server.CountOf("AttachGoogleIdentity"), 1);
}

TEST_F(BackendTest, AnAppleAccountOfThisProfileNeedsNoOtherOne) {
  BrainCloudAppleConnector connector(EngineContext::Instance(), Server);
  connector.InitCredentials("ida", "token");
  Server.WillAnswer("Reconnect", {});
  Server.WillAnswer("GetIdentities", {{"identities", {{"Apple", "ida"}}}});
  connector.Login(true);
  EXPECT_EQ(Server.Last().Operation, "AuthenticateAnonymous");
}

TEST_F(BackendTest, LogsShowNoSession) {
  Player.Login(true);
  Server.Last().OnSuccess(R"({"data":{"sessionId":"secret","server_time":"soon"}})");
  EXPECT_THAT(TakeErrors(), testing::AllOf(Not(testing::IsEmpty()), testing::Each(Not(HasSubstr("secret")))));
}

// --- The player's game

struct CloudStateTest : BackendTest, IStateComparator<std::string> {
  StateCompareResult Better = StateCompareResult::Local;
  StateCompareResult Compare(const std::string&) override { return Better; }
  JsonCloudPlayerStateController<std::string> Cloud{Player, Server, *this};

  static Json Stored(const std::string& client, int state, int version) {
    return {{"version", version}, {"data", {{"clientVersion", client}, {"stateVersion", state}, {"body", "remote"}}}};
  }
  engine::Promise<StateUploadResult<std::string>> Upload(bool important = true) {
    return Cloud.UploadState({1, 3, 0, 2}, 5, 7, "local", important, false);
  }
};

TEST_F(CloudStateTest, ANewerGameIsNeverOverwritten) {
  EXPECT_TRUE(FailedWith<NotConnectedException>(Upload().Error()));
  struct {
    const char* Client;
    int State;
    StateUploadStatus Status;
  } const cases[] = {{"1.3.0.9", 5, StateUploadStatus::Updated},
                     {"1.4.0.0", 5, StateUploadStatus::FutureClientVersion},
                     {"1.4.0.0", 6, StateUploadStatus::FutureStateVersion}};
  for (const auto& each : cases) {
    LogIn();
    Server.WillAnswer("ReadSingleton", Stored(each.Client, each.State, 7));
    if (each.Status == StateUploadStatus::Updated) Server.WillAnswer("UpdateSingleton", {{"version", 8}});
    EXPECT_EQ(Upload().Result().Status, each.Status) << each.Client;

    // The same when it has come from another device meanwhile
    Player.Logout(false);
    LogIn();
    Server.WillFail("ReadSingleton", 404, ReasonCodes::SingletonNotFound);
    Server.WillFail("UpdateSingleton", 400, ReasonCodes::EntityVersionMismatch);
    Server.WillAnswer("ReadSingleton", Stored(each.Client, each.State, 9));
    if (each.Status == StateUploadStatus::Updated) Server.WillAnswer("UpdateSingleton", {{"version", 10}});
    const auto result = Upload().Result();
    EXPECT_EQ(result.Status,
              each.Status == StateUploadStatus::Updated ? StateUploadStatus::ConflictResolvedByLocal : each.Status);
    Player.Logout(false);
  }
}

TEST_F(CloudStateTest, TheBetterGameOfAnotherDeviceComesBack) {
  LogIn();
  Better = StateCompareResult::Remote;
  Server.WillFail("ReadSingleton", 404, ReasonCodes::SingletonNotFound);
  Server.WillFail("UpdateSingleton", 400, ReasonCodes::EntityVersionMismatch);
  Server.WillAnswer("ReadSingleton", Stored("1.3.0.0", 5, 9));
  const auto result = Upload().Result();
  EXPECT_TRUE(result.ShouldReplace());
  EXPECT_EQ(result.NewVersion, 9);
  EXPECT_EQ(result.RemoteState, "remote");
  EXPECT_EQ(Server.CountOf("UpdateSingleton"), 1);

  EXPECT_FALSE(Upload(false).Result().IsValid());  // too soon
  Run(301);
  Server.WillAnswer("ReadSingleton", Stored("1.3.0.0", 5, 9));
  Server.WillAnswer("UpdateSingleton", {{"version", 10}});
  EXPECT_EQ(Upload(false).Result().NewVersion, 10);
}

TEST_F(CloudStateTest, EveryStepCanFailAndEachUploadHasItsAnswer) {
  const char* steps[] = {"ReadSingleton", "UpdateSingleton", "ReadSingleton", "UpdateSingleton"};
  for (int lost = 0; lost < 4; ++lost) {
    LogIn();
    for (int step = 0; step <= lost; ++step) {
      if (step == lost)
        Server.WillFail(steps[step], 900, ReasonCodes::NetworkErrorTimeout);
      else if (step == 1)
        Server.WillFail(steps[step], 400, ReasonCodes::EntityVersionMismatch);
      else
        Server.WillAnswer(steps[step], Stored("1.3.0.0", 5, 9));
    }
    EXPECT_TRUE(FailedWith<NetworkErrorTimeoutException>(Upload().Error())) << lost;
    Player.Logout(false);
  }
}

// --- Groups

TEST_F(BackendTest, GroupsAreAskedForOnceAnHourUnlessThatFailed) {
  GroupService groups(Server);
  groups.Init();
  LogIn();
  EXPECT_EQ(groups.CountryCode(), "DE");
  Server.WillFail("ListGroupsWithMember", 503, 1);
  EXPECT_EQ(groups.RequestPlayerGroups(false).State(), PromiseState::Rejected);
  Server.WillAnswer("ListGroupsWithMember", {{"groups", {{{"groupId", "g1"}, {"name", "Growers"}}}}});
  EXPECT_EQ(groups.RequestPlayerGroups(false).State(), PromiseState::Resolved);
  EXPECT_EQ(groups.GetCachedPlayerGroups().at(0)->Name, "Growers");
  groups.RequestPlayerGroups(false);
  EXPECT_EQ(Server.CountOf("ListGroupsWithMember"), 2);

  Server.WillAnswer("ReadGroup", {{"groupId", "g1"}, {"name", "Growers"}, {"members", {{"ida", {{"role", "OWNER"}}}}}});
  const auto info = groups.RequestFullGroupInfo("g1").Result();
  EXPECT_EQ(info, groups.GetCachedPlayerGroups().at(0));
  EXPECT_EQ(info->Members.Find("ida")->role, "OWNER");
}

TEST_F(BackendTest, ASearchIsFoundAgainWhateverTheOrderOfItsCriteria) {
  GroupService groups(Server);
  Server.WillAnswer("ListGroupsPage", {{"results", {{"items", {{{"groupId", "g1"}}}}}}});
  GroupListKey key{"a.b", "DE", 1, 10, {{"x", {{"$gte", 1}, {"$lte", 2}}}, {"y", 3}}, nullptr};
  groups.RequestAvailableGroups(key);
  EXPECT_THAT(Server.Last().Arguments["context"].get<std::string>(), HasSubstr(R"(a\\.b)"));
  key.AdditionalSearchCriteria = {{"y", 3}, {"x", {{"$lte", 2}, {"$gte", 1}}}};
  EXPECT_EQ(groups.TryGetCachedAvailableGroups(key)->size(), 1u);
  key.AdditionalSearchCriteria = nullptr;
  EXPECT_FALSE(groups.TryGetCachedAvailableGroups(key));
  key.AdditionalSearchCriteria = {{"name", "other"}};
  EXPECT_THROW(groups.RequestAvailableGroups(key), engine::Exception);
}

// --- Chat

TEST_F(BackendTest, MissedMessagesComeOnceAfterALostConnection) {
  ChatService chat(Server);
  struct Reader : engine::Living {
    std::vector<std::string> Ids;
    Reader() { Hear<NewChatMessage>(this, &Reader::Read); }
    void Read(const NewChatMessage& event) { Ids.push_back(event.Message.msgId); }
  } reader;
  const auto live = [&](const std::string& id) {
    Server.LiveMessages.Fire(R"({"service":"chat","operation":"INCOMING","data":{"msgId":")" + id + "\"}}");
  };
  Server.WillAnswer("EnableRTT", {});
  Server.WillAnswer("ChannelConnect", {{"messages", {{{"msgId", "old"}}}}});
  EXPECT_EQ(chat.ConnectToChannel("c", 10).Result().size(), 1u);
  live("seen");
  Server.Requests.front().OnFailure(0, 0, "lost");
  for (int i = 0; i < 60; ++i) Frame(0.1F), chat.Update();
  ASSERT_EQ(Server.CountOf("ChannelConnect"), 2);
  live("meanwhile");
  Server.Last().OnSuccess(
      R"({"data":{"messages":[{"msgId":"old"},{"msgId":"seen"},{"msgId":"missed"},{"msgId":"meanwhile"}]}})");
  EXPECT_THAT(reader.Ids, ElementsAre("seen", "meanwhile", "missed"));
}

TEST_F(BackendTest, AnswersCanBeWrittenIntoTheLog) {
  const DataResponse<UserInfo> answer{UserInfo{"1", "secret", "", 0, "", "Ida"}, 200};
  EXPECT_EQ(engine::Format("{0}", answer),
            "data: { id: '1', sessionId: '***', profileId: '', server_time: 0, countryCode: '', playerName: 'Ida' }, "
            "status: 200");
  EXPECT_EQ(engine::Format("{0}", GetSingletonData<FileData>{"a", 0, {}}), "entityId: a, version: 0, data: ");
}

// --- Scripts, leaderboards, friends

TEST_F(BackendTest, AScriptHasWorkedWhenItSaysSo) {
  LeaderboardService boards(Server);
  struct {
    const char* Answer;
    int Code;  // 0: it has worked
  } const cases[] = {{R"({"status":200,"data":{"success":true,"response":{"status":200}}})", 0},
                     {R"({"status":200,"data":{"success":true,"response":"done"}})", 0},
                     {R"({"status":200,"data":{"success":true,"response":{"status":400,"reason_code":7}}})", 7},
                     {R"({"status":200,"data":{"success":false,"response":{}}})", -1}};
  for (const auto& each : cases) {
    const auto post = boards.PostGroupFinalScores("g", 5);
    Server.Last().OnSuccess(each.Answer);
    const auto* failure = dynamic_cast<const BrainCloudException*>(post.Error().get());
    EXPECT_EQ(failure ? failure->Code : 0, each.Code) << each.Answer;
  }
}

TEST_F(BackendTest, ScoresAndMomentsAreSentAsTheBackendWantsThem) {
  TournamentService tournaments(Server);
  const engine::DateTime moment = engine::DateTime::Of(2024, 1, 1) + engine::TimeSpan::FromSeconds(0.5);
  tournaments.PostTournamentScore("l", 3, moment);
  EXPECT_EQ(Server.Last().Arguments["roundStartedEpoch"], 1'704'067'200'500);
  const auto division = tournaments.JoinDivision("set", "code", 0);
  Server.Last().OnSuccess(R"({"data":{"leaderboardId":"l7"}})");
  EXPECT_EQ(division.Result(), "l7");

  LeaderboardService boards(Server);
  const auto board = boards.GetSocialLeaderboard("l", 4);
  EXPECT_EQ(Server.Last().Operation, "GetSocialLeaderboardByVersion");
  Server.Last().OnSuccess(R"({"data":{"social_leaderboard":[{"playerId":"ida","score":null}]}})");
  EXPECT_FALSE(board.Result().social_leaderboard.at(0).score);
}

TEST_F(BackendTest, ANameIsChangedOnlyWhenItIsNew) {
  PlayerInfoService info(Server);
  EXPECT_TRUE(FailedWith<NotLoggedInException>(info.TryChangePlayerName("Ida").Error()));
  UserInfo ida;
  ida.playerName = "Ida";
  info.UpdateUserInfo(ida);
  EXPECT_TRUE(FailedWith<NotConnectedException>(info.TryChangePlayerName("Ida").Error()));
  LogIn();
  EXPECT_EQ(info.TryChangePlayerName("Ida").State(), PromiseState::Resolved);
  info.TryChangePlayerName("Eva");
  EXPECT_EQ(Server.CountOf("UpdateName"), 1);
}

// --- Configurations

ENUM(FilePack, Main)

struct BackendFilesTest : ContentTest {};

TEST_F(BackendFilesTest, APackIsDownloadedAgainUntilItIsInUse) {
  FakeBackend backend;
  Served["/main.zip"] = {"archive", ""};
  const auto utils = std::make_shared<const ConfigsUtils<FilePack>>(
      ConfigsSettings<FilePack>(), [](FilePack) { return std::string(); }, "WEBGL");
  BrainCloudConfigPackLoader<FilePack> loader(backend, Requests, utils, {1, 2, 3, 4},
                                              [] { return engine::Promise<>::Resolved(); });
  backend.WillAnswer("GetGlobalFileList",
                     {{"fileList", {{"files", {{"main.zip", {{"version", 3}, {"url", Server.Url("/main.zip")}}}}}}}});
  ConfigsLoaderState<FilePack> state;
  const auto load = [&] {
    ConfigsPackProcessTask<FilePack> task(*utils, FilePack::Main);
    auto done = loader.DownloadConfigPacks(state, task, FilePack::Main);
    EXPECT_TRUE(StepUntil([&] { return !done.IsPending(); }));
    return task.Status();
  };
  EXPECT_EQ(load(), ConfigsPackProcessStatus::ArchiveReady);
  EXPECT_EQ(load(), ConfigsPackProcessStatus::ArchiveReady);
  state.LatestSuccess = true;
  state.DownloadedConfigsPacks.insert(FilePack::Main);
  EXPECT_EQ(load(), ConfigsPackProcessStatus::PrepareForFinish);
  EXPECT_EQ(Count("/main.zip"), 2u);
  ASSERT_EQ(backend.Requests.size(), 1u);
  EXPECT_EQ(backend.Last().Arguments["folderPath"], "configs_1_2_3_webgl");
}

TEST_F(BackendFilesTest, ALoginThatComesTooLateFindsNoPack) {
  FakeBackend backend;
  const engine::Promise<> login;
  {
    const auto utils = std::make_shared<const ConfigsUtils<FilePack>>(ConfigsSettings<FilePack>(),
                                                                      [](FilePack) { return std::string(); });
    ConfigsLoaderState<FilePack> state;
    ConfigsPackProcessTask<FilePack> task(*utils, FilePack::Main);
    BrainCloudConfigPackLoader<FilePack>(backend, Requests, utils, {1, 2, 3, 4}, [login] {
      return login;
    }).DownloadConfigPacks(state, task, FilePack::Main);
  }
  login.Resolve();  // nothing is left that could be told
  EXPECT_TRUE(backend.Requests.empty());
}

}  // namespace
}  // namespace VQ::Backend
