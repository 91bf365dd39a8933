// The game's side of the connection to its server.
#pragma once

#include "Sources/NetClient/RemoteEventName.h"
#include "Sources/NetClient/ReplyModels.h"
#include "Sources/NetClient/RequestModels.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/base/Runtime/ReactiveTypes/ReactiveProperty.h"

namespace VQ::Remote {

class AsyncDeserialize;
class RemoteCommunication;
class WebSocketClient;

/// Given the answer, or an unset one when none will come: the connection was lost, or 30 seconds have passed.
/// Whoever has no other owner binds it with Keep.
using ReplyCallback = engine::Action<const engine::Ref<RemoteModel>&>;

/// Serves one attempt to log in, and what follows: a new one is made for the next. Dispose ends it. In each
/// frame it first hands out what was decoded, then takes what has come, and sends at last.
class Client final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  using IUpdateSender = RiruzuraVozav::Base::IUpdateSender;

  Client(engine::Ref<ILogger> logger, const engine::Ref<IUpdateSender>& updateSender);

  /// The address is "wss://play.example.com".
  void Login(const std::string& address, engine::Ref<LoginModel> loginModel);
  void SendMessageToMeta(RemoteEventName event, const engine::Ref<IRemoteData>& data,
                         const ReplyCallback& callback = {});
  void Dispose();

  engine::Event<> OnDisconnected;
  engine::Event<const std::string&> OnError;
  engine::Event<int64_t> OnPingUpdated;  // milliseconds

  /// Both the accepted login and the player's profile have come, in whatever order.
  bool IsConnectedAndLoggedIn() const { return IsConnected() && isLoggedIn_; }
  bool IsConnected() const { return bool(authorization_); }
  bool IsLoggedIn() const { return isLoggedIn_; }
  bool IsDisposed() const { return isDisposed_; }
  /// The accepted login; unset before.
  const engine::Ref<class AuthorizationCallbackModel>& AuthorizationCallbackModel() const {
    return authorization_;
  }
  RiruzuraVozav::ReactiveTypes::IReactivePropertyReadonly<engine::Ref<PlayerProfileModel>>& Profile() {
    return *_profile;
  }

 private:
  void HandleOnMainClientConnect();
  void HandleOnMainClientDisconnect();
  void HandleOnResponse(const std::string& name, const std::string& data);
  void HandleOnLogin(const engine::Ref<RemoteModel>& reply);
  void HandleOnLoginPush(const engine::Ref<PlayerProfileModel>& profile);
  void HandleOnPlayerProfileModelChanged(const engine::Ref<PlayerProfileModel>& profile);
  void HandleOnPing(int64_t milliseconds) { OnPingUpdated(milliseconds); }
  void HandleOnUpdate(float);
  void Forget();

  const engine::Ref<ILogger> _logger;
  // In the order in which they have their turn in a frame.
  const engine::Ref<AsyncDeserialize> _asyncDeserialize;
  const engine::Ref<WebSocketClient> _mainClient;
  const engine::Ref<RemoteCommunication> _remoteCommunication;
  const engine::Ref<RiruzuraVozav::ReactiveTypes::ReactiveProperty<engine::Ref<PlayerProfileModel>>> _profile;
  engine::Subscriptions updates_;
  engine::Ref<LoginModel> _loginModel;
  engine::Ref<class AuthorizationCallbackModel> authorization_;
  bool isLoggedIn_ = false, isDisposed_ = false;
};

}  // namespace VQ::Remote
