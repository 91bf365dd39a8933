/*
 * Takes the player from a device id to a logged-in connection and restores it when it breaks. Each
 * attempt runs through ConnectAllAsync: authentication, version check, maintenance check, then
 * login with a new client. InitializeAsync starts the first one; later ones start from
 * HandleOnLateUpdate, once the state is Disconnected and the backoff has run out. The handlers of
 * the client's events cancel the shared token to end a running login. currentState_ steers all
 * this, so a path that leaves it at another value than Disconnected also stops the reconnecting.
 */
#include "Sources/game/Server/Login/UserLoginService.h"

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Localization/ELocaleLanguage.h"
#include "Sources/Common/Network/NetworkExtensions.h"
#include "Sources/game/RemoteConfigs/IReducedProjectConfigsService.h"
#include "Sources/game/Server/Login/AuthenticationProcess.h"
#include "Sources/game/Server/Login/ServerCheckRequest.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "engine/json/General.h"
#include "engine/tasks/Wait.h"

using namespace engine;
using namespace VQ::Remote;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using Keys = RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash {

constexpr int UnusedRevision = 0;
constexpr int64_t FakeAppVersionLong = 1'000'000;  // the server lets in whatever the authentication has

UserLoginService::UserLoginService(Ref<ILogger> logger, Ref<HardSoftUpdateService> hardSoftUpdateService,
                                   Ref<IReducedProjectConfigsService> reducedProjectConfigsService,
                                   Ref<IUpdateSender> updateSender,
                                   const Ref<Startup::IScreenResolutionService>&, std::string projectId,
                                   std::string applicationVersion)
    : _logger(std::move(logger)),
      _hardSoftUpdateService(std::move(hardSoftUpdateService)),
      _reducedProjectConfigsService(std::move(reducedProjectConfigsService)),
      _updateSender(std::move(updateSender)),
      projectId_(std::move(projectId)),
      applicationVersion_(std::move(applicationVersion)),
      _serverConfig(ServerConfig::Load()) {}

Task<> UserLoginService::InitializeAsync(std::string userId, Map<std::string, std::string> attribution) {
  // Once an attempt has begun or the service is disposed, further calls do nothing. A refused id
  // leaves the state at None, so a call with another id can still start.
  if (currentState_ != EState::None) co_return;
  _userId = std::move(userId);
  _analyticsAttribution = std::move(attribution);
  _logger->Print("Starting initialize with _userId: ***");
  isValidUserId_ = DeviceIdValidator::Validate(_userId);
  if (!*isValidUserId_) {
    _logger->Error("User has incorrect id: ***, aborted");
    co_return;
  }
  _logger->Print("Initialization completed.");
  updates_.To<&UserLoginService::HandleOnLateUpdate>(_updateSender->OnLateUpdate(), this);
  // Kept in a field, because HandleOnLateUpdate asks it whether the last attempt is over before it
  // starts the next.
  attempt_ = ConnectAllAsync();
  co_await attempt_;
}

void UserLoginService::Dispose() {
  updates_.Clear();
  // In this state neither HandleOnLateUpdate nor HandleClient_OnDisconnected does anything, so
  // nothing connects again.
  currentState_ = EState::Disposed;
  _loginCancellationSource.Cancel();
  DisposeClient();
  for (auto* event : {&*onAuthStarted_, &*onServerCheckStarted_, &*onClientLoginStarted_}) event->Clear();
  for (auto* event : {&*onAuthFinished_, &*onServerCheckFinished_}) event->Clear();
  onServerCheckMaintenance_->Clear();
  onClientLoginFinished_->Clear();
}

Ref<VQ::Remote::PlayerProfileModel> UserLoginService::PlayerProfileModel() const {
  // Null until the login is complete and once the client is gone, so callers must check it.
  return HasCompletedLogin() && _client ? _client->Profile().Value() : nullptr;
}

std::string UserLoginService::AccountId() const {
  const auto profile = PlayerProfileModel();
  return profile ? profile->AccountId : "";
}

void UserLoginService::SendMessageToMeta(RemoteEventName event, const Ref<IRemoteData>& data,
                                         const ReplyCallback& callback) {
  _logger->Assert(HasCompletedLogin(), "UserLoginService.SendMessageToMeta");
  if (!_client) throw StateError("nobody has tried to log in yet");
  _client->SendMessageToMeta(event, data, callback);
}

// ---- One attempt ----

Task<> UserLoginService::ConnectAllAsync() {
  // A lost connection cancels the source, so each attempt needs a fresh token; with the old one it
  // would end at its first check.
  const CancelToken token = _loginCancellationSource.Renew();
  AuthorizationResult answer;
  {
    auto scope = PerformanceLogger::Begin(Keys::Authenticate);
    answer = co_await AuthenticateAsync(token);
  }
  // An attempt cancelled meanwhile ends here, before it can count as a failure or change the
  // state.
  token.ThrowIfCancelled();
  if (!answer) {
    _logger->Error("Failed to authenticate, disconnecting...");
    // Must come before SetDisconnectedAndNotify, which starts the wait with the delay set here.
    // With an initial delay of 2, a multiplier of 2 and a bound of 10, failures in a row wait 4,
    // 8, 10 and 10 seconds.
    _reconnectBackoff.RegisterFailure();
    SetDisconnectedAndNotify();
    co_return;
  }
  clearAll_ = answer->VersionMetadata.ClearAll;
  const EVersionStatus status = answer->VersionMetadata.VersionStatus;
  // When this refuses, the state stays at Authentication and not Disconnected, so no further
  // attempt follows a hard update or a shutdown.
  if (!CheckVersionStatus(status)) {
    _logger->Warning(Format("server-connect cancelled due to VersionStatus: {0}", NameOf(status)));
    co_return;
  }
  {
    auto scope = PerformanceLogger::Begin(Keys::ServerCheck);
    co_await CheckServerAsync(answer->Authorization.ServerId, token);
  }
  {
    auto scope = PerformanceLogger::Begin(Keys::Login);
    try {
      co_await LoginClientAsync(CreateLoginModel(*answer), answer->VersionMetadata.MetaHost, token);
    } catch (const Cancelled&) {  // the server refused, or the connection is gone
    }
  }
  if (HasDisposed()) co_return;
  if (HasCompletedLogin()) {
    _logger->Warning("Completed server-connect pipeline");
  } else {
    _logger->Warning("Failed to login, disconnecting...");
    // The client's handler may have set Disconnected already. Doing it again lengthens the delay
    // and restarts the wait, while _isConnected keeps ServerDisconnected from being sent twice.
    _reconnectBackoff.RegisterFailure();
    SetDisconnectedAndNotify();
  }
}

/// "play.example.com:443" of "wss://play.example.com:443/game".
static std::string AuthorityOf(const std::string& address) {
  const size_t scheme = address.find("://");
  if (scheme == address.npos) return "";
  return address.substr(scheme + 3, address.find_first_of("/?#", scheme + 3) - scheme - 3);
}

static std::string GetPlatform() {
  return Device::Profile().editor ? "editor" : Lower(Device::Profile().platform);
}

Task<UserLoginService::AuthorizationResult> UserLoginService::AuthenticateAsync(CancelToken token) {
  currentState_ = EState::Authentication;
  auto process = New<AuthenticationProcess>(_serverConfig->LoginSettings, _logger);
  OnAuthStarted()();
  AuthorizationResult answer = co_await process->ConnectAsync(
      {projectId_, applicationVersion_, UnusedRevision, GetPlatform(), _userId}, token);
  // Not reached when the wait is cancelled, so a start may have no finish. The two host fields
  // change only after this event; during it they still hold the values of the attempt before.
  OnAuthFinished()(answer.has_value(), process->AttemptsPerformed());
  authHost_ = process->ConnectedHost();
  gameServerHost_ = answer ? AuthorityOf(answer->VersionMetadata.MetaHost) : "";
  if (answer) {
    // The answer holds the authorization token, so it must not be logged without this filter.
    _logger->Print("Login result: " + NetworkExtensions::WithoutSecrets(json::Write(*answer)));
  }
  co_return answer;
}

bool UserLoginService::CheckVersionStatus(EVersionStatus status) {
  switch (status) {
    case EVersionStatus::Ok:
      _hardSoftUpdateService->ServerHasNoUpdateRequest();
      return true;
    case EVersionStatus::SoftUpdate:
      // The soft request is made once in the life of the service. Without the flag each reconnect
      // would ask the player again.
      if (!std::exchange(_hasShownUpdatePopup, true)) {
        _hardSoftUpdateService->RequestUpdateAsync(EHardSoftUpdateType::SoftUpdate).Forget();
      }
      return true;
    case EVersionStatus::HardUpdate:
    case EVersionStatus::Shutdown:
      _hasShownUpdatePopup = true;
      _hardSoftUpdateService->RequestUpdateAsync(EHardSoftUpdateType::HardUpdate).Forget();
      return false;
  }
  // Reached only by a value outside the named ones, which is refused like a hard update.
  return false;
}

Task<> UserLoginService::CheckServerAsync(std::string serverId, CancelToken token) {
  currentState_ = EState::ServerCheck;
  while (true) {
    // Each round takes a new request, so an answer from the round before can't be mistaken for the
    // current one.
    auto check = New<ServerCheckRequest>(_logger, serverId, _serverConfig->serverCheckRequestData);
    OnServerCheckStarted()();
    const bool isAnswered = co_await check->ConnectAsync();
    // ConnectAsync takes no token, so a cancellation during it is noticed only here.
    token.ThrowIfCancelled();
    OnServerCheckFinished()(isAnswered, 1);
    // Also leaves when the check got no answer, so a failing check doesn't block the login.
    if (!check->IsServerInMaintenance()) co_return;
    OnServerCheckMaintenance()(float(check->GetServerMaintenanceRemainingTimeSec()));
    try {
      co_await Cancellable(check->WaitServerMaintenance(), token);
    } catch (const Cancelled&) {
      // Cancellable ends only the waiting here; Dispose ends the delay that is still running
      // inside the request.
      check->Dispose();
      throw;
    }
  }
}

Ref<LoginModel> UserLoginService::CreateLoginModel(const CombinedAuthorizationData& authorization) const {
  const DeviceProfile& device = Device::Profile();
  auto model = New<LoginModel>();
  model->ProjectId = projectId_;
  model->SessionId = The::AnalyticsManager()->SessionId();
  model->Platform = GetPlatform();
  model->Language = NameOf(Localization::LocaleLanguageExtensions::ToLocaleLanguage(device.language));
  model->CountryCode = authorization.VersionMetadata.CountryCode;
  model->ClientVersionLong = FakeAppVersionLong;
  model->ClientVersionString = applicationVersion_;
  model->GpuVendor = device.graphicsVendor;
  model->GpuName = device.graphics;
  model->DeviceModel = device.model;
  // Depends on the build alone, not on anything the player did.
  model->IsCheater = device.editor || device.developmentBuild;
  model->AdditionalData = _analyticsAttribution;
  if (const auto test = _reducedProjectConfigsService->ForceJoinTestInfo()) {
    model->ForcedAbTest = test->AbTest;
    model->ForcedAbGroup = test->AbGroup;
  }
  model->ForcedBanishAbTest = _reducedProjectConfigsService->ForceBanishTest();
  model->AuthorizationToken = authorization.Authorization.Token;
  return model;
}

Task<> UserLoginService::LoginClientAsync(Ref<LoginModel> loginModel, std::string metaHost,
                                          CancelToken token) {
  // Set before the client exists, because HandleClient_OnDisconnected ignores a disconnect in the
  // earlier states and the wait for the login would then not be cancelled.
  currentState_ = EState::Login;
  CreateClient();
  {
    auto scope = PerformanceLogger::Begin(Keys::WaitForInternet, Keys::Login);
    // Has no time limit: a device without a network stays here until the token is cancelled, and
    // no failure is counted meanwhile.
    co_await Until([] { return Device::Profile().network != Reachability::None; }, token);
  }
  OnClientLoginStarted()();
  _client->Login(metaHost, loginModel);
  {
    auto scope = PerformanceLogger::Begin(Keys::WaitForLogin, Keys::Login);
    // The lambda holds its own reference, because DisposeClient may clear _client while this still
    // polls. A refused login ends the wait through the token, which the client's handlers cancel.
    co_await Until([client = _client] { return client->IsConnectedAndLoggedIn(); }, token);
  }
  currentState_ = EState::LoggedIn;
  // After a success the next lost connection waits only the initial delay, however many failures
  // came before.
  _reconnectBackoff.Reset();
  // The exchange pairs the events: ServerConnected is sent only on the change from false to true,
  // and ServerDisconnected only on the way back.
  if (!std::exchange(_isConnected, true)) The::AccountEvents()->ServerConnected.Invoke();
  OnClientLoginFinished()(true);
  _logger->Print("client Logged In. AccID: " + AccountId());
}

// ---- The connection ----

void UserLoginService::CreateClient() {
  DisposeClient();
  _client = New<Client>(_logger, _updateSender);
  clientEvents_.To<&UserLoginService::HandleClient_OnDisconnected>(_client->OnDisconnected, this);
  clientEvents_.To<&UserLoginService::HandleClient_OnError>(_client->OnError, this);
  clientEvents_.To<&UserLoginService::HandleClient_OnProfileChanged>(_client->Profile().OnValueChanged(),
                                                                     this);
  clientEvents_.To<&UserLoginService::HandleClient_OnPingUpdated>(_client->OnPingUpdated, this);
}

void UserLoginService::DisposeClient() {
  // Unsubscribes before disposing, so that whatever the old client reports while it closes can't
  // reach the handlers and cancel the attempt that is replacing it.
  clientEvents_.Clear();
  if (_client) _client->Dispose();
  _client = nullptr;
}

void UserLoginService::HandleClient_OnDisconnected() {
  // The old client stays subscribed until the next attempt creates its own, so a late disconnect
  // can arrive during the authentication or the server check. It must not cancel that attempt.
  if (currentState_ != EState::Login && currentState_ != EState::LoggedIn) return;
  _loginCancellationSource.Cancel();
  SetDisconnectedAndNotify();
}

void UserLoginService::HandleClient_OnError(const std::string& error) {
  _logger->Error("connection error: " + error + ", disconnecting...");
  _loginCancellationSource.Cancel();
  SetDisconnectedAndNotify();
}

void UserLoginService::HandleClient_OnProfileChanged(const Ref<VQ::Remote::PlayerProfileModel>& profile) {
  OnClientProfileChanged()(profile);
  The::AccountEvents()->RemoteProfileChanged.Invoke();
}

void UserLoginService::HandleClient_OnPingUpdated(int64_t milliseconds) {
  try {
    OnPingUpdated()(milliseconds);
    The::AccountEvents()->PingUpdated.Invoke(milliseconds);
  } catch (...) {
    // A listener that throws is only logged, so its exception doesn't travel back into the client
    // that raised the event.
    _logger->Exception(std::current_exception(), "UserLoginService.HandleClient_OnPingUpdated");
  }
}

void UserLoginService::SetDisconnectedAndNotify() {
  currentState_ = EState::Disconnected;
  // Only restarts the wait with the current delay. The delay grows in ConnectAllAsync, so a
  // connection lost after a login isn't counted as a failure.
  _reconnectBackoff.RestartWaitWindow();
  if (std::exchange(_isConnected, false)) The::AccountEvents()->ServerDisconnected.Invoke();
}

void UserLoginService::HandleOnLateUpdate(float step) {
  // The order matters: the wait counts down only while disconnected and after the last attempt has
  // ended. With a delay of 2 seconds and steps of 0.5, the fourth call starts the next attempt.
  if (currentState_ != EState::Disconnected || !attempt_.Done() || !_reconnectBackoff.TickAndIsReady(step)) {
    return;
  }
  attempt_ = ConnectAllAsync();
  // Nobody awaits this attempt, unlike the first one, which InitializeAsync awaits.
  attempt_.Forget();
}

}  // namespace Ortavia::Velodash
