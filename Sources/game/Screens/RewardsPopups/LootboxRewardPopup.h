// What a lootbox gave, with the lootbox itself.
#pragma once

#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"

namespace Ortavia::Velodash {

class LootboxRewardPopup : public DefaultConsumablesRewardPopup {
 public:
  engine::Ref<RenderSceneLoader> renderSceneLoader;  // of a scene with a LootboxPreview
  float openBoxSoundDelay = 1;                       // seconds after the lootbox is there
  Sound::SoundItemID openBoxSound;
  engine::Ref<engine::Text> _titleLabel;
  std::string _titleSeasonReward, _titleMoneyOfferReward;  // keys of texts

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void ShowLootbox();
  engine::Task<> PlayOpening();
  REFLECTED(LootboxRewardPopup);
};

}  // namespace Ortavia::Velodash
