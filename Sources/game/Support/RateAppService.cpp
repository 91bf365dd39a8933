/*
 * Asks the player for a rating and remembers in the profile that it was done. ExecuteView ends at
 * once if that mark is set, and otherwise picks the store's review flow or the game's popup. The
 * popup's stars come back through OnStarsChosen, which leads to the store or to support.
 */
#include "Sources/game/Support/RateAppService.h"

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Support/SupportManager.h"
#include "Sources/game/Support/UI/RateAppPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/sdk/System.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using RiruzuraVozav::Base::Log;

namespace Ortavia::Velodash {

RateAppService::RateAppService(Ref<StoreLinkService> storeLinkService)
    : _storeLinkService(std::move(storeLinkService)) {
  // Registered under the type of the game's popup, though ExecuteView may show the store's prompt
  // instead.
  The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
}

const TypeInfo& RateAppService::GetViewType() const { return TypeOf<RateAppPopup>(); }

Task<bool> RateAppService::ExecuteView() {
  if (The::PlayerProfile()->IsRateAppPopupWasShown()) co_return false;
  if (!StoreLinkService::HasStoreApp()) co_return co_await ShowCustomRateAppPopup();
  sdk::Review& review = sdk::Review::Current();
  if (int error = co_await review.Request()) {
    Log::Error("Rate App: Request review flow is failed with error " + ToText(error));
    // Neither failure sets the mark, so a later trigger can try again.
    co_return false;
  }
  Log::Print("Rate App: Request review flow is completed");
  if (int error = co_await review.Launch()) {
    Log::Error("Rate App: Launch review flow is failed with error " + ToText(error));
    co_return false;
  }
  // Set after a launch without error. The popup's way does this in OnStarsChosen instead.
  MarkAsShown();
  The::WindowEvents()->UIWindowShowingCustom.Invoke("RateUs");
  Log::Print("Rate App: Launch review flow is completed");
  co_return true;
}

void RateAppService::MarkAsShown() {
  The::PlayerProfile()->SetIsRateAppPopupWasShown(true);
  OnRateAppPopupWasShown();
}

Task<bool> RateAppService::ShowCustomRateAppPopup() {
  auto parameters = New<RateAppPopup::Parameters>(Bind<&RateAppService::OnStarsChosen>(this));
  The::UIController()->ShowPopup<RateAppPopup>(EPopupShowingContexts::All, parameters);
  return parameters->Gone;
}
void RateAppService::OnStarsChosen(int stars) {
  constexpr int HappyStars = 4;
  // Comes before the choice, so 0 stars also count as asked. Then 4 or more open the store, 1 to 3
  // the support page, and 0 neither.
  MarkAsShown();
  if (stars >= HappyStars) {
    Device::OpenLink(_storeLinkService->GetStoreLink());
  } else if (stars > 0) {
    OpenSupportPage().Forget();
  }
}

Task<> RateAppService::OpenSupportPage() {
  Ref<AdsController> ads = The::AdsController();
  // Read before the banner is hidden, to bring it back later just for those who had it.
  const bool hadBanner = ads->RequestedToShowBanner();
  ads->HideBanner();
  std::exception_ptr error;
  try {
    co_await The::SupportManager()->OpenSupportAndWaitClose();
  } catch (...) {
    // Kept and rethrown below, so the banner returns whether support closes normally or fails.
    error = std::current_exception();
  }
  if (hadBanner) ads->ShowBanner();
  if (error) std::rethrow_exception(error);
}

}  // namespace Ortavia::Velodash
