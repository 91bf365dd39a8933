/*
 * Popup that presents a car by name and specs and, if the parameters ask for it, places its model
 * in a render scene. The scene and the parameters may come in either order, so PrepareCar is
 * called from the loader's event as well as from ApplyWindowParameters, and does nothing until
 * both are there. The caller gets one callback when hiding starts and another when it is over.
 */
#include "Sources/game/Screens/CarUnlockScreenUI.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/RenderScene/ObjectRenderScenes.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/Values/Constants.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarUnlockScreenUI) {
  BASE(UIPopupWindowBase);
  FIELD(renderLoader);
  FIELD(carTxt);
  FIELD(specPanel);
  FIELD(onShown);
}
REFLECT(CarUnlockScreenUI_B) { BASE(CarUnlockScreenUI); }

void CarUnlockScreenUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  renderLoader->Loaded.Subscribe<&CarUnlockScreenUI::PrepareCar>(this);
}

void CarUnlockScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const Ref<Parameters> own = Own();
  if (!own) return;
  carTxt->SetValue(The::CarBank()->GetItemT(own->CarId)->data.carName);
  specPanel->SetCar(own->CarId);
  if (renderLoader->IsLoaded()) PrepareCar();
}

void CarUnlockScreenUI::PrepareCar() {
  const Ref<Parameters> own = Own();
  const auto scene = As<SingleObjectRenderScene>(renderLoader->CurrentRenderScene());
  if (!own || !own->NeedToLoadCar || !scene) return;
  const auto source = Assets::Get<SceneObject>(std::string(Constants::PlayerCarForGaragePrefabAddress));
  const auto car = scene->Spawn(source)->GetInChildren<CarVisualConfigurator>(true);
  CarLook look = CarLook::OfPlayer();  // who gets a car, puts on what comes with it
  // Only the tier is replaced, by tier 0 of the presented car; the rest of the look stays the
  // player's own.
  look.tier = The::CarBank()->GetCarTier(own->CarId, 0);
  CarLook::PutOn(car, look, scene->sceneObject().Layer()).Forget();
}

void CarUnlockScreenUI::OnWindowShown() {
  UIPopupWindowBase::OnWindowShown();
  onShown();
}
void CarUnlockScreenUI::Hide() {
  UIPopupWindowBase::Hide();
  // Not before: another screen may come now, which hides all popups that are left.
  if (const Ref<Parameters> own = Own()) own->OnWindowStartHiding();
}
void CarUnlockScreenUI::OnWindowHidden() {
  // Held before the base call, so the callback is still at hand whatever the base does with the
  // window's parameters.
  const Ref<Parameters> own = Own();
  UIPopupWindowBase::OnWindowHidden();
  if (own) own->onWindowHidden();
}

}  // namespace Ortavia::Velodash
