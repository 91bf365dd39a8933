// What the player counts in a race beside money. Live events bring the widgets.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class UICounterWidget : public engine::Component {
 public:
  virtual bool IsShown() const;
  virtual void UpdateCounter() {}
  virtual void Show();
  virtual void Hide();
  REFLECTED(UICounterWidget);
};

/// A widget is loaded when its counter first changes, and goes when the list does.
class UICountersWidgetsList : public engine::Component {
 public:
  struct Slot {
    std::string counterId;
    engine::AssetRef<engine::SceneObject> widgetAssetReference;
    REFLECTED(Slot);
  };
  std::vector<Slot> slots;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPlayerCounterChanged(const std::string& counterId);
  engine::Task<> Load(std::string counterId, engine::Handle<engine::SceneObject> handle);
  static void Refresh(const engine::Handle<engine::SceneObject>& handle);

  engine::Map<std::string, engine::Handle<engine::SceneObject>> widgets_;
  engine::Subscriptions listens_;
  REFLECTED(UICountersWidgetsList);
};

}  // namespace Ortavia::Velodash
