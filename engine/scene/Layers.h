// The 32 layers of scene objects. Which of them meet in physics stands in physics/Physics.h.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The game names its layers when it starts, in LoadStage::Registration. Layer 0 is "Default" without it.
void NameLayers(std::vector<std::string> names);
int LayerByName(std::string_view name);  // KeyError for an unknown one
const std::string& LayerName(int layer);

/// Layers as a mask: 1 << layer, joined.
uint32_t LayerMask(std::initializer_list<std::string_view> names);

}  // namespace engine
