/*
 * Logs in over a web socket and sorts what the server sends. Login connects, the connection sends
 * the login model, and each known message goes through the decoder to its handler. The client
 * counts as logged in once the login's reply has set authorization_ and a profile push has set
 * isLoggedIn_. Losing the connection or calling Dispose clears both.
 */
#include "Sources/NetClient/Client.h"

#include "Sources/Common/Network/NetworkExtensions.h"
#include "Sources/NetClient/AsyncDeserialize.h"
#include "Sources/NetClient/RemoteCommunication.h"
#include "Sources/NetClient/ServerError.h"
#include "Sources/NetClient/WebSocketClient/WebSocketClient.h"
#include "engine/core/Strings.h"
#include "engine/json/General.h"

using namespace engine;

namespace VQ::Remote {

using RiruzuraVozav::ReactiveTypes::ReactiveProperty;
using RiruzuraVozav::ReactiveTypes::TypeDispatchEventMode;

static std::string Shown(const Object& model) { return json::Write(PlaceOf(model), {.indented = true}); }
static Ref<PlayerProfileModel> ReadProfile(const std::string& text) {
  auto profile = json::Read<Ref<PlayerProfileModel>>(text);
  // An unset profile is refused here, so the handlers may use theirs without a test.
  if (!profile) throw json::Error("no profile");
  return profile;
}

Client::Client(Ref<ILogger> logger, const Ref<IUpdateSender>& updateSender)
    : _logger(std::move(logger)),
      _asyncDeserialize(New<AsyncDeserialize>(_logger, updateSender)),
      _mainClient(New<WebSocketClient>(_logger, updateSender, "Main")),
      _remoteCommunication(New<RemoteCommunication>(_logger, updateSender, _mainClient)),
      _profile(New<ReactiveProperty<Ref<PlayerProfileModel>>>(TypeDispatchEventMode::ValueChange)) {
  _mainClient->OnResponse.Subscribe<&Client::HandleOnResponse>(this);
  _mainClient->OnPingUpdated.Subscribe<&Client::HandleOnPing>(this);
  updates_.To<&Client::HandleOnUpdate>(updateSender->OnUpdate(), this);
}

void Client::Login(const std::string& address, Ref<LoginModel> loginModel) {
  // Kept before connecting, because HandleOnMainClientConnect logs and sends it.
  _loginModel = std::move(loginModel);
  _mainClient->Connect(address, Bind<&Client::HandleOnMainClientConnect>(this),
                       Bind<&Client::HandleOnMainClientDisconnect>(this));
}

void Client::SendMessageToMeta(RemoteEventName event, const Ref<IRemoteData>& data,
                               const ReplyCallback& callback) {
  _remoteCommunication->InvokeEvent(event, data, callback);
  // After Dispose no answer can come, so the request is given up at once instead of leaving its
  // callback to wait.
  if (isDisposed_) _remoteCommunication->GiveUp();
}

void Client::Dispose() {
  // The flag is set before Forget raises OnDisconnected. A listener that calls Dispose again then
  // changes nothing, and one that sends has its request given up.
  if (std::exchange(isDisposed_, true)) return;
  updates_.Clear();
  _mainClient->Dispose();
  _asyncDeserialize->Dispose();
  Forget();
  _remoteCommunication->Dispose();
}

void Client::Forget() {
  // Both marks are cleared before the event, so that its listeners already find the client
  // disconnected.
  authorization_ = nullptr;
  isLoggedIn_ = false;
  OnDisconnected();
}

// While one batch is being decoded and more is waiting, the socket is told to stop listening,
// which keeps the backlog from growing without end.
void Client::HandleOnUpdate(float) { _mainClient->SetDeaf(_asyncDeserialize->IsBehind()); }

void Client::HandleOnMainClientConnect() {
  // The model holds the authorization token, so its text goes through WithoutSecrets before it is
  // logged.
  _logger->Print("LoginModel:\n" + NetworkExtensions::WithoutSecrets(Shown(*_loginModel)));
  SendMessageToMeta(RemoteEventName::login, _loginModel, Bind<&Client::HandleOnLogin>(this));
}

void Client::HandleOnMainClientDisconnect() {
  _logger->Warning("disconnected");
  // Listeners hear of the lost connection first, then the open requests are given up.
  Forget();
  _remoteCommunication->GiveUp();
}

void Client::HandleOnResponse(const std::string& name, const std::string& data) {
  // The reply to a request, the login's included, comes as "callback". A message named "login" is
  // something else: it brings the player's profile. All three kinds share one decoder, which keeps
  // their order, and other names are ignored.
  if (name == NameOf(RemoteEventName::callback)) {
    _asyncDeserialize->Convert<Ref<RemoteModel>>(
        data, &RemoteModel::Read, Bind<&RemoteCommunication::HandleReply>(_remoteCommunication));
  } else if (name == NameOf(RemoteEventName::login)) {
    _asyncDeserialize->Convert<Ref<PlayerProfileModel>>(data, &ReadProfile,
                                                        Bind<&Client::HandleOnLoginPush>(this));
  } else if (name == NameOf(RemoteEventName::player)) {
    _asyncDeserialize->Convert<Ref<PlayerProfileModel>>(
        data, &ReadProfile, Bind<&Client::HandleOnPlayerProfileModelChanged>(this));
  }
}

void Client::HandleOnLogin(const Ref<RemoteModel>& reply) {
  // Cleared first, so that each failure below leaves the client without an accepted login.
  authorization_ = nullptr;
  if (!reply) {
    // Without a connection the unset reply only follows from its loss, which OnDisconnected has
    // reported. An error is raised only if the server is connected and silent.
    if (_mainClient->IsConnected()) OnError("the server doesn't answer the login");
    return;
  }
  auto login = As<class AuthorizationCallbackModel>(reply);
  if (!login) {
    OnError("unexpected RemoteModel: " + std::string(TypeOf(*reply).name));
  } else if (!ServerError::IsOk(login->Error) || !ServerError::IsOk(login->ErrorMessage)) {
    // Either of the two texts can refuse the login, so both must be fine.
    OnError("Error: " + login->Error + "\nErrorMessage:" + login->ErrorMessage);
  } else if (login->Manifest.IsNull() || IsBlank(login->UserId)) {
    OnError("empty Manifest or UserId");
  } else {
    // From here on IsConnected is true.
    authorization_ = login;
    _logger->PrintFiltered([&] { return "AuthorizationCallbackModel received:\n" + Shown(*login); },
                           ILogger::EEnableMode::AnyDebug);
  }
}

void Client::HandleOnLoginPush(const Ref<PlayerProfileModel>& profile) {
  // The profile is stored before the login counts as done, so whoever sees isLoggedIn_ set finds
  // the profile there.
  HandleOnPlayerProfileModelChanged(profile);
  isLoggedIn_ = true;
  _logger->Message("Login player done. AccountId: " + profile->AccountId +
                   "; Name: " + profile->Profile.Name);
}

void Client::HandleOnPlayerProfileModelChanged(const Ref<PlayerProfileModel>& profile) {
  _profile->SetValue(profile);
  _logger->Message("PlayerProfileModel changed.\n" + Shown(*profile));
}

}  // namespace VQ::Remote
