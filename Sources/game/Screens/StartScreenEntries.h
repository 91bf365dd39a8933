// Where the ways into the features stand on the start screen.
#pragma once

#include "engine/ui/Layout.h"

namespace Ortavia::Velodash {

/// Entries of one size, down an edge of the screen. When there are many they shrink, and then go on in
/// columns further in, which end above the car. A child that stretches is no entry, but holds some.
class StartScreenEntries : public engine::LayoutGroup {
 public:
  engine::Vec2 step{225, 215};  // from one to the next
  float smallest = 0.84f;       // a thumb still hits them
  float innerHeight = 0.6f;     // of the first column's

  engine::SizeWish Wish(int) override { return {}; }
  void Arrange(int axis) override;
  /// Also right beside an entry: who misses it doesn't mean the road.
  bool IsTouchedAt(engine::Vec2 screenPoint) const override;

 private:
  std::vector<engine::RectTransform*> Entries() const;
  REFLECTED(StartScreenEntries);
};

}  // namespace Ortavia::Velodash
