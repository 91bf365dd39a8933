/*
 * Gives the store screens their common way of coming and going. Show plays the switch-on sound,
 * hands over the requested scroll position and then inits the panels. Hide plays the switch-off
 * sound, but the panels stay in use until OnWindowHidden disposes them.
 */
#include "Sources/game/Store/UI/StoreScreenUI.h"

#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StoreScreenUIBase) {
  BASE(UIScreen);
  FIELD(showHideSound);
  FIELD(CurrencyAnimationSound);
  FIELD(_panels);
}
REFLECT(StoreScreenUI) { BASE(StoreScreenUIBase); }

void StoreScreenUIBase::InitInternal() {
  UIScreen::InitInternal();
  _showHideSoundInstance = showHideSound.CreateInstance(&sceneObject());
}

void StoreScreenUIBase::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  PlaySound(The::SoundParameters()->MenuOnSwitch);
  // The scroll position goes out before the panels' Init below, so ScrollTo can't count on a panel
  // that is ready.
  if (auto own = engine::As<StoreScreenBaseParameters>(parameters)) ScrollTo(own->scrollToOffer);
  for (const Ref<StorePanelBase>& panel : _panels) panel->Init(this);
}
void StoreScreenUIBase::Hide() {
  UIScreen::Hide();
  PlaySound(The::SoundParameters()->MenuOffSwitch);
}
void StoreScreenUIBase::OnWindowHidden() {
  // Mirrors Show: there the base class goes first and the panels second, here the panels are let
  // go before the base class finishes.
  for (const Ref<StorePanelBase>& panel : _panels) panel->Dispose();
  UIScreen::OnWindowHidden();
}
void StoreScreenUIBase::PlaySound(const Sound::SoundChoice& comingOrGoing) {
  if (!_showHideSoundInstance) return;
  _showHideSoundInstance->SwitchChannel(comingOrGoing);
  _showHideSoundInstance->Play();
}

void StoreScreenUI::ScrollTo(StorePanelScrollPosition position) {
  if (!Panels().empty()) Panels().front()->ScrollTo(position);
}

}  // namespace Ortavia::Velodash
