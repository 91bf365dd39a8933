// A reward of the season as its windows show it: a picture, and its amount or name.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventRewardItem final : public engine::Component {
 public:
  /// Which image is seen.
  enum class RewardType : int {
    Currency = 0,
    Nitro = 1,
    Shield = 2,
    Tire = 3,
    Skin = 4,
    Neon = 5,
    Car = 6,
    MonthlyEventCurrency = 7,
    Lootbox = 8,
    Detail = 9,
    AdTickets = 10,
    PremiumCurrency = 11,
  };
  /// What it shows, unless that is the item's own picture.
  enum class IconType : int {
    Currency = 0,
    Nitro = 1,
    Shield = 2,
    MonthlyEventCurrency = 3,
    LootboxS = 4,
    LootboxM = 5,
    LootboxL = 6,
    DetailCommon = 7,
    DetailRare = 8,
    DetailLegendary = 9,
    AdTickets = 10,
    PremiumCurrency = 11,
  };
  struct IdSpritePair {
    IconType iconType{};
    engine::Ref<engine::Sprite> sprite;
    REFLECTED(IdSpritePair);
  };
  struct RewardTypeImagePair {
    RewardType rewardType{};
    engine::Ref<engine::Image> image;  // several may share one
    REFLECTED(RewardTypeImagePair);
  };
  engine::Ref<engine::Text> text;  // may be unset
  std::vector<IdSpritePair> idSpritePairs;
  std::vector<RewardTypeImagePair> rewardTypeImages;

  void Initialize(const DefaultMonthlyEventRewardConfig& rewardConfig);
  void Initialize(const RewardItem& rewardItem);
  RewardType RewardPreviewType() const { return rewardPreviewType_; }

 private:
  void ShowIcon(RewardType type, IconType icon);
  void ShowItem(const RewardItem& item);
  engine::Ref<engine::Image> ShowImage(RewardType type);
  void ShowText(const std::string& value);

  RewardType rewardPreviewType_{};
  REFLECTED(MonthlyEventRewardItem);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
