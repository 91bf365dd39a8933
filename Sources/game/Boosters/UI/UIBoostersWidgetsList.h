// Shows which boosters work on the player's car.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;

class UIBoosterWidget : public engine::Component {
 public:
  void Show();
  void Hide();
  REFLECTED(UIBoosterWidget);
};

/// One widget for each booster, made when it first works and used again later.
class UIBoostersWidgetsList : public engine::Component {
 public:
  struct Slot {
    EBoosterType BoosterType{};
    engine::AssetRef<engine::SceneObject> WidgetAssetReference;
    REFLECTED(Slot);
  };
  engine::Ref<engine::Transform> content;  // where the widgets are made
  std::vector<Slot> _slots;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  struct Widget {
    engine::Handle<engine::SceneObject> handle;
    bool isWorking = false;
  };
  void OnPlayerBoosterActivated(EBoosterType type);
  void OnPlayerBoosterEffectEnded(EBoosterType type);
  engine::Task<> Make(EBoosterType type, engine::Handle<engine::SceneObject> handle);
  static void Refresh(const Widget& widget);

  engine::Map<EBoosterType, Widget> _widgets;
  engine::Subscriptions listens_;
  REFLECTED(UIBoostersWidgetsList);
};

}  // namespace Ortavia::Velodash
