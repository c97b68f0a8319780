// The player's game, kept by the backend.
#pragma once

#include "engine/base/Clock.h"
#include "framework/backend/ICloudConnector.h"
#include "framework/core/VersionInfo.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlNode.h"

namespace VQ::Backend {

struct StateDefaults {
  static constexpr const char* EntityType = "State";
  static constexpr engine::TimeSpan MinInterval{5 * engine::TimeSpan::PerMinute};
};

template <class T>
struct StateStorage {
  std::string clientVersion;
  int stateVersion = 0;
  T body{};
  void Describe(engine::Fields& f) { FIELDS(f, clientVersion, stateVersion, body) }
};
template <class T>
std::string Print(const StateStorage<T>& stored) {
  return engine::Format("clientVersion: {0}, stateVersion: {1}, body: {2}", stored.clientVersion, stored.stateVersion,
                        PrintData(stored.body));
}

template <class T>
struct DownloadStateResult {
  std::optional<StateStorage<T>> RemoteState;  // none when nothing is stored
  int EntityVersion = 0;
};

ENUM(StateUploadStatus, Unspecified, Updated, FutureClientVersion, FutureStateVersion, ConflictResolvedByLocal,
     ConflictResolvedByRemote)

template <class T>
struct StateUploadResult {
  StateUploadStatus Status = StateUploadStatus::Unspecified;
  int NewVersion = 0;  // to be given to the next upload
  T RemoteState{};     // when it won

  bool IsValid() const { return Status != StateUploadStatus::Unspecified; }
  bool ShouldReplace() const { return Status == StateUploadStatus::ConflictResolvedByRemote; }
  bool IsFromFuture() const {
    return Status == StateUploadStatus::FutureClientVersion || Status == StateUploadStatus::FutureStateVersion;
  }
  bool CanUpdateLocalVersion() const {
    return Status == StateUploadStatus::Updated || Status == StateUploadStatus::ConflictResolvedByLocal;
  }
};

template <class T>
std::string Print(const StateUploadResult<T>& result) {
  return engine::Format("Status: {0}, NewVersion: {1}, RemoteState: {2}", result.Status, result.NewVersion,
                        PrintData(result.RemoteState));
}

ENUM(StateCompareResult, Unspecified, Local, Remote)

template <class TState>
class IStateComparator {
 public:
  virtual ~IStateComparator() = default;
  virtual StateCompareResult Compare(const TState& remoteState) = 0;  // which of the two should win
};

// Reads stored bodies of older forms.
template <class T>
class RawStateHandler {
 public:
  using Answer = DataResponse<GetSingletonData<StateStorage<T>>>;

  virtual ~RawStateHandler() = default;
  Answer Read(const std::string& json) const;

 protected:
  // `storage` is read but for its body, which `body` holds as it was stored.
  virtual void CreateStateFromContainerWithMigration(StateStorage<T>& storage, const Json& body) const = 0;
  virtual T CreateEmptyContainer() const { return {}; }

  JsonTextSerializer Serializer;
};

Json ParseStoredState(const std::string& json);  // throws for what is no stored state
// Without the last part of both.
bool IsNewerClient(const std::string& remote, const Context::VersionInfo& local);

// Uploads the player's game when its owner asks. A game that a newer client has written is never overwritten; of two
// devices' games the comparator chooses.
template <class TState, class TContainer>
class CloudPlayerStateController : public engine::Living {
 public:
  using Result = StateUploadResult<TContainer>;
  using Storage = StateStorage<TContainer>;
  using Download = DownloadStateResult<TContainer>;

  CloudPlayerStateController(ICloudConnector& connector, IBackend& backend, IStateComparator<TState>& comparator,
                             std::string entityType = StateDefaults::EntityType,
                             engine::TimeSpan minInterval = StateDefaults::MinInterval,
                             std::shared_ptr<const RawStateHandler<TContainer>> rawStateHandler = nullptr)
      : Connector(connector),
        _api(backend),
        _comparator(comparator),
        _entityType(std::move(entityType)),
        _minInterval(minInterval),
        _rawStateHandler(std::move(rawStateHandler)) {
    ResetState();
    connector.OnLogout.Subscribe(this, {this, &CloudPlayerStateController::ResetState});
  }

  ICloudConnector& Connector;
  std::optional<engine::TimeSpan> TimeToLive;  // of the stored game

