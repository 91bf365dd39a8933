/*
 * Lays out the entries of the start screen in columns and tells whether a touch belongs to them.
 * Arrange picks a common scale from the number of entries and the height at hand, then fills the
 * column at the edge and goes on inward. Entries gives the list both for placing and for the touch
 * test, so an entry that gets a place also answers touches.
 */
#include "Sources/game/Screens/StartScreenEntries.h"

#include "engine/scene/Destruction.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(StartScreenEntries) {
  BASE(LayoutGroup);
  FIELD(step);
  FIELD(smallest);
  FIELD(innerHeight);
}

std::vector<engine::RectTransform*> StartScreenEntries::Entries() const {
  std::vector<engine::RectTransform*> entries;
  for (engine::RectTransform* item : Items()) {
    // Equal anchors mean an item of fixed size, which is itself an entry. Anchors that differ mean
    // a holder, whose direct children count if they are active and not about to be destroyed.
    if (item->AnchorMin() == item->AnchorMax()) {
      entries.push_back(item);
      continue;
    }
    for (const auto& child : item->Children()) {
      if (child->ActiveSelf() && !engine::Destruction::IsDue(*child))
        entries.push_back(static_cast<engine::RectTransform*>(&child->transform()));
    }
  }
  return entries;
}

void StartScreenEntries::Arrange(int axis) {
  const std::vector<engine::RectTransform*> entries = Entries();
  if (entries.empty()) return;
  const engine::Vec2 size = entries[0]->Size(), gap = step - size;
  // The last entry needs no gap after it. With a step of 215 and a height of 190 the gap is 25, so
  // 5 entries want 5 * 215 - 25 = 1050; a height of 945 then gives a scale of 0.9.
  const float wanted = float(entries.size()) * step.y - gap.y;
  const float scale = std::clamp(rect().Size().y / wanted, smallest, 1.f);
  transform().SetLocalScale(engine::Vec3(scale));
  auto rowsIn = [&](float height) {
    // Height is divided by the scale because entries are placed in unscaled units. With 6 such
    // entries in 840 the scale stops at 0.84: the first column takes floor(1025 / 215) = 4 rows,
    // the next one, 504 high, takes 2. The small addend keeps a row that fits exactly from being
    // lost to rounding.
    return std::max(1, engine::FloorToInt((height / scale + gap.y) / step.y + 0.001f));
  };
  const bool isLeft = rect().Pivot().x < 0.5f;
  int column = 0, row = 0, rows = rowsIn(rect().Size().y);
  for (engine::RectTransform* entry : entries) {
    if (row == rows) ++column, row = 0, rows = rowsIn(rect().Size().y * innerHeight);
    const float inward = float(column) * step.x;
    if (axis == 0) Place(*entry, 0, isLeft ? inward : rect().Size().x - size.x - inward, size.x);
    if (axis == 1) Place(*entry, 1, float(row) * step.y, size.y);
    ++row;
  }
}

bool StartScreenEntries::IsTouchedAt(engine::Vec2 screenPoint) const {
  return std::ranges::any_of(Entries(), [&](const engine::RectTransform* entry) {
    // Measured in the entry's own space, so the zone shrinks along with the scale. Half a step to
    // each side lets neighbouring zones meet without a dead strip between them.
    const engine::Vec3 local = entry->PointToLocal(engine::Vec3(screenPoint, 0));
    const engine::Vec2 fromCenter = engine::Vec2(local) - entry->Rect().Center();
    return glm::all(glm::lessThanEqual(glm::abs(fromCenter), step / 2.f));
  });
}

}  // namespace Ortavia::Velodash
