// Names and numbers that many parts of the game share.
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/animation/Animator.h"
#include "engine/render/Material.h"
#include "engine/scene/Layers.h"

namespace Ortavia::Velodash {

struct Constants {
  static constexpr float ReferenceScreenWidth = 1080, ReferenceScreenHeight = 1920;
  // Follows from the reference size: 1080 / 1920 = 0.5625, and the ratio below is its inverse,
  // 1920 / 1080. Change all four together.
  static constexpr float DefaultScreenAspect = 0.5625f;  // width / height
  static constexpr float DefaultHeightToWidthRatio = 1.7777778f;
  static constexpr float LongLabelWidth = 350;
  // Also the number of bits in a uint32_t, the type of the layer masks below.
  static constexpr int NumberOfUnityLayers = 32;
  static constexpr float RaceTrackShadowMapUnitsPerPixel = 0.5f;
  static constexpr std::string_view MainSceneName = "MainScene";
  // Ends in a slash, like the other folders and roots here, so that a name can be appended as it
  // is.
  static constexpr std::string_view ParametersFolderPath = "Parameters/";
  static constexpr std::string_view PlayerCarPrefabAddress = "PlayerCar";
  static constexpr std::string_view PlayerCarForGaragePrefabAddress = "PlayerCar_Garage";
  static constexpr std::string_view AICarTemplatePrefabAddress = "AICarTemplate";
  static constexpr std::string_view VFXResourcesFolderPath = "VFX/";
  static constexpr std::string_view UIScreensAddressRoot = "UI/Screen/";
  static constexpr std::string_view OtherUIPrefabsAddressRoot = "UI/Prefabs/";
  // A function, as the id is made from the name when called, unlike the constexpr texts above.
  static engine::PropertyId ColorPropertyID() { return "_Color"; }

  // The previews of cars in windows have layers of their own.
  static int PitstopSceneLayer() { return engine::LayerByName("PitstopRender"); }
  // Looked up by name on each call, so the name must match the project's layer exactly.
  static int GarageSceneLayer() { return engine::LayerByName("GarageRender"); }
  static int OfferRenderSceneLayer() { return engine::LayerByName("OfferRender"); }
};

struct Tags {
  static constexpr std::string_view Wall = "Wall", Vehicle = "Vehicle";
};

// A layer is an index, a mask a set of bits: layer 8 is the mask 1 << 8 = 256. The two convert
// into each other silently, so a mix-up compiles and picks other layers.
struct RaycastMasksAndLayers {
  static int ObstacleTriggerLayer() { return engine::LayerByName("ObstacleTrigger"); }
  static uint32_t ObstacleTriggerLayerMask() { return engine::LayerMask({"ObstacleTrigger"}); }
  static int RoadLayer() { return engine::LayerByName("Road"); }
  static uint32_t RoadLayerMask() { return engine::LayerMask({"Road"}); }
  // Has two bits set, so a raycast with it can hit either layer.
  static uint32_t RoadAndDefaultLayerMask() { return engine::LayerMask({"Road", "Default"}); }
  static int VehicleLayer() { return engine::LayerByName("Vehicle"); }
};

struct AnimationParameters {
  // The hash stands for the exact spelling, so renaming the parameter in an animator breaks the
  // link without an error from the compiler.
  static int Speed() { return engine::Animator::Hash("Speed"); }
};

}  // namespace Ortavia::Velodash
