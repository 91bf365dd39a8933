/*
 * Sends icons flying from a start rectangle to a finish rectangle. In the plain flight
 * PlayCurrency spawns the icons, scatters them around the start and lets them fly to the finish,
 * where Arrive takes them back and sets off the effect and the addons. CurrencyAnimator supplies
 * the icons from a pool of images; the level reward replaces the flight with a sequence of
 * appearing, hovering and flying that ends in the same Arrive. PlayCurrencyAndWait counts
 * deliveries, with a time limit in case some don't come.
 */
#include "Sources/game/UI/Utils/CurrencyAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::UI {

REFLECT(LiveOpsWidgetCurrencyAnimatorTarget) {
  BASE(Component);
  FIELD(animator);
  FIELD(triggerName);
}
REFLECT(CurrencyAnimatorAddonBase) { BASE(Component); }
REFLECT(AnimateTargetOnHitAddon) { BASE(CurrencyAnimatorAddonBase); }
REFLECT(CurrencyAnimatorBase) {
  BASE(Component);
  FIELD(CurrencyAnimationDuration);
  FIELD(CurrencySpawnRadius);
  FIELD(CurrencySpawnDurationMultiplier);
  FIELD(targetObject);
  FIELD(CurrencyStart);
  FIELD(CurrencyFinish);
  FIELD(Addons);
  FIELD(vfxOnFinish);
  FIELD(vfxCooldown);
  FIELD(vfxDestroyTime);
  FIELD(vfxTarget);
  METHOD(CurrencyFinishAnimation);
}
REFLECT(CurrencyAnimator) {
  BASE(CurrencyAnimatorBase);
  FIELD(CurrencyImageSize);
  FIELD(CurrencyImage);
}
REFLECT(CurrencyAnimatorLevelCompletedReward) {
  BASE(CurrencyAnimator);
  FIELD(appearingInterval);
  FIELD(appearingScale);
  FIELD(appearingTime);
  FIELD(hoveringCycles);
  FIELD(hoveringTime);
  FIELD(currencyTargetRadius);
}

void LiveOpsWidgetCurrencyAnimatorTarget::PlayHitAnimaion() { animator->SetTrigger(triggerName); }
void AnimateTargetOnHitAddon::OnTargetHit(const RectTransform& target) {
  if (auto answers = target.GetInParents<ICurrencyAnimatorTarget>()) answers->PlayHitAnimaion();
}

// ---- The flight ----

using Base = CurrencyAnimatorBase;

RectTransform& Base::Area() const {
  return targetObject ? *targetObject : static_cast<RectTransform&>(transform());
}

/// The middle of a rectangle, whatever canvas it is on, in the space of another one.
static Vec3 PlaceIn(const RectTransform& area, const RectTransform& rectangle) {
  return area.PointToLocal(rectangle.PointToWorld(Vec3(rectangle.Rect().Center(), 0)));
}
Vec3 Base::StartPlace() const { return PlaceIn(Area(), *CurrencyStart); }
Vec3 Base::FinishPlace() const { return PlaceIn(Area(), *CurrencyFinish); }

void Base::PlayCurrency(int count, const Action<>& onDelivered) {
  Random& chance = Random::Effects();
  for (int i = 0; i < count; ++i) {
    Ref<RectTransform> icon = Spawn();
    // No delivery is reported for an icon that is skipped here.
    if (!icon) continue;
    const Vec3 start = StartPlace();
    icon->SetLocalPosition(start);
    // Left, turned by a random angle, then a random part of the radius: with radius 100 and way
    // 0.5 the icon stops 50 from the start. Its time is random too, so the icons leave for the
    // finish at different moments and not as a block.
    const Vec3 direction = Euler({0, 0, chance.Range(0, 360)}) * -right;
    const float way = chance.Value(), time = chance.Value();
    Tween::Move(*icon, start + direction * (CurrencySpawnRadius * way),
                CurrencyAnimationDuration * time * CurrencySpawnDurationMultiplier)
        ->SetEase(Ease::InOutSine)
        ->OnComplete({Keep(this), [=, this] { FlyToFinish(icon, onDelivered); }});
  }
}

void Base::FlyToFinish(const Ref<RectTransform>& icon, const Action<>& onDelivered) {
  Action<> arrive = {Keep(this), [=, this] {
                       Arrive(icon);
                       onDelivered();
                     }};
  // FinishPlace needs the rectangle; arriving at once still returns the icon and reports the
  // delivery.
  if (!CurrencyFinish) return arrive();  // its window has gone
  Tween::Move(*icon, FinishPlace(), CurrencyAnimationDuration)->SetEase(Ease::InOutQuart)->OnComplete(arrive);
}

void Base::Arrive(const Ref<RectTransform>& icon) {
  Return(icon);
  if (!CurrencyFinish) return;
  SpawnVfx();
  for (const auto& addon : Addons) {
    if (addon) addon->OnTargetHit(*CurrencyFinish);  // none is left when this one's window has gone
  }
}

void Base::SpawnVfx() {
  // Only an effect that really starts renews the time: with a cooldown of 0.1 and hits at 1.00,
  // 1.05 and 1.12, the first and the third show one.
  if (!vfxOnFinish || Time::Real() <= _lastVfxSpawn + vfxCooldown) return;
  _lastVfxSpawn = Time::Real();
  Ref<SceneObject> effect = Instantiate(vfxOnFinish, &Area());
  effect->SetName(Format("VFX_{0}", Random::Effects().Range(10000, 100000)));
  effect->transform().SetLocalScale(Vec3(1));
  effect->transform().SetPosition(vfxTarget ? vfxTarget->Position() : CurrencyFinish->Position());
  Destroy(effect, vfxDestroyTime);
}

