// Places on the interface, as people write them.
#pragma once

#include "engine/json/Value.h"
#include "engine/scene/RectTransform.h"

namespace engine {

/// "stretch" fills the parent. In full, and each member may be left out:
///
///   { "anchor": "top left", "position": [20, -10], "size": [300, 80], "pivot": [0, 1], "margin": 20 }
///
/// With a size and no anchor it lies in the middle. An anchor is made of left, right, top, bottom and center,
/// and of wide and tall for the whole width or height; or it is [x, y], or [[x, y], [x, y]] for both corners.
/// The pivot lies on the anchor if nothing else is said. A margin keeps off the edges that the anchor
/// touches: a number, or [left, bottom, right, top].
void ReadRectangle(const json::Value& json, RectTransform& place);

}  // namespace engine
