/*
 * Scrolls a texture and shifts a colour's hue on a private copy of one renderer material. The
 * first enabling builds that copy and reads its tiling, colour and hue range. After that, each
 * call on the LateUpdate layer writes those effects that are switched on.
 */
#include "Sources/Common/Animations/TileMove.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/host/Time.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"

using namespace engine;

namespace Ortavia {

REFLECT(TileMove) {
  BASE(Component);
  FIELD(MaterialID);
  FIELD(TileShaderMapName);
  FIELD(SpeedUV);
  FIELD(ChangeColor);
  FIELD(RandomColor);
  FIELD(Color_1);
  FIELD(Color_2);
  FIELD(ShaderColorName);
  FIELD(ChangeColorSpeed);
  FIELD(IgnoreMaterialAlpha);
}

void TileMove::OnEnable() {
  if (!m_Material) Cache();
  AddToUpdate(EUpdateLayer::LateUpdate, Ref<::IUpdatable>(this));
}
void TileMove::OnDisable() { RemoveFromUpdate(EUpdateLayer::LateUpdate, Ref<::IUpdatable>(this)); }

void TileMove::Cache() {
  Ref<Renderer> renderer = Get<Renderer>();
  m_Material = New<Material>(*renderer->GetMaterial(MaterialID));
  renderer->SetMaterial(m_Material, MaterialID);
  m_Place = TileShaderMapName + "_ST";
  const bool isTiled = m_Material->Values().Has(m_Place) || m_Material->GetShader()->Find(m_Place);
  m_Tiling = isTiled ? Vec2(m_Material->Vector(m_Place)) : Vec2(1);
  if (!m_Material->GetShader()->Find(ShaderColorName)) {
    ChangeColor = false;
    return;
  }
  m_OriginalColor = m_Material->GetColor(ShaderColorName);
  // The braced list makes std::minmax return values, not references to temporaries.
  std::tie(m_MinHue, m_MaxHue) = std::minmax({Color_1.ToHsv().x, Color_2.ToHsv().x});
}

void TileMove::UpdateObject(float) {
  double time = Time::Game();
  if (!Same(SpeedUV, Vec2(0))) {
    auto offset = [&](float speed) {
      double whole;
      // Whole turns are dropped before the cast to float, which keeps precision as time grows:
      // 100.5 seconds at speed -0.5 make 50.25, so the offset is -0.25.
      return float(std::copysign(std::modf(time * std::abs(speed), &whole), speed));
    };
    m_Material->Values().SetVector(m_Place, Vec4(m_Tiling, offset(SpeedUV.x), offset(SpeedUV.y)));
  }
  if (!ChangeColor || ChangeColorSpeed == 0) return;
  Vec3 hsv = m_Material->GetColor(ShaderColorName).ToHsv();
  // The random branch builds on the hue already in the material, so it advances per call; the
  // other follows game time, and at speed 50 takes 2 seconds one way.
  hsv.x = RandomColor ? Repeat(hsv.x + ChangeColorSpeed * 0.0001f, 1)
                      : Lerp(m_MinHue, m_MaxHue, PingPong(float(time * ChangeColorSpeed * 0.01), 1));
  Color color = Color::FromHsv(hsv.x, hsv.y, hsv.z);
  color.a = IgnoreMaterialAlpha ? 1 : m_OriginalColor.a;
  m_Material->Values().SetColor(ShaderColorName, color);
}

}  // namespace Ortavia
