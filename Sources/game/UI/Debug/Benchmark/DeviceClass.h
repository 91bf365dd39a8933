// How strong a phone is, and what may be asked of it.
#pragma once

namespace engine {
struct DeviceProfile;
}

namespace Ortavia::Velodash::Benchmark {

enum class DeviceTier { Low = 0, Mid = 1, High = 2 };

struct VerdictThresholds {
  float FpsBad, FpsWarn, OnePercentBad, OnePercentWarn;
  int HitchesBad, FreezesWarn;
  float RamWarnMB, RamBadMB, FrameTimeWarnMs;
};

/// What a track may have.
struct SceneBudgets {
  int MeshRenderers, Vertices, Triangles, ParticleSystems, MaxParticles, MeshColliders, MeshColliderVerts,
      UniqueMaterials, Lights, ReflectionProbes;
  float TextureMemoryMB;
};

struct DeviceClass {
  DeviceTier tier;
  const char* name;
  VerdictThresholds thresholds;
  SceneBudgets budgets;

  /// From 0 to 12.
  static int Score(const engine::DeviceProfile& device);
  static const DeviceClass& Of(const engine::DeviceProfile& device);
};

}  // namespace Ortavia::Velodash::Benchmark
