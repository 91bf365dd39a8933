// A texture that wanders, and a colour that changes, for what stands beside the road.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Maths.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace Ortavia {

class TileMove : public engine::Component, public ::IUpdatable {
 public:
  int MaterialID = 0;
  std::string TileShaderMapName = "_MainTex";
  engine::Vec2 SpeedUV{0};
  bool ChangeColor = true;
  bool RandomColor = false;  // through all hues; else to and fro between those of the two colours
  engine::Color Color_1, Color_2;
  std::string ShaderColorName = "_BaseColor";
  float ChangeColorSpeed = 0;
  bool IgnoreMaterialAlpha = false;

  void UpdateObject(float) override;
  bool CanBeRemovedFromUpdate() override { return false; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Cache();
  engine::Ref<engine::Material> m_Material;  // a copy for this renderer
  engine::PropertyId m_Place;                // of the texture: its tiling, and how far it has wandered
  engine::Vec2 m_Tiling{1};
  engine::Color m_OriginalColor;
  float m_MinHue = 0, m_MaxHue = 0;
  REFLECTED(TileMove);
};

}  // namespace Ortavia
