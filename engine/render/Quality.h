// How much the picture may cost.
#pragma once

namespace engine {

class Quality {
 public:
  /// 0, the lowest, to 3. From 1 edges are smooth and things throw shadows, from 2 wet roads mirror.
  static int Level();
  static void SetLevel(int level);
  static const char* LevelName();

  /// As the level has it, until somebody says otherwise.
  static bool HasShadows();
  static void SetHasShadows(bool has);

  /// Shaders that ask for more are left out, and renderers that have nothing else with them.
  /// The largest number at the start.
  static int ShaderDetail();
  static void SetShaderDetail(int detail);
};

}  // namespace engine
