/*
 * Owns the one shared RenderWorld and hands out levels of detail.
 */
#include "engine/render/RenderWorld.h"

#include "engine/core/Static.h"

namespace engine {

RenderWorld& RenderWorld::Get() {
  static Static<RenderWorld> world;
  return *world;
}

void RenderWorld::ChooseLevels(Vec3 eye) {
  // Renderers under no group keep these defaults: seen, with nothing dissolved.
  for (Renderer* renderer : renderers_) renderer->lod_ = {};
  for (LodGroup* group : groups_) group->Choose(eye);
}

}  // namespace engine
