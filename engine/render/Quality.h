// How much the picture may cost.
#pragma once

#include <string>

#include "engine/core/Maths.h"

namespace engine {

class Quality {
 public:
  /// 0, the lowest, to 3. From 1 edges are smooth, from 2 wet roads mirror and things throw shadows.
  static int Level();
  static void SetLevel(int level);
  static const char* LevelName();

  /// Shaders that ask for more are left out, and renderers that have nothing else with them.
  static int ShaderDetail();
  static void SetShaderDetail(int detail);

  /// Of the 3D picture, at most; the interface stays as sharp as the window. Zero: as the window.
  static Vec2 Resolution();
  static void SetResolution(Vec2 pixels);
};

/// Draws the scene as it is now and writes it as a PNG. Throws an Error when there is no picture, or no place
/// for the file.
void Screenshot(const std::string& path);

}  // namespace engine
