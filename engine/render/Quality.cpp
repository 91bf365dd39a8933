/*
 * Keeps one set of picture settings for the whole program and holds what is set within its range.
 */
#include "engine/render/Quality.h"

#include "engine/core/Static.h"

namespace engine {

namespace {

struct Settings {
  int level = 3, shaderDetail = std::numeric_limits<int>::max();
  bool hasShadows = true;
};
Static<Settings> settings;

}  // namespace

int Quality::Level() { return settings->level; }
void Quality::SetLevel(int level) {
  settings->level = std::clamp(level, 0, 3);
  // Each call overwrites the shadow switch, even when the level stays the same, so a choice made
  // with SetHasShadows has to come after it.
  settings->hasShadows = settings->level >= 1;
}

const char* Quality::LevelName() {
  static const char* const names[] = {"Low", "Medium", "High", "Ultra"};
  return names[Level()];
}

bool Quality::HasShadows() { return settings->hasShadows; }
void Quality::SetHasShadows(bool has) { settings->hasShadows = has; }

int Quality::ShaderDetail() { return settings->shaderDetail; }
void Quality::SetShaderDetail(int detail) { settings->shaderDetail = std::max(detail, 0); }

}  // namespace engine
