/*
 * Writes the popup into the parameters it is shown with, so that their owner can reach it, and
 * lets go of them when destroyed.
 */
#include "Sources/game/Support/UI/ReachablePopup.h"

#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace Ortavia::Velodash {

REFLECT(ReachablePopup) { BASE(UIPopupWindowBase); }

void ReachablePopup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  if (!own) throw engine::ArgumentError("this popup needs parameters of its own");
  // A popup already set means that the parameters were used for an earlier showing.
  RiruzuraVozav::Base::Log::Assert(!own->Popup, "");
  own->Popup = this;
}

void ReachablePopup::OnDestroy() {
  UIPopupWindowBase::OnDestroy();
  // Names the base's version, since this class's own throws on null.
  UIPopupWindowBase::ApplyWindowParameters(nullptr);  // or both would keep each other
}

}  // namespace Ortavia::Velodash