void Base::CurrencyFinishAnimation() {
  // A second punch would take the swollen size for the normal one: from 100 the finish grows to
  // 220 and returns to 100, but started at 220 it would end at 220.
  if (_currencyFinishPunchAnimaSequence && _currencyFinishPunchAnimaSequence->IsRunning()) return;
  RectTransform* finish = &*CurrencyFinish;
  auto resize = [finish](Vec2 size, float seconds) {
    return Tween::To(
        finish, [finish] { return finish->SizeDelta(); }, [finish](Vec2 now) { finish->SetSizeDelta(now); },
        size, seconds);
  };
  const Vec2 size = finish->SizeDelta();
  _currencyFinishPunchAnimaSequence =
      Sequence::Make(finish)->Append(resize(size * 2.2f, 0.05f))->Append(resize(size, 0.2f));
}

Task<> Base::PlayCurrencyAndWait(int count, float minDuration, CancelToken cancellationToken) {
  constexpr float deliveryTimeoutMargin = 0.5f;
  // Shared, because icons may still land and count after the time limit has ended this task.
  auto delivered = std::make_shared<int>(0);
  PlayCurrency(count, {this, [delivered] { ++*delivered; }});
  // The slowest icon needs the whole scatter time and then the flight: with a duration of 1 and a
  // multiplier of 0.5 that is 1.5, and 2 with the margin.
  const float longest =
      std::max(minDuration, (CurrencySpawnDurationMultiplier + 1) * CurrencyAnimationDuration) +
      deliveryTimeoutMargin;
  float elapsed = 0;
  while (elapsed < longest && (elapsed < minDuration || *delivered < count)) {
    co_await NextFrame(Point::Update, cancellationToken);
    elapsed += Time::Step();
  }
}

// ---- With a picture ----

Ref<RectTransform> CurrencyAnimator::Spawn() {
  Ref<Image> image;
  while (!image && !_imagePool.empty()) {  // some have ended with their window
    image = _imagePool.front();
    _imagePool.pop_front();
  }
  if (!image) {
    const std::string name = Format("Image_{0}", Random::Effects().Range(10000, 100000));
    image = SceneObject::MakeRect(name)->Add<Image>();
    image->raycastTarget = false;
  }
  // A reused image is inactive and may have shrunk to 0 in the staged flight, so its state is set
  // anew.
  image->rect().SetParent(&Area(), false);
  image->rect().SetSizeDelta(CurrencyImageSize);
  image->rect().SetLocalScale(Vec3(1));
  image->sprite = CurrencyImage;
  image->sceneObject().SetActive(true);
  return &image->rect();
}
void CurrencyAnimator::Return(const Ref<RectTransform>& icon) {
  // An icon may land after OnDestroy has gone through the pool; put there now, it would be left
  // behind.
  if (Destroyed()) return Destroy(&icon->sceneObject());
  icon->sceneObject().SetActive(false);
  _imagePool.push_back(icon->Get<Image>());
}
void CurrencyAnimator::OnDestroy() {
  for (const Ref<Image>& image : _imagePool) {
    if (image) Destroy(&image->sceneObject());
  }
}

// ---- In stages ----

void CurrencyAnimatorLevelCompletedReward::PlayCurrency(int count, const Action<>& onDelivered) {
  Random& chance = Random::Effects();
  // One call for the whole batch, after the last icon, where the plain flight reports each; a
  // count of 0 reports nothing.
  auto left = std::make_shared<int>(count);
  // With 1.2 seconds and 3 cycles, each takes 0.4: the settling is the first, and the loops get
  // the other two.
  const float hover = hoveringTime / float(hoveringCycles);
  for (int i = 0; i < count; ++i) {
    Ref<RectTransform> icon = Spawn();
    const Vec3 place = StartPlace() + Vec3(chance.InsideUnitCircle() * CurrencySpawnRadius, 0);
    icon->SetLocalPosition(place);
    icon->SetLocalScale(Vec3(0));
    auto rise = [&](float by, float seconds, Ease ease) {
      return Tween::Move(*icon, place + Vec3(0, by, 0), seconds)->SetEase(ease);
    };
    auto scale = [&](float to, float seconds, Ease ease) {
      return Tween::Scale(*icon, to, seconds)->SetEase(ease);
    };
    // The move runs beside the sequence, because the finish is looked up only when the flight
    // begins. The two halves of scaling that follow last as long as the move, so arrive comes when
    // it ends. Without a finish the icon shrinks where it is and still counts.
    Action<> fly = {Keep(this), [=, this] {
                      if (!CurrencyFinish) return;
                      const Vec2 aside = Random::Effects().InsideUnitCircle() * currencyTargetRadius;
                      Tween::Move(*icon, FinishPlace() + Vec3(aside, 0), CurrencyAnimationDuration)
                          ->SetEase(Ease::InOutCubic);
                    }};
    Action<> arrive = {Keep(this), [=, this] {
                         Arrive(icon);
                         if (--*left == 0) onDelivered();
                       }};
    Sequence::Make(icon)
        ->AppendInterval(appearingInterval * float(i))
        ->Append(scale(appearingScale, appearingTime, Ease::OutBack))
        ->Join(rise(20, appearingTime, Ease::OutBack))
        ->Append(rise(0, hover, Ease::OutSine))
        ->Append(rise(10, hover, Ease::InOutSine)->SetLoops(hoveringCycles - 1, true))
        ->AppendCallback(fly)
        ->Append(scale(1, CurrencyAnimationDuration / 2, Ease::OutExpo))
        ->Append(scale(0, CurrencyAnimationDuration / 2, Ease::InSine))
        ->AppendCallback(arrive);
  }
}

}  // namespace Ortavia::UI
