#include "framework/backend/ChatService.h"

#include "engine/device/Device.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"

namespace VQ::Backend {
namespace {

constexpr const char *Chat = "BrainCloudChat", *Rtt = "BrainCloudRTT";
constexpr int MissedMessageCount = 100;

}  // namespace

void ChatService::Reset() { _api.Backend().LiveMessages.Remove({this, &ChatService::OnLiveMessage}); }

engine::Promise<std::vector<ChatChannel>> ChatService::GetSubscribedChannels(const std::string& type) const {
  return _api.Read<ChatChannels>(Chat, "GetSubscribedChannels", {{"channelType", type}})
      .Then([](const ChatChannels& answer) { return answer.channels; });
}

engine::Promise<std::vector<ChannelMessage>> ChatService::ConnectToChannel(const std::string& id,
                                                                           int recentMessageCount) {
  const auto state = std::make_shared<ChannelState>(ChannelState{id});
  return Connect(state, recentMessageCount).Then([state](const std::vector<ChannelMessage>& messages) {
    for (const ChannelMessage& each : messages) state->RecordedMessages.insert(each.msgId);
    return messages;
  });
}

engine::Promise<std::vector<ChannelMessage>> ChatService::Connect(std::shared_ptr<ChannelState> state,
                                                                  int recentMessageCount) {
  _state = std::move(state);
  engine::Handle<ChatService> self = this;
  return EnsureRtt()
      .Then([self, id = _state->ChannelId, recentMessageCount] {
        return self->_api.Read<ChannelMessages>(Chat, "ChannelConnect",
                                                {{"channelId", id}, {"maxReturn", recentMessageCount}});
      })
      .Then([](const ChannelMessages& answer) { return answer.messages; });
}

engine::Promise<> ChatService::EnsureRtt() {
  if (_api.Backend().IsRttEnabled()) return engine::Promise<>::Resolved();
  engine::Promise<> enabled;
  _api.Backend().Call(Rtt, "EnableRTT", {{"connectionType", "WebSocket"}},
                      engine::WhileLives(*this,
                                         [this, enabled](const std::string&) {
                                           if (_state) _state->IsConnectionInProgress = false;
                                           if (!enabled.IsPending()) return;
                                           Reset();
                                           _api.Backend().LiveMessages.Add({this, &ChatService::OnLiveMessage});
                                           enabled.Resolve();
                                         }),
                      engine::WhileLives(*this, [this, enabled](int status, int code, const std::string& error) {
                        if (enabled.Reject(ExceptionFactory::Create(Rtt, "EnableRTT", status, code, error)) || !_state)
                          return;
                        _state->IsConnectionInProgress = false;  // it was enabled and is lost
                        _state->ShouldReconnect = true;
                      }));
  return enabled;
}

engine::Promise<> ChatService::DisconnectFromChannel(const std::string& id) {
  _state.reset();
  return _api.Do(Chat, "ChannelDisconnect", {{"channelId", id}});
}

engine::Promise<> ChatService::SendMessage(const std::string& channelId, const std::string& messageText,
                                           const std::string& type, const std::vector<std::string>& parameters) const {
  return _api.Do(Chat, "PostChatMessage",
                 {{"channelId", channelId},
                  {"content", JsonTextSerializer().ToJson(MessageContent{type, parameters, messageText})},
                  {"recordInHistory", true}});
}

void ChatService::OnLiveMessage(const std::string& json) {
  RttMessage<ChannelMessage> message;
  if (!JsonSerializerExtensions::TryParse(JsonTextSerializer(), json, message))
    Log::TraceErrorFormat(LogTag::BrainCloud, "{0}.{1}: failed to parse RTT message", "ChatService", "OnChatMessage");
  else if (message.service != "chat" || message.operation != "INCOMING")
    Log::TraceErrorFormat(LogTag::BrainCloud, "{0}.{1}: unexpected RTT message", "ChatService", "OnChatMessage");
  else
    Show(message.data);
}

void ChatService::Show(const ChannelMessage& message) {
  if (_state) _state->RecordedMessages.insert(message.msgId);
  EventManager::Fire(NewChatMessage{message});
}

void ChatService::Update() {
  if (!_state || !_state->ShouldReconnect || _state->IsConnectionInProgress || !engine::Device::Current().IsOnline() ||
      !_connectionTimer.UnscaledDeltaTick())
    return;
  const auto state = std::make_shared<ChannelState>(ChannelState{_state->ChannelId, _state->RecordedMessages});
  Connect(state, MissedMessageCount)
      .WhenSettled(engine::WhileLives(*this, [=, this](const engine::Promise<std::vector<ChannelMessage>>& settled) {
        if (settled.State() == engine::PromiseState::Rejected) {
          Log::TraceException(settled.Error(), true);
          return;
        }
        for (const ChannelMessage& each : settled.Result())
          if (_state == state && !state->RecordedMessages.contains(each.msgId)) Show(each);
      }));
}

}  // namespace VQ::Backend
