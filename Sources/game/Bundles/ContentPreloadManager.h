// Loads what is shown often before it is needed.
#pragma once

#include <map>

#include "Sources/game/Services/Service.h"
#include "engine/assets/Handle.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

enum class ECurrencyType : int;
enum class EItemUnlockCurrencySource : int;
enum class EUnlockSource : int;
enum class EUnlockableItemType : int;

/// A list, and the model of each car's tier. Of the player's own cars also that of the next one.
class ContentPreloadManager final : public engine::Object {
 public:
  ContentPreloadManager();

 private:
  struct Tier {
    int carID, tier;
    auto operator<=>(const Tier&) const = default;
  };
  void OnItemReceived(int itemID, EUnlockableItemType itemType, EUnlockSource, EItemUnlockCurrencySource);
  void OnCarTierLevelUpgraded(int carID, int tier);
  engine::Task<> LoadWaiting();

  engine::Subscriptions listens_;
  std::vector<engine::Handle<engine::SceneObject>> preloaded_;
  std::map<Tier, engine::Handle<engine::SceneObject>> models_;
  std::vector<Tier> waiting_;
  bool isLoading_ = false;
};

SERVICE(ContentPreloadManager, ContentPreloadManager);

}  // namespace Ortavia::Velodash
