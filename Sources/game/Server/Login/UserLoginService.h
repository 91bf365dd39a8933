// The player at the game server.
#pragma once

#include <optional>

#include "Sources/NetClient/Client.h"
#include "Sources/game/Leaderboards/ILeaderboardsBridge.h"
#include "Sources/game/Server/Login/ExponentialBackoffTimer.h"
#include "Sources/game/Server/Login/ServerConfig.h"
#include "Sources/game/Server/Login/UploadRawDataRequest.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace VQ::Remote {
struct CombinedAuthorizationData;
enum class EVersionStatus : int;
}  // namespace VQ::Remote
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

class HardSoftUpdateService;
class IReducedProjectConfigsService;

/// Logs in whenever there is a network, and again when the connection is lost. AccountEvents tell of it by
/// ServerConnected and ServerDisconnected.
class UserLoginService final : public engine::Object, public ILeaderboardsBridge {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  using IUpdateSender = RiruzuraVozav::Base::IUpdateSender;

  enum class EState : int {
    None = 0,
    Authentication = 1,  // also when the server wants no game of this version
    ServerCheck = 2,
    Login = 3,
    LoggedIn = 4,
    Disconnected = 5,  // until the next attempt
    Disposed = 6,
  };

  UserLoginService(engine::Ref<ILogger> logger, engine::Ref<HardSoftUpdateService> hardSoftUpdateService,
                   engine::Ref<IReducedProjectConfigsService> reducedProjectConfigsService,
                   engine::Ref<IUpdateSender> updateSender,
                   const engine::Ref<Startup::IScreenResolutionService>& screenResolutionService,
                   std::string projectId, std::string applicationVersion);

  /// Once. Ends with the first attempt; others follow by themselves.
  engine::Task<> InitializeAsync(std::string userId, engine::Map<std::string, std::string> attribution = {});
  void Dispose();

  EState CurrentState() const { return currentState_; }
  bool HasCompletedLogin() const override { return currentState_ == EState::LoggedIn; }
  bool HasDisposed() const { return currentState_ == EState::Disposed; }
  std::optional<bool> IsValidUserId() const { return isValidUserId_; }  // none: not known yet
  const std::optional<HostInfo>& AuthHost() const { return authHost_; }
  /// "play.example.com:443"; empty before it is known.
  const std::string& GameServerHost() const { return gameServerHost_; }
  const std::string& ProjectId() const { return projectId_; }
  const std::string& ApplicationVersion() const { return applicationVersion_; }
  /// When it rises, the server wants all catalogues anew.
  int ClearAll() const { return clearAll_; }

  engine::Ref<VQ::Remote::PlayerProfileModel> PlayerProfileModel() const override;
  /// At the server; empty while the player isn't logged in.
  std::string AccountId() const;

  /// For who is logged in. Throws StateError before the first attempt.
  void SendMessageToMeta(VQ::Remote::RemoteEventName event, const engine::Ref<VQ::Remote::IRemoteData>& data,
                         const VQ::Remote::ReplyCallback& callback);
  /// The same, for who waits. Unset when no answer will come, and at once for who isn't logged in.
  engine::Task<engine::Ref<VQ::Remote::RemoteModel>> Ask(VQ::Remote::RemoteEventName event,
                                                         engine::Ref<VQ::Remote::IRemoteData> data);
  /// For those who make the game, in an archive: the answer is a list of UploadBlobResponseModel.
  engine::Task<BaseDotNetJsonRequest::SendResult> SendTextToServerStorage(
      std::vector<UploadRawDataRequest::Data> texts, std::string archiveName, std::string fileSuffix);

  // ---- For the ladders: see ILeaderboardsBridge ----
  engine::Task<OperationResult<>> ChangeName(std::string name) override;
  engine::Task<OperationResult<>> ChangeAvatar(std::string avatar, std::string frame) override;
  engine::Task<OperationResult<>> ChangeCar(CarInfo car) override;
  engine::Task<OperationResult<>> ChangeProgress(float cars, float wheels, float paints,
                                                 float lights) override;
  engine::Task<OperationResult<>> SendLadderScore(int score, std::string key) override;
  engine::Task<OperationResult<>> MarkRewardsAsClaimed(std::string season,
                                                       engine::CancelToken token) override;
  engine::Task<OperationResult<LadderModel>> GetLadderData() override;

