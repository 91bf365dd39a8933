// Ads on surfaces inside of 3D scenes.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/Maths.h"
#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine {
class Material;
class SceneObject;
class Transform;
}  // namespace engine

namespace engine::sdk {

struct AdPlacement {
  std::string name, unit;
  bool clickable = true;
  std::vector<Vec2> aspectRatios;  // that are allowed: [4, 3]
  REFLECTED(AdPlacement);
};
class DisplayAdSettings : public Asset {
 public:
  std::vector<AdPlacement> placements;
  std::vector<std::string> testDevices;  // which see ads that nobody pays for
  REFLECTED(DisplayAdSettings);
};

/// An ad that was loaded: a surface that its owner places.
class DisplayAd : public Object {
 public:
  virtual void SetMaterial(const Ref<Material>& material) = 0;
  virtual SceneObject& sceneObject() = 0;
  virtual void Show() = 0;
  virtual void Destroy() = 0;
};

/// One request; it ends with Loaded or Failed.
class DisplayAdLoad : public Object {
 public:
  Event<const Ref<DisplayAd>&> Loaded;
  Event<const std::string&> Failed;
  Event<> Impression, Clicked;
  Event<double> Paid;
};

class DisplayAds : public Outside<DisplayAds> {
 public:
  static Ref<DisplayAds> MakeStandIn();

  struct Adapter {
    std::string name, description, state;
  };
  virtual bool IsSupported() const = 0;
  virtual void SetTestDevices(const std::vector<std::string>& ids) = 0;
  virtual Task<std::vector<Adapter>> Initialize() = 0;
  virtual Task<> InitializeInGame() = 0;
  virtual Ref<DisplayAdLoad> Load(const AdPlacement& placement) = 0;
};

}  // namespace engine::sdk
