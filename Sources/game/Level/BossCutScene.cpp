/*
 * Plays the scene before a boss race: the cars roll up to their places, the boss is introduced,
 * the countdown runs, and the scene goes once the player has driven off. LoadAsync() creates the
 * hidden instance, and SetData() must give it the road and both cars before PlayArrive().
 * PlayCountdown() and HideAfterPlayerStart() follow, each ending or replacing what the step before
 * left running. Hide() can come at any point while it is shown, and stops the delayed calls and
 * tweens that are still open.
 */
#include "Sources/game/Level/BossCutScene.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Screens/GameplayScreen/CarHUD.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/SpriteRenderer.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossCutScene) {
  BASE(Component);
  FIELD(carArriveDist);
  FIELD(carArriveTime);
  FIELD(distanceFromPlayer);
  FIELD(arriveDuration);
  FIELD(countdownDuration);
  FIELD(playerDistToHideScene);
  FIELD(dummyAnim);
  FIELD(cameraTarget);
  FIELD(arriveTrigger);
  FIELD(dummyCountdownTrigger);
  FIELD(face);
  FIELD(introduction);
  FIELD(bossName);
  FIELD(bossWord);
}

Task<> BossCutScene::LoadAsync() {
  // An instance loaded earlier is given back before the handle is overwritten.
  if (handle_->IsValid()) handle_->Release();
  *handle_ = Assets::Instantiate(std::string(address));
  Ref<SceneObject> object = co_await *handle_;
  *instance_ = object->Get<BossCutScene>();
  (*instance_)->Initialize();
}

void BossCutScene::Initialize() {
  // The animation may move the dummy, so its first pose is kept for Show() to put back.
  dummyStartPos = dummyAnim->transform().LocalPosition();
  dummyStartRot = dummyAnim->transform().LocalRotation();
  introduction->transform().SetParent(nullptr, false);  // a canvas has the screen's measure
  // No longer a child of the scene, it isn't hidden or destroyed along with it. That is why it is
  // switched by itself and OnDestroy() destroys it.
  introduction->SetActive(false);
  sceneObject().SetActive(false);
}

void BossCutScene::OnDestroy() {
  if (introduction) Destroy(introduction);
}

void BossCutScene::SetData(Ref<LevelPrefabConfig> levelConfig, Ref<CarActor> player, Ref<CarActor> boss) {
  levelPrefabConfig = std::move(levelConfig);
  playerCar = std::move(player);
  bossCar = std::move(boss);
  const BossParameters& parameters = BossFightHelper::CurrentBoss();
  face->SetSprite(parameters.Avatar);
  bossName->SetValue(parameters.Name);
  bossWord->SetValue(parameters.WordBefore);
}

bool BossCutScene::IsShown() const { return sceneObject().ActiveSelf(); }

void BossCutScene::Show() {
  // A second call would otherwise subscribe to the level events twice.
  if (IsShown()) return;
  sceneObject().SetActive(true);
  dummyAnim->transform().SetLocalPosition(dummyStartPos);
  dummyAnim->transform().SetLocalRotation(dummyStartRot);
  listens_.To<&BossCutScene::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&BossCutScene::Hide>(The::LevelEvents()->LevelCleared, this);
  JoinLayer(EUpdateLayer::Gameplay);
}

void BossCutScene::Hide() {
  if (!IsShown()) return;
  StopArrival();
  if (auto countdown = std::exchange(countingDown_, nullptr)) countdown->Stop();
  // Left set, it would let the next showing end by the distance of the race before.
  hideAfterPlayerMove = false;
  ShowHUDOfBoss(true);
  listens_.Clear();
  sceneObject().SetActive(false);  // which leaves the layer, too
}

void BossCutScene::ShowHUDOfBoss(bool show) const {
  // The boss's car may not be set, or may be gone, when the scene is hidden.
  const auto hud = bossCar ? bossCar->Get<CarHUDSpawner>() : nullptr;
  if (hud) hud->ToggleCarHUDsVisibility(show);
}

// ---- His arrival ----

void BossCutScene::PlayArrive(const Action<>& onFinish) {
  Show();
  ShowHUDOfBoss(false);
  introduction->SetActive(true);
  dummyAnim->SetTrigger(arriveTrigger);
  const RoadSlicesMap& road = *levelPrefabConfig->RoadSlicesMap();
  // The distance is read before Arrive() sets the car back, so the scene is placed from where the
  // player starts.
  const float start = playerCar->DistanceFromStart();
  const RoadSliceNative player = road.EvaluateByDistance(start),
                        scene = road.EvaluateByDistance(start + distanceFromPlayer);
  Arrive(playerCar, player.forward, playerArriveTween);
  // The boss moves along the player's direction too, which keeps both cars on parallel lines.
  Arrive(bossCar, player.forward, bossArriveTween);
  transform().SetPose(scene.CenterPointPosition(), LookRotation(scene.forward));
  cameraTarget->SetPose((playerCar->transform().Position() + bossCar->transform().Position()) * 0.5f,
                        LookRotation(playerCar->transform().Forward()));
  // An arrival that is still running is replaced, and its onFinish is never called.
  if (arriving_) arriving_->Stop();
  arriving_ = CallActionDelayed(EUpdateLayer::Common,
                                {this,
                                 [this, onFinish] {
                                   introduction->SetActive(false);
                                   onFinish();
                                 }},
                                arriveDuration);
}

void BossCutScene::Arrive(const Ref<CarActor>& car, Vec3 forward, Ref<Tween>& tween) {
  const Vec3 place = car->transform().Position();
  if (tween) tween->Kill();
  // With a carArriveDist of 20 the car jumps back by 20 and then drives to its old place, fast at
  // first and slower towards the end.
  car->transform().SetPosition(place - forward * carArriveDist);
  tween = Tween::MoveInWorld(car->transform(), place, carArriveTime)->SetEase(Ease::OutQuad);
}

/// The cars are where they start from.
void BossCutScene::StopArrival() {
  if (auto arriving = std::exchange(arriving_, nullptr)) arriving->Stop();
  // The delayed call that would have hidden the introduction has just been stopped, so it is done
  // here.
  introduction->SetActive(false);
  // Completing a tween puts the car at its end, while killing it would leave the car halfway. The
  // fields are emptied first, so a second call finds nothing to do.
  for (auto* tween : {&playerArriveTween, &bossArriveTween})
    if (auto running = std::exchange(*tween, nullptr); running && running->IsRunning()) running->Complete();
}

// ---- The start ----

void BossCutScene::PlayCountdown(const Action<>& onFinish) {
  // The countdown may begin before the arrival is over; this brings the cars to their places, and
  // the arrival's onFinish is dropped.
  StopArrival();
  dummyAnim->SetTrigger(dummyCountdownTrigger);
  if (countingDown_) countingDown_->Stop();
  countingDown_ = CallActionDelayed(EUpdateLayer::Common, onFinish, countdownDuration);
}

void BossCutScene::HideAfterPlayerStart() {
  ShowHUDOfBoss(true);
  // The way is measured from here, in either direction. From 50 with a playerDistToHideScene of
  // 30, the scene hides at 80.
  playerStartDist = playerCar->DistanceFromStart();
  hideAfterPlayerMove = true;
}

void BossCutScene::UpdateObject(float) {
  if (hideAfterPlayerMove &&
      std::abs(playerCar->DistanceFromStart() - playerStartDist) >= playerDistToHideScene)
    Hide();
}

}  // namespace Ortavia::Velodash