  // ---- How the login comes along, for the analytics ----
  static engine::Event<>& OnAuthStarted() { return *onAuthStarted_; }
  static engine::Event<bool, int>& OnAuthFinished() { return *onAuthFinished_; }  // success, attempts
  static engine::Event<>& OnServerCheckStarted() { return *onServerCheckStarted_; }
  static engine::Event<float>& OnServerCheckMaintenance() { return *onServerCheckMaintenance_; }  // seconds
  static engine::Event<bool, int>& OnServerCheckFinished() { return *onServerCheckFinished_; }
  static engine::Event<>& OnClientLoginStarted() { return *onClientLoginStarted_; }
  static engine::Event<bool>& OnClientLoginFinished() { return *onClientLoginFinished_; }  // success
  static engine::Event<const engine::Ref<VQ::Remote::PlayerProfileModel>&>& OnClientProfileChanged() {
    return *onClientProfileChanged_;
  }
  static engine::Event<int64_t>& OnPingUpdated() { return *onPingUpdated_; }  // milliseconds

 private:
  using AuthorizationResult = std::optional<VQ::Remote::CombinedAuthorizationData>;

  /// One attempt, from the first question to the end of the login.
  engine::Task<> ConnectAllAsync();
  engine::Task<AuthorizationResult> AuthenticateAsync(engine::CancelToken token);
  bool CheckVersionStatus(VQ::Remote::EVersionStatus status);
  /// Ends when the server isn't closed any more.
  engine::Task<> CheckServerAsync(std::string serverId, engine::CancelToken token);
  engine::Ref<VQ::Remote::LoginModel> CreateLoginModel(
      const VQ::Remote::CombinedAuthorizationData& authorization) const;
  engine::Task<> LoginClientAsync(engine::Ref<VQ::Remote::LoginModel> loginModel, std::string metaHost,
                                  engine::CancelToken token);
  engine::Task<OperationResult<>> Change(VQ::Remote::RemoteEventName event,
                                         engine::Ref<VQ::Remote::IRemoteData> data);
  void CreateClient();
  void DisposeClient();
  void HandleClient_OnDisconnected();
  void HandleClient_OnError(const std::string& error);
  void HandleClient_OnProfileChanged(const engine::Ref<VQ::Remote::PlayerProfileModel>& profile);
  void HandleClient_OnPingUpdated(int64_t milliseconds);
  void HandleOnLateUpdate(float step);
  void SetDisconnectedAndNotify();

  const engine::Ref<ILogger> _logger;
  const engine::Ref<HardSoftUpdateService> _hardSoftUpdateService;
  const engine::Ref<IReducedProjectConfigsService> _reducedProjectConfigsService;
  const engine::Ref<IUpdateSender> _updateSender;
  const std::string projectId_, applicationVersion_;
  const engine::Ref<ServerConfig> _serverConfig;

  std::string _userId;  // a secret: see DeviceCredential
  engine::Map<std::string, std::string> _analyticsAttribution;
  std::optional<bool> isValidUserId_;
  EState currentState_ = EState::None;
  std::optional<HostInfo> authHost_;
  std::string gameServerHost_;
  int clearAll_ = 0;
  bool _hasShownUpdatePopup = false;
  bool _isConnected = false;  // as the rest of the game was told

  engine::Task<> attempt_;
  engine::CancelSource _loginCancellationSource;  // of the whole attempt
  ExponentialBackoffTimer _reconnectBackoff{1, 30, 2};
  engine::Ref<VQ::Remote::Client> _client;  // of the latest attempt
  engine::Subscriptions clientEvents_, updates_;

  inline static engine::Static<engine::Event<>> onAuthStarted_, onServerCheckStarted_, onClientLoginStarted_;
  inline static engine::Static<engine::Event<bool, int>> onAuthFinished_, onServerCheckFinished_;
  inline static engine::Static<engine::Event<float>> onServerCheckMaintenance_;
  inline static engine::Static<engine::Event<bool>> onClientLoginFinished_;
  inline static engine::Static<engine::Event<const engine::Ref<VQ::Remote::PlayerProfileModel>&>>
      onClientProfileChanged_;
  inline static engine::Static<engine::Event<int64_t>> onPingUpdated_;
};

SERVICE(UserLoginService, UserLoginService);

}  // namespace Ortavia::Velodash
