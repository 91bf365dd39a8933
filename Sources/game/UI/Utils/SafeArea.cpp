/*
 * Turns the screen's safe area into anchors, and stretches backgrounds back over what that leaves
 * free. The base compares area and screen size in each late update and calls Refresh only on a
 * change. The fitter then sets its anchors and fires Refreshed, on which compensators work out
 * their offsets from it.
 */
#include "Sources/game/UI/Utils/SafeArea.h"

#include "engine/host/Screen.h"

using engine::Vec2;

namespace Ortavia::UI {

REFLECT(SafeAreaBaseBehaviour) { BASE(UiComponent); }
REFLECT(SafeAreaFitter) {
  BASE(SafeAreaBaseBehaviour);
  FIELD(ignoreBottom);
  FIELD(ignoreSides);
  FIELD(minAnchorRestriction);
  FIELD(maxAnchorRestriction);
}
REFLECT(SafeAreaCompensator) {
  BASE(UiComponent);
  FIELD(safeAreaFitter);
  FIELD(compensationMode);
}

void SafeAreaBaseBehaviour::Check() {
  const engine::Rect safeArea = engine::Screen::SafeArea();
  const Vec2 screen = engine::Screen::Size();
  if (safeArea == lastSafeArea && screen == lastScreen_) return;
  lastSafeArea = safeArea;
  lastScreen_ = screen;
  Refresh();
}

void SafeAreaFitter::Refresh() {
  const engine::Rect safeArea = engine::Screen::SafeArea();
  const Vec2 screen = engine::Screen::Size();
  // As parts of the screen: an area from 100 to 1900 on a height of 2000 gives 0.05 and 0.95.
  Vec2 min = safeArea.Min() / screen, max = safeArea.Max() / screen;
  if (ignoreBottom) min.y = 0;
  if (ignoreSides) min.x = 0, max.x = 1;
  rect().SetAnchors(glm::min(min, minAnchorRestriction), glm::max(max, maxAnchorRestriction));
  Refreshed();
}

void SafeAreaCompensator::OnEnable() {
  listens_.To<&SafeAreaCompensator::Refresh>(safeAreaFitter->Refreshed, this);
  // The fitter may have fired before this one listened.
  Refresh();
}
void SafeAreaCompensator::OnDisable() { listens_.Clear(); }
void SafeAreaCompensator::Refresh() {
  // Each refresh starts from these first offsets; otherwise the shifts would add up.
  if (!first_) first_ = {rect().OffsetMin(), rect().OffsetMax()};
  const engine::RectTransform& fitter = safeAreaFitter->rect();
  const float height = fitter.Size().y;
  const float screen = height / (fitter.AnchorMax().y - fitter.AnchorMin().y);
  if (compensationMode == SafeAreaCompensationMode::Top) {
    rect().SetOffsets(first_->min, first_->max + Vec2(0, screen - height));
  } else if (compensationMode == SafeAreaCompensationMode::Bottom) {
    // A fitter 1800 high between 0.05 and 0.95 means a screen of 2000, so the lower edge goes down
    // by 100.
    rect().SetOffsets(first_->min - Vec2(0, screen * fitter.AnchorMin().y), first_->max);
  }
}

}  // namespace Ortavia::UI
