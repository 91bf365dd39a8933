// Requests to the game server, and the answers to them.
#pragma once

#include <vector>

#include "Sources/NetClient/Client.h"
#include "engine/core/Subscriptions.h"

namespace VQ::Remote {

/// Numbers the requests, sends them at the end of a frame, and knows whose answer came.
class RemoteCommunication final : public engine::Object {
 public:
  RemoteCommunication(engine::Ref<Client::ILogger> logger,
                      const engine::Ref<Client::IUpdateSender>& updateSender,
                      engine::Ref<WebSocketClient> metaClient);
  void Dispose();

  void InvokeEvent(RemoteEventName event, const engine::Ref<IRemoteData>& data,
                   const ReplyCallback& callback);
  void HandleReply(const engine::Ref<RemoteModel>& reply);
  /// No answer comes any more to what was asked so far.
  void GiveUp();

 private:
  struct RemoteDataPackage {
    RemoteEventName EventName;
    engine::Ref<IRemoteData> Data;  // until it is sent
    int64_t ID;
    ReplyCallback Callback;
    double QueuedTime;  // by `runs_`
  };
  void HandleOnUpdate(float);
  void Answer(const RemoteDataPackage& package, const engine::Ref<RemoteModel>& reply) const;

  const engine::Ref<Client::ILogger> _logger;
  const engine::Ref<WebSocketClient> _metaClient;
  engine::Subscriptions updates_;
  int64_t _idCounter = 0;
  double runs_ = 0;  // seconds, without those of pauses: an answer may wait behind one
  std::vector<RemoteDataPackage> _messageCache;  // those without an answer, the oldest first
};

}  // namespace VQ::Remote
