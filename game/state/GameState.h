#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/objects/Scenes.h"
#include "framework/xml/XmlNode.h"
#include "game/state/IGameState.h"

namespace VQ {
class EngineContext;
}

namespace Verdalis {

class AbConfigLoaderContext;
class BaseStateController;
class GameState;
class IRobotStateGenerator;
class RobotsController;
class TimeController;

// What the game state needs of the program around it.
struct GameStateServices {
  VQ::IConfigsLoader& ConfigsLoader;
  VQ::EngineContext& EngineContext;
  std::function<std::unique_ptr<IRobotStateGenerator>(const RobotsController&)> MakeRobotGenerator;
  // Controllers whose rooms lie above this one, by their names in the save: "scene", "sprites", "advertisement",
  // "ad_integration", "tutorials", "analytics", "helpshift". A place without a maker saves nothing.
  std::unordered_map<std::string, std::function<std::unique_ptr<BaseStateController>(GameState&)>> Controllers = {};
};

// The player's whole game: thirty controllers, each with its part of the save, in a fixed order. One for the process.
//
//   GameState::Instance().Get<BalanceController>().HardBalanceController.AddHard(5, "free");
//
// A reload replaces all controllers. The old ones stay in memory until the next scene has been loaded, so that whoever
// still holds one lives to that moment. Who may live longer keeps them.
class GameState final : public IGameState, public engine::Living {
 public:
  // Every scene asks for it when it wakes; only the first one makes it and loads the save. What a controller throws
  // while it is made, or after all have been loaded, comes through.
  static void TryCreate(const GameStateServices& services);
  static GameState& Instance();
  static void DropInstance();  // at the program's end

  explicit GameState(const GameStateServices& services);
  ~GameState() override;

  template <class T>
  T& Get() const {
    return static_cast<T&>(Get(typeid(T)));
  }
  // Null as long as it has not been made.
  template <class T>
  static T* Find() {
    return static_cast<T*>(FindCurrent(typeid(T)));
  }
  void AddController(std::string key, std::unique_ptr<BaseStateController> controller);
  std::shared_ptr<const void> KeepControllers() const { return _parts; }

  // Loads the last save. When it can't be read: the one that was loaded last; when that fails too: a new game.
  // False when it was not the last save. Nothing is saved before one of them has been loaded whole.
  bool Reload();

  // A frame is saved as a whole, so that nobody has to care for the order of his changes and `Save`. The pause and the
  // end of the application save by themselves. `SaveNow` waits for the disk: for what can't be taken back.
  void Save() override;
  bool SaveNow() override;
  // One file, on the disk a moment later. False when the game can't be saved.
  bool SaveGlobalOnly() { return SaveFile(false); }
  bool SaveLocalOnly() { return SaveFile(true); }
  // There is no server that keeps saves: these throw.
  void SaveAndUpload() { RefuseUpload(); }
  void SaveAndEnqueueUpload() { RefuseUpload(); }
  void SaveAndUploadIfAllowedByTime() { RefuseUpload(); }
  std::string GetStateString() const;             // the save as a text; empty when a controller failed
  bool ReplaceSave(const std::string& newState);  // and loads it; false, and the old game, when that can't be done
  void ResetProfile();                            // deletes the saves; the game goes on until it is reloaded
  void StashSave(std::string_view stashName);     // keeps a copy
  void UnstashSave(std::string_view stashName);   // brings it back; a reload loads it

  engine::DateTime Now() const override;
  void TryRefreshConfigs() override;
  void Update();  // once a frame
  void OnAppFocus(const bool& inFocus);
  void OnAppPause(const bool& isPaused);
  void OnAppQuit();

  bool IsFirstSession() const override;
  bool IsFirstAction();                                // once, in the first session
  bool IsStateDirty() const { return true; }           // every save writes everything
  bool IsFromFuture() const { return _isFromFuture; }  // the save is a newer client's: it is left alone

  static inline bool ExternalTimeControl = false;  // the managers of the scenes let no time pass by themselves

 private:
  struct Parts;

  BaseStateController& Get(const std::type_info& type) const;
  BaseStateController* Find(const std::type_info& type) const;
  static BaseStateController* FindCurrent(const std::type_info& type);
  template <class T, class... A>
  T& Add(std::string key, A&&... arguments);
  void AddForeign(const std::string& key);
  void Preload();
  void Setup();
  bool LoadPair(std::string_view suffix);
  bool LoadFile(bool localSave, std::string_view suffix);
  bool PostLoad();
  bool SaveFile(bool localSave);
  void SaveFrame();
  void SaveAtPause(bool isPaused);
  void SaveAtQuit() { SaveNow(); }
  [[noreturn]] static void RefuseUpload() { throw engine::Exception("Saves can't be uploaded"); }
  VQ::XmlDocument Generate(bool localSave) const;
  template <class Act>
  void ForAll(Act act) const;  // the first failure ends it and comes through
  template <class Act>
  void ForAllGuarded(Act act) const;  // a failure is reported and the next one has its turn
  void OnSceneLoaded(engine::Scene& scene, engine::SceneMode mode);

  GameStateServices _services;
  std::unique_ptr<IUserIdSource> _userIdSource;
  std::shared_ptr<Parts> _parts;
  std::vector<std::shared_ptr<Parts>> _retired;
  const TimeController* _time = nullptr;
  bool _isLoaded = false;  // the controllers hold a whole game
  bool _isFromFuture = false;
  bool _isFirstAction = true;
  bool _mustSave = false;  // at the end of the frame
};

// A part of the player's game: Player<BalanceController>().HardBalanceController
template <class T>
T& Player() {
  return GameState::Instance().Get<T>();
}

}  // namespace Verdalis