  // An unimportant one is left out until some minutes after the last. `forceReplace` overwrites whatever is stored.
  engine::Promise<Result> UploadState(const Context::VersionInfo& clientVersion, int stateVersion,
                                      int currentEntityVersion, const TState& state, bool important,
                                      bool forceReplace) {
    if (!Connector.IsConnected()) return engine::Promise<Result>::Rejected(std::make_shared<NotConnectedException>());
    if (!important && !IsAllowedByTime()) return engine::Promise<Result>::Resolved();
    const Upload upload{clientVersion, stateVersion, forceReplace,
                        JsonTextSerializer().ToJson(
                            Storage{clientVersion.ClientVerString(), stateVersion, CreateContainer(state)}, true)};
    engine::Handle<CloudPlayerStateController> self = this;
    return TryDownloadState(currentEntityVersion)
        .Then([self, upload, currentEntityVersion](const Download& download) {
          return self->UpdateState(upload, download, currentEntityVersion);
        })
        .Then([self](const Result& result) {
          self->_lastFinishedUpdateTime = engine::Clock::SinceStart();
          return result;
        });
  }

  bool IsAllowedByTime() const {
    return engine::Clock::SinceStart() - _lastFinishedUpdateTime >= _minInterval.Seconds();
  }

 protected:
  virtual TContainer CreateContainer(const TState& state) const = 0;
  virtual TState CreateState(const TContainer& container) const = 0;

 private:
  struct Upload {
    Context::VersionInfo ClientVersion;
    int StateVersion = 0;
    bool ForceReplace = false;
    std::string Data;
  };
  static constexpr const char* Service = "BrainCloudCustomEntity";

  void ResetState() {
    _downloadResult.reset();
    _lastFinishedUpdateTime = -_minInterval.Seconds();
  }

  // Read once for each login, and again after a conflict.
  engine::Promise<Download> TryDownloadState(int currentEntityVersion) {
    if (_downloadResult)
      return engine::Promise<Download>::Resolved({_downloadResult->RemoteState, currentEntityVersion});
    engine::Handle<CloudPlayerStateController> self = this;
    return DownloadState().Then([self](const Download& download) {
      self->_downloadResult = download;
      return download;
    });
  }

  engine::Promise<Download> DownloadState() {
    using Answer = DataResponse<GetSingletonData<Storage>>;
    _downloadResult.reset();
    const Json arguments = {{"entityType", _entityType}};
    engine::Promise<Answer> answer =
        _rawStateHandler
            ? _api.Call<Answer>(Service, "ReadSingleton", arguments, true,
                                [handler = _rawStateHandler](const std::string& json) { return handler->Read(json); })
            : _api.Call<Answer>(Service, "ReadSingleton", arguments);
    engine::Promise<Download> download;
    answer.WhenSettled([download](const engine::Promise<Answer>& settled) {
      if (settled.State() == engine::PromiseState::Resolved) {
        const auto& entity = settled.Result().data;
        download.Resolve(entity ? Download{entity->data, entity->version} : Download());
        return;
      }
      const auto* failure = dynamic_cast<const BrainCloudException*>(settled.Error().get());
      if (failure && failure->Code == ReasonCodes::SingletonNotFound)
        download.Resolve();
      else
        download.Reject(settled.Error());
    });
    return download;
  }

  static StateUploadStatus FutureOf(const Upload& upload, const Storage& remote) {
    if (upload.ForceReplace) return StateUploadStatus::Unspecified;
    if (remote.stateVersion > upload.StateVersion) return StateUploadStatus::FutureStateVersion;
    return IsNewerClient(remote.clientVersion, upload.ClientVersion) ? StateUploadStatus::FutureClientVersion
                                                                     : StateUploadStatus::Unspecified;
  }

  engine::Promise<Result> UpdateState(const Upload& upload, const Download& download, int currentEntityVersion) {
    int version = download.EntityVersion;
    if (download.RemoteState) {
      if (auto future = FutureOf(upload, *download.RemoteState); future != StateUploadStatus::Unspecified)
        return engine::Promise<Result>::Resolved({future});
      version = std::max(currentEntityVersion, 0);
    }
    engine::Promise<Result> result;
    engine::Handle<CloudPlayerStateController> self = this;
    UpdateSingleton(upload, version, StateUploadStatus::Updated)
        .WhenSettled([self, result, upload](const engine::Promise<Result>& settled) {
          if (settled.State() == engine::PromiseState::Rejected && self &&
              dynamic_cast<const EntityVersionMismatchException*>(settled.Error().get()))
            result.Follow(self->ResolveConflict(upload));
          else
            result.Follow(settled);
        });
    return result;
  }

