// For test scenes: single things that the game leaves to its engine.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash::Tests {

/// Adds ten numbers up as a job does it.
class BurstTest : public engine::Component {
 public:
  void RunTestJob();
  REFLECTED(BurstTest);
};

/// Draws all that stands still below its object at once, a mesh for each material.
class StaticBatchingUtilityTest : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> staticObjects;
  void CollectStaticMeshRenderersInChildren();
  void CombineStaticMeshes();
  REFLECTED(StaticBatchingUtilityTest);
};

/// "abc" is "97 98 99 ".
class StringToCharCodeTest : public engine::Component {
 public:
  std::string string, stringCharCodes;
  void AfterRead();
  REFLECTED(StringToCharCodeTest);
};

}  // namespace Ortavia::Velodash::Tests
