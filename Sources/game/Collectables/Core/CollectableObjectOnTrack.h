// The simplest thing to pick up, and the base of the others.
#pragma once

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

// Joins a scene component to the collectable interface, so that a derived class only adds its
// category, its report name and what happens on collection. Init sets the pose from the placement;
// a class that overrides it has to call this one too.
class CollectableOnTrackBase : public engine::Component, public ICollectablePhysical {
 public:
  void Init(const engine::Ref<Placement>& placement, const CollectableParameters& parameters) override;
  engine::Transform& GetTransform() final { return transform(); }
  REFLECTED(CollectableOnTrackBase);
};

/// Only vanishes.
class CollectableObjectOnTrack final : public CollectableOnTrackBase {
 public:
  ECollectableCategory CollectableCategory() const override { return category_; }
  void Init(const engine::Ref<Placement>& placement, const CollectableParameters& parameters) override;
  void OnCollected(const engine::Ref<engine::SceneObject>&) override {}
  std::string GetAnalyticsName() const override { return ""; }

 private:
  // Stays Unknown until Init copies the category from the parameters.
  ECollectableCategory category_ = ECollectableCategory::Unknown;
  REFLECTED(CollectableObjectOnTrack);
};

}  // namespace Ortavia::Velodash
