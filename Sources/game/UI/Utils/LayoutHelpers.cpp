/*
 * Adjusts layouts to what they hold and picks sprites at random. The padding and the grid height
 * are worked out anew in each late update, so they follow children that come, go or are switched,
 * with nobody having to report it. The row refresh runs when enabled or when called.
 */
#include "Sources/game/UI/Utils/LayoutHelpers.h"

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(LayoutPaddingPreset::Preset) {
  FIELD(left);
  FIELD(right);
  FIELD(top);
  FIELD(bottom);
  FIELD(childCount);
}
REFLECT(LayoutPaddingPreset) {
  BASE(UiComponent);
  FIELD(presets);
}
REFLECT(HorizontalLayoutGroupForceRefresh) {
  BASE(UiComponent);
  FIELD(targetLayoutGroup);
}
REFLECT(GridAutosizer) {
  BASE(UiComponent);
  FIELD(columnCount);
  FIELD(ignoreChildCount);
}
REFLECT(UIImageSpriteRandomizer) {
  BASE(Component);
  FIELD(image);
  FIELD(sprites);
}

void LayoutPaddingPreset::OnLateUpdate() {
  const auto active =
      std::ranges::count_if(transform().Children(), [](const auto& child) { return child->ActiveInTree(); });
  // The count must match exactly, and the first of several equal presets wins. Without a match the
  // last padding stays, and the warning is repeated with each update.
  const auto preset = std::ranges::find(presets, int(active), &Preset::childCount);
  if (preset == presets.end()) {
    engine::LogWarning(engine::Format("No preset found for {0} active children in {1}", active, Name()));
    return;
  }
  Get<engine::LayoutGroup>()->padding =
      engine::Vec4(preset->left, preset->top, preset->right, preset->bottom);
}

void HorizontalLayoutGroupForceRefresh::Refresh() {
  engine::Ref<engine::ListLayout> group = targetLayoutGroup ? targetLayoutGroup : Get<engine::ListLayout>();
  if (group) engine::Layout::RebuildNow(group->transform());
}

void GridAutosizer::OnLateUpdate() {
  const engine::GridLayout& grid = *Get<engine::GridLayout>();
  const int cells = std::max(transform().ChildCount() - ignoreChildCount, 0);
  // Rounds up, so a partly filled row counts: 5 cells in 2 columns give (5 + 1) / 2 = 3 rows. At
  // least one column is assumed, which avoids a division by zero.
  const int columns = std::max(columnCount, 1), rows = (cells + columns - 1) / columns;
  // Gaps lie only between rows: 3 rows of 100 with a spacing of 10 and a padding of 20 above and
  // below need 40 + 300 + 20 = 360.
  Get<engine::LayoutElement>()->preferredHeight = grid.padding.y + grid.padding.w +
                                                  grid.cellSize.y * float(rows) +
                                                  grid.spacing.y * float(std::max(rows - 1, 0));
}

void UIImageSpriteRandomizer::OnEnable() {
  if (!sprites.empty()) image->sprite = engine::Random::Effects().Pick(sprites);
}

}  // namespace Ortavia::UI
