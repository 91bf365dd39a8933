/*
 * Moves an arrow back and forth over a row of sectors and tells a callback which one it has
 * reached. Initialize fits the row to the multipliers and must come before Play, which builds one
 * looping sequence of steps with a hold at either end. Each step moves the arrow through
 * PlaceArrow and hands over to LightSector, which recolours, pulses and reports. Stop ends both
 * the sequence and the short pulses.
 */
#include "Sources/game/Screens/LevelCompleteScreen/BonusMeterAnimation.h"

#include "engine/core/Format.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BonusMeterSector) {
  BASE(Component);
  FIELD(section);
  FIELD(amountLabel);
}
REFLECT(BonusMeterAnimation) {
  BASE(Component);
  FIELD(arrow);
  FIELD(rewardAmountLabel);
  FIELD(sectorPrefab);
  FIELD(useUnscaledTime);
  FIELD(edgeHoldDuration);
  FIELD(stepDuration);
  FIELD(edgeStepDuration);
  FIELD(sectorActivationProgress);
  FIELD(arrowEase);
  FIELD(edgeArrowEase);
  FIELD(colorDuration);
  FIELD(activeSectionColor);
  FIELD(inactiveSectionColor);
  FIELD(activeTextColor);
  FIELD(inactiveTextColor);
  FIELD(textPunchDuration);
  FIELD(amountTextPunchScale);
  FIELD(rewardTextPunchScale);
  FIELD(arrowLimitSoundDelay);
  FIELD(arrowClickSound);
  FIELD(arrowLimitSound);
}

using Meter = BonusMeterAnimation;

void Meter::Initialize(const std::vector<float>& multipliers, const Action<int>& callback) {
  Stop();
  // The prefab itself serves as the first sector, so three multipliers need only two copies.
  while (sectors.size() < multipliers.size())
    sectors.push_back(sectors.empty() ? sectorPrefab
                                      : Instantiate(sectorPrefab, sectorPrefab->transform().Parent()));
  // One sector is kept even for an empty list, because it is the prefab that later copies are made
  // from.
  while (sectors.size() > std::max<size_t>(multipliers.size(), 1)) {
    DestroyNow(&sectors.back()->sceneObject());
    sectors.pop_back();
  }
  for (size_t i = 0; i < multipliers.size(); ++i)
    sectors[i]->amountLabel->SetValue(Format("<size=75%>×</size>{0}", multipliers[i]));
  onSectorChanged = callback;
  // No sector counts as lit now, so LightSector(0) below gets past its early return and reports.
  // With no multipliers the -1 remains, and Play does nothing.
  activeSectorIndex = -1;
  if (multipliers.empty()) return;
  PlaceArrow(0, 0, 1);
  LightSector(0, true);
}

void Meter::PlaceArrow(int from, int to, float way) {
  auto place = [this](int index) {
    // The centre goes through world space into the space of the arrow's parent, so arrow and
    // sectors need not share a parent.
    const RectTransform& section = sectors[size_t(index)]->section->rect();
    return arrow->Parent()->PointToLocal(section.PointToWorld(Vec3(section.Rect().Center(), 0))).x;
  };
  Vec3 position = arrow->LocalPosition();
  position.x = std::lerp(place(from), place(to), way);
  arrow->SetLocalPosition(position);
}

void Meter::LightSector(int index, bool instantly) {
  // A step calls this on each tick past its threshold. Only the first call gets through, so
  // colours, sound and callback come once per change.
  if (index == activeSectorIndex) return;
  activeSectorIndex = index;
  // Punch sizes its pulse by the label's current scale, so running pulses are brought to their end
  // before new ones start.
  for (const Ref<Tween>& pulse : std::exchange(pulses_, {})) pulse->Complete();
  auto paint = [&](Graphic& graphic, Color to) {
    if (instantly || colorDuration <= 0) return void(graphic.color = to);
    pulses_.push_back(Tween::Make(&graphic, colorDuration, [&graphic, from = graphic.color, to](float way) {
                        graphic.color = Lerp(from, to, way);
                      })->SetUnscaled(useUnscaledTime));
  };
  for (int i = 0; i < std::ssize(sectors); ++i) {
    const bool isLit = i == index;
    paint(*sectors[size_t(i)]->section, isLit ? activeSectionColor : inactiveSectionColor);
    paint(*sectors[size_t(i)]->amountLabel, isLit ? activeTextColor : inactiveTextColor);
  }
  if (!instantly) {
    Punch(*sectors[size_t(index)]->amountLabel, amountTextPunchScale);
    if (rewardAmountLabel) Punch(*rewardAmountLabel, rewardTextPunchScale);
    arrowClickSound.Play();
  }
  onSectorChanged(index);
}

void Meter::Punch(Text& label, float scale) {
  pulses_.push_back(
      Tween::PunchScale(label.transform(), label.transform().LocalScale() * scale, textPunchDuration, 1, 0.4f)
          ->SetUnscaled(useUnscaledTime));
}

void Meter::AppendStep(int from, int to) {
  // What counts is where the step arrives: with five sectors, 3 to 4 and 1 to 0 are edge steps,
  // but 0 to 1 is not.
  const bool isEdge = to == 0 || to == std::ssize(sectors) - 1;
  const float seconds = isEdge ? edgeStepDuration : stepDuration;
  const Ease ease = isEdge ? edgeArrowEase : arrowEase;
  sequence->Append(Tween::Make(this, seconds, [=, this](float way) {
                     // The tween runs linearly and the ease bends only the arrow's path. So a
                     // sector lights up by time: at 0.65 of 0.24 s, after about 0.16 s.
                     PlaceArrow(from, to, Eased(ease, way));
                     if (way >= sectorActivationProgress) LightSector(to, false);
                   })->SetEase(Ease::Linear));
}

void Meter::AppendEnd() {
  // The sound falls within the hold: with 0.1 and 0.55 it comes after 0.1 s, and 0.45 s remain. A
  // sound delay longer than the hold stretches the hold.
  sequence->AppendInterval(arrowLimitSoundDelay)
      ->AppendCallback({this, [this] { arrowLimitSound.Play(); }})
      ->AppendInterval(std::max(edgeHoldDuration - arrowLimitSoundDelay, 0.f));
}

void Meter::Play() {
  Stop();
  if (activeSectorIndex < 0) return;
  const int last = int(sectors.size()) - 1;
  PlaceArrow(0, 0, 1);
  // Returns at once right after Initialize. On a restart from another sector it brings light and
  // callback back to where the arrow stands.
  LightSector(0, true);
  sequence = Sequence::Make(this);
  for (int i = 1; i <= last; ++i) AppendStep(i - 1, i);
  AppendEnd();
  // The way back ends on sector 0, where the next loop begins, so the arrow doesn't jump.
  for (int i = last; i > 0; --i) AppendStep(i, i - 1);
  AppendEnd();
  sequence->SetLoops(-1)->SetUnscaled(useUnscaledTime);
}

void Meter::SetPaused(bool paused) {
  if (sequence) paused ? sequence->Pause() : sequence->Play();
}

void Meter::Stop() {
  if (sequence) std::exchange(sequence, nullptr)->Kill();
  // Completed and not killed, so that no label or section is left halfway between two colours or
  // scales.
  for (const Ref<Tween>& pulse : std::exchange(pulses_, {})) pulse->Complete();
}

}  // namespace Ortavia::Velodash
