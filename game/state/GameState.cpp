#include "game/state/GameState.h"

#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Scenes.h"
#include "framework/core/ProjectContext.h"
#include "framework/events/EventManager.h"
#include "framework/scenes/EngineContext.h"
#include "framework/xml/FileUtils.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/events/ApplicationEvents.h"
#include "game/state/AbConfigLoader.h"
#include "game/state/AbTestController.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/BundleController.h"
#include "game/state/DeepLinkController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/GameplayController.h"
#include "game/state/GeoInformationController.h"
#include "game/state/InAppTimeController.h"
#include "game/state/LocaleController.h"
#include "game/state/MetaController.h"
#include "game/state/NotificationController.h"
#include "game/state/PurchasesController.h"
#include "game/state/RateAppController.h"
#include "game/state/RewardCollector.h"
#include "game/state/RobotsController.h"
#include "game/state/SettingsController.h"
#include "game/state/ShopController.h"
#include "game/state/SoundController.h"
#include "game/state/SparrowController.h"
#include "game/state/TimeController.h"
#include "game/state/VersionUpdateController.h"
#include "game/state/migrations/MigrationController.h"
#include "game/state/migrations/StateMigrator.h"
#include "game/values/VersionUtility.h"

namespace Verdalis {
namespace {

GameState* instance = nullptr;  // nobody destroys it after the program's own end

class EngineUserIdSource final : public IUserIdSource {
  std::string UserId() const override { return engine::Device::Current().Id(); }
};

template <class Act>
bool Reported(Act act, std::string_view message) {
  try {
    act();
    return true;
  } catch (...) {
    VQ::Log::TraceException(GameStateLoadException(std::string(message), engine::Capture()), true);
    return false;
  }
}

std::string LoadFailure(std::string_view fileName) { return engine::Format("Failed to load state: '{0}'.", fileName); }

}  // namespace

// One set of controllers, and what only they need.
struct GameState::Parts {
  std::unique_ptr<AbConfigLoaderContext> AbContext;
  std::vector<std::pair<std::string, std::unique_ptr<BaseStateController>>> Controllers;
};

void GameState::TryCreate(const GameStateServices& services) {
  if (instance) return;
  instance = new GameState(services);
  instance->Reload();
}

GameState& GameState::Instance() {
  if (!instance) throw engine::Exception("The game state is asked for before a scene has created it");
  return *instance;
}

void GameState::DropInstance() { delete std::exchange(instance, nullptr); }

GameState::GameState(const GameStateServices& services)
    : _services(services), _userIdSource(std::make_unique<EngineUserIdSource>()), _parts(std::make_shared<Parts>()) {
  VQ::EngineContext& context = _services.EngineContext;
  context.AddUpdateCallback({this, &GameState::Update});
  context.OnPause.Subscribe(this, {this, &GameState::OnAppPause});
  context.OnFocus.Subscribe(this, {this, &GameState::OnAppFocus});
  context.OnQuit.Subscribe(this, {this, &GameState::OnAppQuit});
  engine::Scenes::WasLoaded().Add({this, &GameState::OnSceneLoaded});
  engine::Frames::Each().End.Add({this, &GameState::SaveFrame});
  // After all components: what anybody notes or pays when the player leaves is saved.
  engine::Frames::PauseChanged().Add({this, &GameState::SaveAtPause});
  engine::Frames::Quitting().Add({this, &GameState::SaveAtQuit});
}

GameState::~GameState() { GameStateSerializer::Finish(); }

engine::DateTime GameState::Now() const { return _time ? _time->Now() : engine::Clock::UtcNow(); }

// --- The controllers

void GameState::AddController(std::string key, std::unique_ptr<BaseStateController> controller) {
  _parts->Controllers.emplace_back(std::move(key), std::move(controller));
}

template <class T, class... A>
T& GameState::Add(std::string key, A&&... arguments) {
  auto controller = std::make_unique<T>(*this, std::forward<A>(arguments)...);
  T& added = *controller;
  AddController(std::move(key), std::move(controller));
  return added;
}

void GameState::AddForeign(const std::string& key) {
  auto maker = _services.Controllers.find(key);
  AddController(
      key, maker == _services.Controllers.end() ? std::make_unique<BaseStateController>(*this) : maker->second(*this));
}

BaseStateController* GameState::Find(const std::type_info& type) const {
  for (const auto& [key, controller] : _parts->Controllers)
    if (const BaseStateController& each = *controller; typeid(each) == type) return controller.get();
  return nullptr;
}

BaseStateController* GameState::FindCurrent(const std::type_info& type) {
  return instance ? instance->Find(type) : nullptr;
}

BaseStateController& GameState::Get(const std::type_info& type) const {
  if (BaseStateController* found = Find(type)) return *found;
  throw engine::Exception("The game state has no " + engine::TypeName(type));
}

// The order is that of the save, and of every step that all of them take.
void GameState::Setup() {
  _isFromFuture = false;
  _retired.push_back(std::exchange(_parts, std::make_shared<Parts>()));
  _time = nullptr;
  VQ::IConfigsLoader& configs = _services.ConfigsLoader;
  VQ::EngineContext& context = _services.EngineContext;

  Add<GeoInformationController>("geo_information");
  auto& time = Add<TimeController>("time_controller");
  _time = &time;
  auto& abTests = Add<AbTestController>("ab_tests_state", configs, *_userIdSource);
  _parts->AbContext = std::make_unique<AbConfigLoaderContext>(abTests, configs);
  AbConfigLoaderContext& abContext = *_parts->AbContext;
  auto& farm = Add<FarmController>("farm", abContext);
  Add<VersionUpdateController>("version_info", farm);
  Add<BundleController>("bundle", configs);
  AddForeign("scene");
  auto& defs = Add<DefsController>("defs", abContext, abTests);
  auto& locale = Add<LocaleController>("locale", configs);
  Add<BalanceController>("balance");
  auto& gameplay = Add<GameplayController>("gameplay", farm, defs);
  AddForeign("sprites");
  auto& robots = Add<RobotsController>("robots", abContext, _services.MakeRobotGenerator);
  auto& boosters = Add<BoostersController>("boosters", defs, gameplay);
  AddForeign("advertisement");
  Add<SoundController>("sound", configs, gameplay);
  Add<InAppTimeController>("inAppTime", gameplay);
  auto& purchases = Add<PurchasesController>("Iap", defs);
  auto& settings = Add<SettingsController>("settings", locale);
  AddForeign("ad_integration");
  Add<RateAppController>("rate_settings", defs, time);
  Add<NotificationController>("notifications", context, locale, defs, gameplay, farm, settings);
  Add<MetaController>("meta", gameplay, farm, boosters, abContext);
  Add<ShopController>("shop", defs, farm, robots, purchases, std::make_unique<RewardCollector>(*this));
  AddForeign("tutorials");
  AddForeign("analytics");
  Add<SparrowController>("sparrow", configs);
  AddForeign("helpshift");
  Add<MigrationController>("compensation");
  Add<DeepLinkController>("deep_link");
}

template <class Act>
void GameState::ForAll(Act act) const {
  std::shared_ptr<Parts> parts = _parts;  // a reload may replace them meanwhile
  for (const auto& [key, controller] : parts->Controllers) act(key, *controller);
}

template <class Act>
void GameState::ForAllGuarded(Act act) const {
  ForAll([&](const std::string&, BaseStateController& controller) {
    try {
      act(controller);
    } catch (...) {
      VQ::Log::TraceException(engine::Capture(), true);
    }
  });
}

void GameState::OnSceneLoaded(engine::Scene&, engine::SceneMode mode) {
  if (mode == engine::SceneMode::Replace) _retired.clear();
}

// --- Loading

void GameState::Preload() {
  _isLoaded = _mustSave = false;
  ForAllGuarded([](BaseStateController& each) { each.Reset(); });
  Setup();
  ForAllGuarded([](BaseStateController& each) { each.Init(); });
  ForAllGuarded([](BaseStateController& each) { each.PostInit(); });
}

bool GameState::Reload() {
  Preload();
  bool isLoaded = LoadPair({});
  std::string_view suffix = isLoaded ? GameStateSerializer::LatestSuffix : GameStateSerializer::CorruptedSuffix;
  GameStateSerializer::Copy(true, suffix);
  GameStateSerializer::Copy(false, suffix);
  bool hasGame = isLoaded;
  for (std::string_view before : {VQ::FileUtils::BackupExt, GameStateSerializer::LatestSuffix}) {
    if (hasGame) break;
    Preload();
    hasGame = LoadPair(before);
  }
  if (!hasGame) {
    Preload();
    PostLoad();
  }
  _isLoaded = true;
  ForAll([](const std::string&, BaseStateController& each) { each.PostProcess(); });
  return isLoaded;
}

bool GameState::LoadPair(std::string_view suffix) {
  LoadFile(true, suffix);  // it holds nothing that the game could miss
  return LoadFile(false, suffix) && PostLoad();
}

bool GameState::PostLoad() {
  auto broadcast = [this](void (BaseStateController::*step)(), bool localSave) {
    return Reported([&] { ForAll([&](const std::string&, BaseStateController& each) { (each.*step)(); }); },
                    LoadFailure(GameStateSerializer::GetStateName(localSave)));
  };
  bool isLocalDone = broadcast(&BaseStateController::PostLocalLoad, true);
  return broadcast(&BaseStateController::PostLoad, false) && isLocalDone;
}

bool GameState::LoadFile(bool localSave, std::string_view suffix) {
  std::shared_ptr<VQ::XmlDocument> document = GameStateSerializer::Load(localSave, suffix);
  if (!document || !StateMigrator::TryMigrate(*document, localSave, GameStateSerializer::EnableEncryptState).Success())
    return false;
  VQ::XmlNode root = document->FirstChild("root");
  if (VersionUtility::IsVersionFromFuture(VQ::GetAttrValue(root, "client", 0))) {
    _isFromFuture |= !localSave;  // the local file holds nothing of the game
    return true;
  }
  auto load = localSave ? &BaseStateController::LocalLoad : &BaseStateController::Load;
  return Reported(
      [&] {
        ForAll([&](const std::string& key, BaseStateController& each) {
          if (VQ::XmlNode part = root.FirstChild(key)) (each.*load)(part);
        });
      },
      LoadFailure(GameStateSerializer::GetStateName(localSave, suffix)));
}

// --- Saving

void GameState::Save() {
  _mustSave = _isLoaded;
  engine::Changes::Note();
}

bool GameState::SaveNow() {
  _mustSave = false;
  bool isGlobalSaved = SaveGlobalOnly();
  bool isLocalSaved = SaveLocalOnly();
  return GameStateSerializer::Finish() && isGlobalSaved && isLocalSaved;
}

void GameState::SaveFrame() {
  if (IsUnsaveMode() || !std::exchange(_mustSave, false)) return;
  SaveGlobalOnly();
  SaveLocalOnly();
}

void GameState::SaveAtPause(bool isPaused) {
  if (isPaused) SaveNow();
}

VQ::XmlDocument GameState::Generate(bool localSave) const {
  VQ::XmlDocument document;
  VQ::XmlElement root = document.AddChild("root");
  VQ::AddAttrValue(root, "client", VQ::ProjectContextResolver::Version().ClientUniqueVer());
  VQ::AddAttrValue(root, "version", StateMigrator::CurrentVersion);
  VQ::AddAttrValue(root, "changed_externally", false);
  auto save = localSave ? &BaseStateController::LocalSave : &BaseStateController::Save;
  ForAll([&](const std::string& key, BaseStateController& each) { (each.*save)(root.AddChild(key)); });
  return document;
}

bool GameState::SaveFile(bool localSave) {
  if (!_isLoaded || _isFromFuture || IsUnsaveMode()) return false;
  return GameStateSerializer::Save([&] { return Generate(localSave); }, localSave);
}

std::string GameState::GetStateString() const {
  try {
    return Generate(false).OuterXml();
  } catch (...) {
    VQ::Log::TraceException(GameStateSaveException(GameStateSerializer::GetStateName(false), engine::Capture()), true);
    return {};
  }
}

bool GameState::ReplaceSave(const std::string& newState) {
  SaveNow();  // a newer client's save stays as it is
  std::string oldState = GameStateSerializer::ReadSave();
  if (!GameStateSerializer::Replace(newState)) return false;
  GameStateSerializer::Delete(true);
  if (Reload()) return true;
  if (GameStateSerializer::Replace(oldState)) Reload();
  return false;
}

void GameState::ResetProfile() {
  _mustSave = false;  // or the end of the frame would bring the old game back
  GameStateSerializer::Delete(true);
  GameStateSerializer::Delete(false);
}

void GameState::StashSave(std::string_view stashName) {
  SaveNow();
  GameStateSerializer::StashSave(stashName);
}

void GameState::UnstashSave(std::string_view stashName) {
  _mustSave = false;
  GameStateSerializer::UnstashSave(stashName);
}

bool GameState::IsFirstSession() const {
  return !GameStateSerializer::HaveSave(GameStateSerializer::GetStateName(false));
}

bool GameState::IsFirstAction() { return IsFirstSession() && std::exchange(_isFirstAction, false); }

// --- Broadcasts

void GameState::TryRefreshConfigs() {
  ForAll([](const std::string&, BaseStateController& each) { each.TryRefreshConfig(); });
}

void GameState::Update() {
  ForAll([](const std::string&, BaseStateController& each) { each.Update(); });
}

void GameState::OnAppFocus(const bool& inFocus) {
  ForAll([&](const std::string&, BaseStateController& each) { each.OnAppFocus(inFocus); });
  VQ::EventManager::Fire(Events::AppFocusChanged{inFocus});
}

void GameState::OnAppPause(const bool& isPaused) {
  ForAll([&](const std::string&, BaseStateController& each) { each.OnAppPause(isPaused); });
}

void GameState::OnAppQuit() {
  ForAll([](const std::string&, BaseStateController& each) { each.OnAppQuit(); });
}

}  // namespace Verdalis
