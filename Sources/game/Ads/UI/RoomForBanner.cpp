/*
 * Each late update turns the banner's height in pixels into canvas units and uses it as the lower
 * offset of the rectangle.
 */
#include "Sources/game/Ads/UI/RoomForBanner.h"

#include "Sources/game/Ads/AdsController.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Canvas.h"

namespace Ortavia::Velodash {

REFLECT(RoomForBanner) { BASE(Component); }

void RoomForBanner::OnLateUpdate() {
  if (!The::AdsController()) return;
  const float pixels = The::AdsController()->BannerScreenRect().height;
  if (pixels == 0 && height_ == 0) return;
  auto& rect = static_cast<engine::RectTransform&>(transform());
  const float height = pixels / engine::Canvas::Above(rect)->ScaleFactor();
  // Offsets are set only on a change: 150 pixels at a scale of 2 give 75 units, and 0 takes the
  // room away again.
  if (std::exchange(height_, height) != height) rect.SetOffsets({0, height}, {0, 0});
}

}  // namespace Ortavia::Velodash
