#pragma once

#include <set>

#include "framework/backend/ApiCallRunner.h"
#include "framework/core/CustomTimer.h"

namespace VQ::Backend {

struct NewChatMessage {
  ChannelMessage Message;
};

// Keeps the player in one channel. Each new message comes as an event; those that were missed while the connection was
// lost come after it, once. Its owner calls `Update` in every frame.
class ChatService : public engine::Living {
 public:
  explicit ChatService(IBackend& backend) : _api(backend) {}

  void Reset();  // no live messages any more
  void Update();

  engine::Promise<std::vector<ChatChannel>> GetSubscribedChannels(const std::string& type) const;
  // Answers with the latest messages.
  engine::Promise<std::vector<ChannelMessage>> ConnectToChannel(const std::string& id, int recentMessageCount);
  engine::Promise<> DisconnectFromChannel(const std::string& id);
  engine::Promise<> SendMessage(const std::string& channelId, const std::string& messageText, const std::string& type,
                                const std::vector<std::string>& parameters) const;

 private:
  struct ChannelState {
    std::string ChannelId;
    std::set<std::string> RecordedMessages = {};  // that were seen
    bool IsConnectionInProgress = true;
    bool ShouldReconnect = false;
  };

  engine::Promise<std::vector<ChannelMessage>> Connect(std::shared_ptr<ChannelState> state, int recentMessageCount);
  engine::Promise<> EnsureRtt();
  void OnLiveMessage(const std::string& json);
  void Show(const ChannelMessage& message);

  ApiCallRunner _api;
  CustomTimer _connectionTimer{5.0F};
  std::shared_ptr<ChannelState> _state;  // null without a channel
};

}  // namespace VQ::Backend
