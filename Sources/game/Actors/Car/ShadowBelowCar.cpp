/*
 * Fades the patch as the car tilts, so that it keeps its strength on the road's slopes.
 */
#include "Sources/game/Actors/Car/ShadowBelowCar.h"

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ShadowBelowCar) { BASE(Component); }

void ShadowBelowCar::OnLateUpdate() {
  constexpr float strength = 0.9f;
  static const PropertyId color = "_BaseColor";
  // The steepest roads lean by 30 degrees.
  const float alpha = strength * InverseLerp(0.75f, 0.86f, transform().Up().y);
  // At an up.y of 0.805 alpha is 0.45; the override is written only when that changes.
  if (alpha == alpha_) return;
  alpha_ = alpha;
  if (!patch_) patch_ = Get<MeshRenderer>();
  patch_->Overrides().SetColor(color, {1, 1, 1, alpha});
}

}  // namespace Ortavia::Velodash
