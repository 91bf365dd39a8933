/*
 * Shows the cups gathered towards the next boss and lets a newly won one fly into the bar. Show
 * comes first: it notes the count and, if a cup was won, fills the bar with one less. Fly then
 * carries the cup to the open place, and Finish sets the full count, whether the flight has
 * landed, was cut short or never began. isCupMissing_ carries that state between them.
 */
#include "Sources/game/Screens/LevelCompleteScreen/BossUnlockProgressBar.h"

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossUnlockProgressBar) {
  BASE(Component);
  FIELD(bossAvatarImg);
  FIELD(bossCarImg);
  FIELD(stickBar);
}
REFLECT(BossCupFlight) {
  BASE(Component);
  FIELD(bossProgress);
  FIELD(cupAnimationObject);
  FIELD(cupAnimationVfx);
  FIELD(bossCupSound);
  FIELD(delay);
  FIELD(duration);
}

void BossUnlockProgressBar::Set(int currentCup, int maxCup, const BossParameters& boss) {
  stickBar->SetValue(currentCup, maxCup);
  bossAvatarImg->sprite = boss.Avatar;
  if (bossCarImg) bossCarImg->sprite = boss.CarPreview;
}

void BossCupFlight::SetCups(int count) const {
  bossProgress->Set(count, BossFightHelper::NumberOfCupsRequiredToUnlockNextBoss(),
                    BossFightHelper::CurrentBoss());
}

void BossCupFlight::Show(bool bossActive, bool wonBossCup, int bossCupCount) {
  if (flight_) std::exchange(flight_, nullptr)->Kill();
  cupAnimationObject->sceneObject().SetActive(false);
  if (cupAnimationVfx) cupAnimationVfx->SetActive(false);
  sceneObject().SetActive(bossActive);
  cups_ = bossCupCount;
  isCupMissing_ = bossActive && wonBossCup && bossCupCount > 0;
  // With three cups, one of them just won, the bar starts at 2 and the landing makes it 3.
  if (bossActive) SetCups(isCupMissing_ ? cups_ - 1 : cups_);
}

void BossCupFlight::Finish() {
  if (flight_) std::exchange(flight_, nullptr)->Kill();
  cupAnimationObject->sceneObject().SetActive(false);
  // The flag is cleared as it is read, so a repeated call doesn't set the bar again.
  if (std::exchange(isCupMissing_, false)) SetCups(cups_);
}

void BossCupFlight::Fly(const Ref<RectTransform>& start, const Action<>& onLanded) {
  const auto& places = bossProgress->stickBar->SpawnedItems();
  // Cup 3 belongs at index 2, so the count may at most equal the number of spawned places. Beyond
  // that, or without a start, the bar is filled at once.
  if (!isCupMissing_ || !start || cups_ > std::ssize(places)) {
    Finish();
    return onLanded();
  }
  bossCupSound.Play();
  Ref<RectTransform> cup = cupAnimationObject;
  Ref<Transform> target(&places[size_t(cups_ - 1)]->transform());
  // The callbacks below outlive this call and hold copies. Sharing the value lets the ticks read
  // what the take-off has written.
  auto from = std::make_shared<Vec3>();
  // The target's position is read on each tick, so the cup still arrives in its place if the bar
  // moves meanwhile.
  auto show = [=](float way) {
    // Up and down evenly, sideways at once: so it flies in a bow.
    const Vec3 to = target->Position();
    cup->SetPosition({std::lerp(from->x, to.x, Eased(Ease::OutExpo, way)),
                      std::lerp(from->y, to.y, Eased(Ease::OutQuad, way)), to.z});
  };
  // The start is read only after the delay, so the cup sets out from where the row's cup is by
  // then.
  Action<> takeOff = {this, [=] {
                        *from = start->Position();
                        cup->SetPosition(*from);
                        cup->sceneObject().SetActive(true);
                        start->sceneObject().SetActive(false);
                      }};
  Action<> land = {this, [=, this] {
                     // Fills the bar and hides the flying cup before the effect and the callback
                     // come.
                     Finish();
                     if (cupAnimationVfx) cupAnimationVfx->SetActive(true);
                     onLanded();
                   }};
  flight_ = Sequence::Make(this)
                ->AppendInterval(delay)
                ->AppendCallback(takeOff)
                ->Append(Tween::Make(cup, duration, show)->SetEase(Ease::Linear))
                ->Join(Tween::PunchScale(*cup, Vec3(1.5f), duration, 1)->SetEase(Ease::InOutExpo))
                ->AppendCallback(land);
}

}  // namespace Ortavia::Velodash
