// How many tokens of the season the player has picked up in this race.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Text;
}  // namespace engine

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEvent;

/// Seen while a season runs, but not in a race against a boss.
class MonthlyEventProgressIndicator final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> root;
  engine::Ref<engine::Text> progressText;
  std::vector<engine::Ref<engine::SceneObject>> x2TokensIndicators;  // while each token counts twice
  engine::Ref<engine::Animator> animator;  // plays "Token" for each one, and "Step" when they reach one

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnTokensProgressUpdated();
  void PlayUnlockAnimation(const engine::Ref<MonthlyEvent>&, int);
  void UpdateUI();
  int _collectedCollectables = 0;
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventProgressIndicator);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
