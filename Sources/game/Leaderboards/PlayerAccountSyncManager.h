// Keeps the player's account and what the server knows of it in step.
#pragma once

#include <deque>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash {

class PlayerAccount;

/// All at the login, and each change at once while there is a connection: one request after the other. What
/// fails is sent again at the next login.
class PlayerAccountSyncManager final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  PlayerAccountSyncManager(engine::Ref<ILogger> logger,
                           engine::Ref<ILeaderboardsServiceProvider> leaderboardsServiceProvider);
  void Dispose();

 private:
  /// An operation ends with Cancelled when the connection it belongs to is gone.
  using SyncOperation = engine::Task<> (PlayerAccountSyncManager::*)(engine::CancelToken token);

  void OnConnected();
  void OnDisconnected();
  void OnRemoteProfileChanged();
  void OnLevelCompleted(bool won);
  void OnLeaderboardUpdated(const LadderModel& ladder) { UpdateCurrentLeague(ladder); }
  void OnAvatarChanged(const int&) { AddIfConnected(&PlayerAccountSyncManager::SyncAvatar); }
  void OnNicknameChanged(const std::string&) { AddIfConnected(&PlayerAccountSyncManager::SyncNickname); }
  void OnUnsentScoreChanged(int before, int now);
  void OnItemReceived(int id, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource);
  void OnItemSelected(int id, EUnlockableItemType type);
  void OnCarTierUpgraded(int, int) { AddIfConnected(&PlayerAccountSyncManager::SyncCarState); }
  void OnCarSpecUpgraded(int, ESpec, int) { AddIfConnected(&PlayerAccountSyncManager::SyncCarState); }

  /// For those who look into the log of a debug build.
  void Note(const RiruzuraVozav::Base::ILogger::Text& text, engine::Caller at = {}) const;
  void Add(SyncOperation operation);
  void AddIfConnected(SyncOperation operation);
  void Cancel();
  engine::Task<> RunQueuedSyncOperations();

  engine::Task<> SyncPlayerAccount(engine::CancelToken token);
  engine::Task<> SyncContentProgress(engine::CancelToken token);
  engine::Task<> SyncNickname(engine::CancelToken token);
  engine::Task<> SyncScore(engine::CancelToken token);
  engine::Task<> SyncBestScore(engine::CancelToken token);
  engine::Task<> SyncAvatar(engine::CancelToken token);
  engine::Task<> SyncCarState(engine::CancelToken token);
  engine::Task<> SyncCompletedEvents(engine::CancelToken token);

  /// Of an answer. Throws Cancelled when it came too late.
  bool Succeeded(const OperationResult<>& result, const std::string& what, const engine::CancelToken& token);
  engine::Task<bool> SendScoreOnItsWay(engine::CancelToken token);
  engine::Task<bool> FetchRecord(engine::CancelToken token);
  void ShowScore();
  void TakeAvatarAndFrame();
  engine::Task<> FetchLadderAndUpdateLeague();
  void UpdateCurrentLeague(const LadderModel& ladder);

  engine::Ref<ILeaderboardsService> Service() const { return _leaderboardsServiceProvider->GetService(); }
  engine::Ref<ILeaderboardsBridge> Bridge() const { return Service()->Bridge(); }
  bool IsEnabled() const;
  bool IsConnected() const { return Service()->Online(); }
  static PlayerAccount& Account();
  /// As the server knows the player. Throws Cancelled without a connection.
  VQ::Remote::PlayerInfoModel& Remote() const;

  const engine::Ref<ILogger> _logger;
  const engine::Ref<ILeaderboardsServiceProvider> _leaderboardsServiceProvider;
  std::deque<SyncOperation> SynchronizationQueue;
  engine::CancelSource _syncCancellation;  // of the operation that runs
  bool _isSyncInProgress = false;
  bool _lastFeatureEnabledState = false;
  bool mayHaveCountedBefore_ = false;  // then Remote().Record isn't known
  engine::Subscriptions listens_;
};

SERVICE(PlayerAccountSyncManager, PlayerAccountSyncManager);

}  // namespace Ortavia::Velodash
