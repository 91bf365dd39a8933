/*
 * Enters a light into the RenderWorld when it is activated and takes it out when deactivated;
 * destruction also lets go of the object its shadows follow.
 */
#include "engine/render/Light.h"

#include "engine/render/RenderWorld.h"

namespace engine {

REFLECT(Light) {
  BASE(Component);
  FIELD(kind);
  FIELD(color);
  FIELD(strength);
  FIELD(range);
  FIELD(castsShadow);
  FIELD(shadowResolution);
  FIELD(shadowFocus);
  FIELD(shadowAhead);
  FIELD(shadowBehind);
  FIELD(shadowAside);
}

void Light::Activated() { RenderWorld::Get().Enter(*this); }
void Light::Deactivated() { RenderWorld::Get().Leave(*this); }
void Light::OnDestroy() { shadowFocus = nullptr; }

}  // namespace engine