  engine::Promise<Result> UpdateSingleton(const Upload& upload, int version, StateUploadStatus status) {
    Json arguments = {{"entityType", _entityType},
                      {"version", version},
                      {"dataJson", upload.Data},
                      {"acl", CustomAcl::Default},
                      {"timeToLive", nullptr}};
    if (TimeToLive) arguments["timeToLive"] = std::to_string(TimeToLive->Ticks / engine::TimeSpan::PerMillisecond);
    return _api.Call<DataResponse<UpdateSingletonData>>(Service, "UpdateSingleton", arguments)
        .Then([status](const DataResponse<UpdateSingletonData>& answer) {
          return Result{status, answer.data ? answer.data->version : 0};
        });
  }

  // Another device has saved meanwhile.
  engine::Promise<Result> ResolveConflict(const Upload& upload) {
    engine::Handle<CloudPlayerStateController> self = this;
    return DownloadState().Then([self, upload](const Download& download) {
      if (!download.RemoteState)
        throw engine::Exception(
            "OnStatedFailedToUpdate: trying to retrieve state for conflict resolving, but none found");
      if (auto future = FutureOf(upload, *download.RemoteState); future != StateUploadStatus::Unspecified)
        return engine::Promise<Result>::Resolved({future});
      const TContainer& remote = download.RemoteState->body;
      if (!upload.ForceReplace && self->CompareState(remote) == StateCompareResult::Remote)
        return engine::Promise<Result>::Resolved(
            {StateUploadStatus::ConflictResolvedByRemote, download.EntityVersion, remote});
      return self->UpdateSingleton(upload, download.EntityVersion, StateUploadStatus::ConflictResolvedByLocal);
    });
  }

  StateCompareResult CompareState(const TContainer& remote) {
    try {
      return _comparator.Compare(CreateState(remote));
    } catch (...) {
      Log::TraceException(engine::Capture(), true);
      return StateCompareResult::Unspecified;
    }
  }

  ApiCallRunner _api;
  IStateComparator<TState>& _comparator;
  std::string _entityType;
  engine::TimeSpan _minInterval;
  std::shared_ptr<const RawStateHandler<TContainer>> _rawStateHandler;
  std::optional<Download> _downloadResult;
  double _lastFinishedUpdateTime = 0;
};

class XmlCloudPlayerStateController final
    : public CloudPlayerStateController<std::shared_ptr<XmlDocument>, std::string> {
 public:
  using CloudPlayerStateController::CloudPlayerStateController;

 protected:
  std::string CreateContainer(const std::shared_ptr<XmlDocument>& state) const override { return state->OuterXml(); }
  std::shared_ptr<XmlDocument> CreateState(const std::string& container) const override;
};

template <class T>
class JsonCloudPlayerStateController final : public CloudPlayerStateController<T, T> {
 public:
  using CloudPlayerStateController<T, T>::CloudPlayerStateController;

 protected:
  T CreateContainer(const T& state) const override { return state; }
  T CreateState(const T& container) const override { return container; }
};

template <class T>
typename RawStateHandler<T>::Answer RawStateHandler<T>::Read(const std::string& json) const {
  const Json root = ParseStoredState(json);
  Answer answer{GetSingletonData<StateStorage<T>>{}, root.value("status", -1)};
  auto& entity = *answer.data;
  StateStorage<T>& storage = entity.data.emplace();
  storage.body = CreateEmptyContainer();
  Json body = Json::object();
  if (const Json* data = JsonExtensions::GetDict(root, "data")) {
    entity.entityId = JsonExtensions::GetStr(*data, "entityId").value_or("");
    entity.version = data->value("version", -1);
    if (const Json* stored = JsonExtensions::GetDict(*data, "data")) {
      storage.clientVersion = JsonExtensions::GetStr(*stored, "clientVersion").value_or("");
      storage.stateVersion = JsonExtensions::GetInt(*stored, "stateVersion");
      if (const Json* found = JsonExtensions::GetDict(*stored, "body")) body = *found;
    }
  }
  CreateStateFromContainerWithMigration(storage, body);
  return answer;
}

}  // namespace VQ::Backend
