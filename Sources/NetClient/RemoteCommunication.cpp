/*
 * Pairs requests to the server with their answers by a running number. InvokeEvent only queues a
 * request; the next HandleOnUpdate sends it, and it stays in _messageCache until HandleReply finds
 * its number, the wait runs out or GiveUp ends it. Its callback then hears the reply, or null when
 * none came.
 */
#include "Sources/NetClient/RemoteCommunication.h"

#include "Sources/NetClient/WebSocketClient/WebSocketClient.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/json/General.h"

namespace VQ::Remote {

constexpr double longestWait = 30;  // for an answer, in seconds that the game runs

RemoteCommunication::RemoteCommunication(engine::Ref<Client::ILogger> logger,
                                         const engine::Ref<Client::IUpdateSender>& updateSender,
                                         engine::Ref<WebSocketClient> metaClient)
    : _logger(std::move(logger)), _metaClient(std::move(metaClient)) {
  updates_.To<&RemoteCommunication::HandleOnUpdate>(updateSender->OnUpdate(), this);
}

void RemoteCommunication::Dispose() {
  updates_.Clear();
  GiveUp();
}

void RemoteCommunication::InvokeEvent(RemoteEventName event, const engine::Ref<IRemoteData>& data,
                                      const ReplyCallback& callback) {
  data->ID = ++_idCounter;
  data->DataType = engine::TypeOf(*data).name;
  _messageCache.push_back({event, data, data->ID, callback, runs_});
}

void RemoteCommunication::HandleOnUpdate(float) {
  for (RemoteDataPackage& package : _messageCache) {
    // Taking the data out marks the request as sent, so later frames pass it over.
    if (auto data = std::exchange(package.Data, nullptr)) {
      _metaClient->SendEvent(engine::NameOf(package.EventName), engine::json::Write(engine::PlaceOf(*data)));
    }
  }
  runs_ += engine::Time::UnscaledStep();
  // New requests go to the back with the current time, so the front one is the oldest and the loop
  // can stop at the first that is still in time.
  while (!_messageCache.empty() && _messageCache.front().QueuedTime < runs_ - longestWait) {
    const RemoteDataPackage late = std::move(_messageCache.front());
    _messageCache.erase(_messageCache.begin());
    Answer(late, nullptr);
  }
}

void RemoteCommunication::HandleReply(const engine::Ref<RemoteModel>& reply) {
  auto asked = std::ranges::find(_messageCache, reply->ID, &RemoteDataPackage::ID);
  if (asked == _messageCache.end()) {
    _logger->Warning(engine::Format("ServerEvent callback {0} not found ", reply->ID));
    return;
  }
  // Out of the list before the callback runs, since that may call InvokeEvent and move the
  // elements.
  const RemoteDataPackage package = std::move(*asked);
  _messageCache.erase(asked);
  Answer(package, reply);
}

void RemoteCommunication::GiveUp() {
  // The list is emptied first: what a callback asks anew waits for the next frame and isn't
  // answered with null here.
  for (const RemoteDataPackage& package : std::exchange(_messageCache, {})) Answer(package, nullptr);
}

void RemoteCommunication::Answer(const RemoteDataPackage& package,
                                 const engine::Ref<RemoteModel>& reply) const {
  try {
    package.Callback(reply);
  } catch (...) {
    _logger->Exception(std::current_exception(), "RemoteCommunication.Answer");
  }
}

}  // namespace VQ::Remote
