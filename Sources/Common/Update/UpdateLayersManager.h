// The ten named layers on which the game's objects are ticked.
#pragma once

#include <array>

#include "Sources/Common/Update/BaseUpdateSystem.h"
#include "engine/core/Callback.h"
#include "engine/core/Static.h"

namespace Ortavia {

class BaseTimer;
class UpdatesSystem;

/// Each frame the first six in their order, with the scaled step, then UnscaledTime; each physics step
/// Physics and LatePhysics; after each frame LateUpdate.
enum class EUpdateLayer : int {
  Common = 0,
  Gameplay = 1,
  Input = 2,
  Effects = 3,
  Animations = 4,
  Sounds = 5,
  Physics = 6,
  LatePhysics = 7,
  UnscaledTime = 8,
  LateUpdate = 9,
};
enum class EUpdateType : int { Regular = 0, Physics = 1, UnscaledTime = 2, LateUpdate = 3 };
EUpdateType UpdateTypeOf(EUpdateLayer layer);

class UpdateLayersManager : public engine::Object {
 public:
  /// Once; later calls give the first one.
  static engine::Ref<UpdateLayersManager> Create(const engine::Ref<UpdatesSystem>& updater);
  static const engine::Ref<UpdateLayersManager>& Instance() { return *instance_; }

  explicit UpdateLayersManager(UpdatesSystem& updater);

  const engine::Ref<BaseUpdateSystem>& GetUpdaterForLayer(EUpdateLayer layer) const {
    return updateLayers.at(size_t(layer));
  }
  void PauseLayer(EUpdateLayer layer) { GetUpdaterForLayer(layer)->Pause(); }
  void ResumeLayer(EUpdateLayer layer) { GetUpdaterForLayer(layer)->Resume(); }
  void ClearLayer(EUpdateLayer layer) { GetUpdaterForLayer(layer)->Clear(); }
  void AddToLayer(const engine::Ref<::IUpdatable>& updatable, EUpdateLayer layer) {
    GetUpdaterForLayer(layer)->AddToUpdate(updatable);
  }
  void RemoveFromLayer(const engine::Ref<::IUpdatable>& updatable, EUpdateLayer layer) {
    GetUpdaterForLayer(layer)->RemoveFromUpdate(updatable);
  }

 private:
  inline static engine::Static<engine::Ref<UpdateLayersManager>> instance_;
  std::array<engine::Ref<BaseUpdateSystem>, 10> updateLayers;
};

// The usual way: AddToUpdate(EUpdateLayer::Gameplay, this).
const engine::Ref<BaseUpdateSystem>& GetUpdater(EUpdateLayer layer);
void AddToUpdate(EUpdateLayer layer, const engine::Ref<::IUpdatable>& updatable);
void RemoveFromUpdate(EUpdateLayer layer, const engine::Ref<::IUpdatable>& updatable);

/// For objects that know themselves whether they are on a layer: twice is once.
struct IRegisterableExtensions {
  static void AddToUpdate(const engine::Ref<IRegisterableUpdatable>& updatable, IUpdater& updater);
  static void AddToUpdate(const engine::Ref<IRegisterableUpdatable>& updatable, EUpdateLayer layer);
  static void RemoveFromUpdate(const engine::Ref<IRegisterableUpdatable>& updatable, IUpdater& updater);
  static void RemoveFromUpdate(const engine::Ref<IRegisterableUpdatable>& updatable, EUpdateLayer layer);
};

}  // namespace Ortavia
