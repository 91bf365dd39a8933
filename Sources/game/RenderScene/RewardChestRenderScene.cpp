/*
 * Shows one chest at a time in a render scene, and plays its opening and hiding. In() finds this
 * component beside the scene of a loader. ShowChestReward has to come first: it chooses the chest
 * that the two Play methods then send their triggers to, and without a choice these do nothing.
 */
#include "Sources/game/RenderScene/RewardChestRenderScene.h"

#include "Sources/game/RenderScene/RenderScene.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RewardChestRenderScene) {
  BASE(Component);
  FIELD(rewardChestPreviewDatas);
}
REFLECT(RewardChestRenderScene::RewardChestPreviewData) {
  FIELD(RewardChestType);
  FIELD(ChestRewardTransform);
  FIELD(ChestRewardAnimator);
  FIELD(OpenChestRewardAnimationTrigger);
  FIELD(ResetChestRewardAnimationTrigger);
  FIELD(HideChestRewardAnimationTrigger);
}

Ref<RewardChestRenderScene> RewardChestRenderScene::In(const RenderSceneLoader& loader) {
  const auto scene = As<Component>(loader.CurrentRenderScene());
  return scene ? scene->Get<RewardChestRenderScene>() : nullptr;
}

void RewardChestRenderScene::ShowChestReward(ERewardChestType rewardChestType) {
  for (const RewardChestPreviewData& chest : rewardChestPreviewDatas) {
    // Triggers that still wait are cleared, so that none left from an earlier showing plays when
    // the chest is seen again.
    for (const auto* trigger :
         {&chest.OpenChestRewardAnimationTrigger, &chest.ResetChestRewardAnimationTrigger,
          &chest.HideChestRewardAnimationTrigger}) {
      chest.ChestRewardAnimator->ResetTrigger(trigger->PropertyHash());
    }
    chest.ChestRewardTransform->sceneObject().SetActive(false);
  }
  auto shown =
      std::ranges::find(rewardChestPreviewDatas, rewardChestType, &RewardChestPreviewData::RewardChestType);
  // Points into the vector, so rewardChestPreviewDatas must not grow or shrink until the next
  // ShowChestReward. Of several entries of one type the first counts.
  currentRewardChestPreviewDatas = shown == rewardChestPreviewDatas.end() ? nullptr : &*shown;
  if (!currentRewardChestPreviewDatas) return LogWarning("There is no chest " + NameOf(rewardChestType));
  shown->ChestRewardTransform->sceneObject().SetActive(true);
  shown->ChestRewardAnimator->SetTrigger(shown->ResetChestRewardAnimationTrigger.PropertyHash());
}

void RewardChestRenderScene::PlayOpenCurrentChestRewardAnimation() {
  if (const auto* chest = currentRewardChestPreviewDatas)
    chest->ChestRewardAnimator->SetTrigger(chest->OpenChestRewardAnimationTrigger.PropertyHash());
}

void RewardChestRenderScene::PlayHideCurrentChestRewardAnimation() {
  if (const auto* chest = currentRewardChestPreviewDatas)
    chest->ChestRewardAnimator->SetTrigger(chest->HideChestRewardAnimationTrigger.PropertyHash());
}

}  // namespace Ortavia::Velodash
