// The cups that lead to the next boss.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class RectTransform;
}  // namespace engine
namespace Ortavia::UI {
class ProgressStickBar;
}

namespace Ortavia::Velodash {

struct BossParameters;

class BossUnlockProgressBar : public engine::Component {
 public:
  engine::Ref<engine::Image> bossAvatarImg, bossCarImg;  // the second may be unset
  engine::Ref<UI::ProgressStickBar> stickBar;

  void Set(int currentCup, int maxCup, const BossParameters& bossParameters);
  REFLECTED(BossUnlockProgressBar);
};

/// After a race: the cup that was just won flies to its place in the bar. Its object is seen only while a
/// boss waits.
class BossCupFlight : public engine::Component {
 public:
  engine::Ref<BossUnlockProgressBar> bossProgress;
  engine::Ref<engine::RectTransform> cupAnimationObject;  // what flies, over the whole window
  engine::Ref<engine::SceneObject> cupAnimationVfx;       // when it has landed; may be unset
  Sound::SoundItemID bossCupSound;
  float delay = 0.5f, duration = 1;  // seconds

  /// `bossCupCount` includes the cup that was won, whose place is empty until it lands.
  void Show(bool bossActive, bool wonBossCup, int bossCupCount);
  /// From the cup in the player's row, which is gone then. Calls back at once when there is none to fly.
  void Fly(const engine::Ref<engine::RectTransform>& start, const engine::Action<>& onLanded);
  /// The cup is where it belongs.
  void Finish();

 private:
  void SetCups(int count) const;
  int cups_ = 0;
  bool isCupMissing_ = false;
  engine::Ref<engine::Sequence> flight_;
  REFLECTED(BossCupFlight);
};

}  // namespace Ortavia::Velodash
