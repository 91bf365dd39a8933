// Names of parameters that are hashed once, and forces as content has them.
#pragma once

#include <optional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/physics/RigidBody.h"

class AnimatorPropertyHash {
 public:
  AnimatorPropertyHash() = default;
  explicit AnimatorPropertyHash(std::string name) : propertyName(std::move(name)) {}
  std::string propertyName;

  int PropertyHash() const {
    if (!m_PropertyHash) Hash();
    return *m_PropertyHash;
  }
  /// Again, for a name that has changed.
  void Hash() const { m_PropertyHash = engine::Animator::Hash(propertyName); }
  bool IsNullOrEmpty() const { return propertyName.empty(); }

 private:
  mutable std::optional<int> m_PropertyHash;
  REFLECTED(AnimatorPropertyHash);
};

struct PhysicsForceApplyParameters {
  engine::Vec3 direction{0};  // as long as it is
  float force = 0;
  engine::ForceMode forceMode = engine::ForceMode::Force;
  bool applyInLocalSpace = false;

  void Apply(engine::RigidBody& body) const;

  REFLECTED(PhysicsForceApplyParameters);
};

namespace Ortavia::Tools {

struct BundleVersionCodeRuntimeAccessProvider {
  /// The number of this build, from content/BundleVersionCode.txt; 0 without one.
  static int BundleVersionCode();
};

}  // namespace Ortavia::Tools
