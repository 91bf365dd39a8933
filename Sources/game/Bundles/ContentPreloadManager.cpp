/*
 * Keeps handles to a configured list of objects and to car models by tier, so that they are loaded
 * ahead of use. The constructor loads the list straight away but queues the models, which a
 * coroutine then takes one by one. Car events add to the same queue and release the models of
 * tiers left behind.
 */
#include "Sources/game/Bundles/ContentPreloadManager.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/ContentPreloadConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

ContentPreloadManager::ContentPreloadManager() {
  for (const AssetRef<SceneObject>& object : ContentPreloadConfig::Instance()->GameObjectsToPreload)
    preloaded_.push_back(Assets::Load(object));

  PlayerProfile& profile = *The::PlayerProfile();
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    const int tier = profile.CarUpgradeData().GetCarUpgradeState(car->ID()).CarTier();
    waiting_.push_back({car->ID(), tier});
    // A received car at tier 2 queues 2 and 3, another car at tier 2 only 2.
    if (profile.CarDatas().IsReceived(car->ID())) waiting_.push_back({car->ID(), tier + 1});
  }
  LoadWaiting().Forget();

  ItemEvents& events = *The::ItemEvents();
  listens_.To<&ContentPreloadManager::OnItemReceived>(events.ItemReceived, this);
  listens_.To<&ContentPreloadManager::OnCarTierLevelUpgraded>(events.CarTierLevelUpgraded, this);
}

void ContentPreloadManager::OnItemReceived(int itemID, EUnlockableItemType itemType, EUnlockSource,
                                           EItemUnlockCurrencySource) {
  // A new car counts as having reached tier 0: nothing is released, and tiers 0 and 1 are queued.
  if (itemType == EUnlockableItemType::Car) OnCarTierLevelUpgraded(itemID, 0);
}

void ContentPreloadManager::OnCarTierLevelUpgraded(int carID, int tier) {
  // Reaching tier 2 releases 0 and 1.
  for (int old = 0; old < tier; ++old) {
    if (auto model = models_.extract({carID, old})) model.mapped().Release();
  }
  waiting_.push_back({carID, tier});
  waiting_.push_back({carID, tier + 1});
  LoadWaiting().Forget();
}

/// One a frame, so that none takes long.
Task<> ContentPreloadManager::LoadWaiting() {
  // One loop at a time. A second call may leave, because the running loop looks at the queue again
  // after each frame and finds what was added.
  if (std::exchange(isLoading_, true)) co_return;
  while (!waiting_.empty()) {
    const Tier next = waiting_.front();
    waiting_.erase(waiting_.begin());
    const Ref<CarTier> tier = The::CarBank()->GetCarTier(next.carID, next.tier);
    // Unknown tiers and models already held are dropped without spending a frame.
    if (!tier || models_.contains(next)) continue;
    models_[next] = Assets::Load(tier->carAssetReference);
    co_await NextFrame();
  }
  isLoading_ = false;
}

}  // namespace Ortavia::Velodash
