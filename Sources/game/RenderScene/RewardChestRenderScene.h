// The chests that prizes come out of. Stands beside the render scene: loader->CurrentRenderScene().
#pragma once

#include <vector>

#include "Sources/Common/Values/PropertyHandles.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class RenderSceneLoader;

class RewardChestRenderScene : public engine::Component {
 public:
  enum class ERewardChestType { Small = 0, Medium = 1, Big = 2, Wheel = 3 };

  struct RewardChestPreviewData {
    ERewardChestType RewardChestType = ERewardChestType::Small;
    engine::Ref<engine::Transform> ChestRewardTransform;
    engine::Ref<engine::Animator> ChestRewardAnimator;
    AnimatorPropertyHash OpenChestRewardAnimationTrigger{"Open"};
    AnimatorPropertyHash ResetChestRewardAnimationTrigger{"Reset"};
    AnimatorPropertyHash HideChestRewardAnimationTrigger{"Hide"};
    REFLECTED(RewardChestPreviewData);
  };
  std::vector<RewardChestPreviewData> rewardChestPreviewDatas;

  /// Unset until the loader has its scene.
  static engine::Ref<RewardChestRenderScene> In(const RenderSceneLoader& loader);
  /// Closed, and alone.
  void ShowChestReward(ERewardChestType rewardChestType);
  void PlayOpenCurrentChestRewardAnimation();
  void PlayHideCurrentChestRewardAnimation();

 private:
  const RewardChestPreviewData* currentRewardChestPreviewDatas = nullptr;
  REFLECTED(RewardChestRenderScene);
};

}  // namespace Ortavia::Velodash
