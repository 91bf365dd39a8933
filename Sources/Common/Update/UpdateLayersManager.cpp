/*
 * Creates one updater for each layer and hands it to the list of UpdatesSystem that fits its type,
 * which decides when it is ticked and with which step. The free functions find a layer through the
 * single manager, so Create has to run before anything joins. The registerable variants add a
 * flag, kept by the object, that filters out repeated calls before they reach the layer.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"

#include "Sources/Common/Update/UpdatesSystem.h"

using engine::Ref;

namespace Ortavia {

EUpdateType UpdateTypeOf(EUpdateLayer layer) {
  switch (layer) {
    case EUpdateLayer::Physics:
    case EUpdateLayer::LatePhysics:
      return EUpdateType::Physics;
    case EUpdateLayer::UnscaledTime:
      return EUpdateType::UnscaledTime;
    case EUpdateLayer::LateUpdate:
      return EUpdateType::LateUpdate;
    // Common to Sounds end here, and so would a new layer without a case of its own.
    default:
      return EUpdateType::Regular;
  }
}

// The updater counts in the first call only; once there is a manager, the argument is ignored.
Ref<UpdateLayersManager> UpdateLayersManager::Create(const Ref<UpdatesSystem>& updater) {
  if (!*instance_) *instance_ = engine::New<UpdateLayersManager>(*updater);
  return *instance_;
}

UpdateLayersManager::UpdateLayersManager(UpdatesSystem& updater) {
  // The index is the layer's number, and UpdatesSystem ticks in the order of adding. So the enum's
  // numbers set the order within a type: Physics (6) comes before LatePhysics (7).
  for (size_t i = 0; i < updateLayers.size(); ++i) {
    updateLayers[i] = engine::New<SimpleUpdater>();
    switch (UpdateTypeOf(EUpdateLayer(i))) {
      case EUpdateType::Regular:
        updater.AddRegularUpdateSystem(updateLayers[i]);
        break;
      case EUpdateType::Physics:
        updater.AddPhysicsSystem(updateLayers[i]);
        break;
      case EUpdateType::UnscaledTime:
        updater.AddUnscaledTimeSystem(updateLayers[i]);
        break;
      case EUpdateType::LateUpdate:
        updater.AddLateUpdateSystem(updateLayers[i]);
        break;
    }
  }
}

const Ref<BaseUpdateSystem>& GetUpdater(EUpdateLayer layer) {
  return UpdateLayersManager::Instance()->GetUpdaterForLayer(layer);
}
void AddToUpdate(EUpdateLayer layer, const Ref<::IUpdatable>& updatable) {
  GetUpdater(layer)->AddToUpdate(updatable);
}
void RemoveFromUpdate(EUpdateLayer layer, const Ref<::IUpdatable>& updatable) {
  // Objects also leave at the end of the application, when the layers may be gone before them.
  if (UpdateLayersManager::Instance()) GetUpdater(layer)->RemoveFromUpdate(updatable);
}

void IRegisterableExtensions::AddToUpdate(const Ref<IRegisterableUpdatable>& updatable, IUpdater& updater) {
  if (updatable->IsRegistered()) return;
  updatable->SetIsRegistered(true);
  updater.AddToUpdate(updatable);
}
void IRegisterableExtensions::AddToUpdate(const Ref<IRegisterableUpdatable>& updatable, EUpdateLayer layer) {
  AddToUpdate(updatable, *GetUpdater(layer));
}
// The flag doesn't tell which updater holds the object, so the caller has to name the one it was
// added to. LayerComponent remembers its layer for this.
void IRegisterableExtensions::RemoveFromUpdate(const Ref<IRegisterableUpdatable>& updatable,
                                               IUpdater& updater) {
  if (!updatable->IsRegistered()) return;
  updatable->SetIsRegistered(false);
  updater.RemoveFromUpdate(updatable);
}
void IRegisterableExtensions::RemoveFromUpdate(const Ref<IRegisterableUpdatable>& updatable,
                                               EUpdateLayer layer) {
  // Without a manager there is no layer to leave, and the flag stays as it is.
  if (UpdateLayersManager::Instance()) RemoveFromUpdate(updatable, *GetUpdater(layer));
}

}  // namespace Ortavia
