// The player's progress on the server.
#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "Sources/game/CloudSaves/CloudSaveContainer.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}
namespace VQ::Remote {
class PlayerCallbackModel;
}
namespace engine::sdk {
struct SoldProduct;
}

namespace Ortavia::Velodash {

class UserLoginService;

/// Until it is reached, a save from the server replaces the profile without a word.
class IPlayerSaveBarrier {
 public:
  virtual bool IsReachedPlayerSave() const = 0;

 protected:
  ~IPlayerSaveBarrier() = default;
};

/// Brings the progress to the server after levels and purchases, and back to a device that has none. A device
/// that never saved asks for the account's save first: nothing is sent before it was taken over.
/// AccountEvents::CloudSaveStatusChanged tells each step.
class CloudSavesService final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  static constexpr const char* IsAnyDataSavedPrefsKey = "CloudSavesService.IsAnyDataSaved";
  static constexpr const char* DownloadedUserDataPrefsKey = "CloudSavesService.UserSaveData";
  /// The progress of this device that the latest one has replaced.
  static constexpr const char* ReplacedUserDataPrefsKey = "CloudSavesService.ReplacedUserData";
  static constexpr int LevelToStartSaveData = 20;

  enum class ECloudSaveParseResult : int { Error = 0, Success = 1, DataIsEmpty = 2, FromNewerGame = 3 };

  CloudSavesService(engine::Ref<ILogger> logger, engine::Ref<IPlayerSaveBarrier> playerSaveBarrier,
                    engine::Ref<UserLoginService> userLoginService);
  /// After the first login: takes over the account's save, or sends the first one.
  engine::Task<> InitializeAsync();
  void Dispose();

  // ---- For developers ----
  void DownloadAndApplyCloudSaveData();
  void ClearCloudSaveData();
  void ShowRestartGamePopup();
  static void ResetCachedCloudSaveData();

  bool CanWork() const;
  bool CanSendToServer() const;
  bool HasDisposed() const { return hasDisposed_; }
  /// The server has confirmed one from this device.
  static bool IsAnyDataSavedToCloud();
  static void SetIsAnyDataSavedToCloud(bool isSaved);
  /// The latest that came from the server.
  static std::string UserSaveData();

  // ---- For the analytics ----
  static engine::Event<>& OnUploadUserDataStarted() { return *onUploadStarted_; }
  static engine::Event<bool>& OnUploadUserDataFinished() { return *onUploadFinished_; }  // success
  static engine::Event<>& OnDownloadUserDataStarted() { return *onDownloadStarted_; }
  static engine::Event<bool>& OnDownloadUserDataFinished() { return *onDownloadFinished_; }  // success

 private:
  struct AsyncFunc {
    enum class EType : int { Download = 0, Upload = 1 };
    EType Type;
    std::function<engine::Task<>()> Start;
    std::optional<engine::Task<>> Task = {};  // once it has started
  };
  /// What this device knows of the save that its account may have.
  enum class EAccountSave {
    Unknown,
    Settled,  // it is taken over, or there is none: this device may send its own
    Waits,    // for the player, or for a newer game
  };

  void HandleOnUpdate(float);
  void OnLevelCompleted(bool);
  void OnStoreProductPurchased(const engine::sdk::SoldProduct&) { UploadProgress(); }
  void OnRewardsClaimed(int) { UploadProgress(); }
  void UploadProgress();
  engine::Task<> Upload(std::string json);
  engine::Task<> DownloadAndApply();
  /// `onlyIfAhead`: of what is on this device.
  engine::Task<EAccountSave> Download(bool onlyIfAhead);
  engine::Task<EAccountSave> HandleDownloaded(engine::Ref<VQ::Remote::PlayerCallbackModel> reply,
                                              bool onlyIfAhead);
  struct Parsed {
    ECloudSaveParseResult result = ECloudSaveParseResult::Error;
    std::string json;
    CloudSaveContainer save;
  };
  engine::Task<Parsed> TryParseUserSaveData(engine::Ref<VQ::Remote::PlayerCallbackModel> reply) const;
  engine::Task<> ShowRestartGamePopup(CloudSaveContainer save, engine::Action<> onRestarted);
  void OnTakenOver();

  const engine::Ref<ILogger> _logger;
  const engine::Ref<IPlayerSaveBarrier> _playerSaveBarrier;
  const engine::Ref<UserLoginService> _userLoginService;
  std::deque<AsyncFunc> _queue;  // one after another, and only while the player is logged in
  EAccountSave _accountSave;
  engine::Subscriptions listens_;
  bool hasDisposed_ = false;

  inline static engine::Static<engine::Event<>> onUploadStarted_, onDownloadStarted_;
  inline static engine::Static<engine::Event<bool>> onUploadFinished_, onDownloadFinished_;
};

SERVICE(CloudSavesService, CloudSavesService);

}  // namespace Ortavia::Velodash
