/*
 * Stores a refusal of consent, not the consent itself, and shows the popup whose buttons lead back
 * into this service. Agreeing deletes the refusal; cancelling stores it, passes it on to mediation
 * and attribution, and quits the game. A real change raises ConsentChanged.
 */
#include "Sources/game/Support/GDPRService.h"

#include "Sources/game/Services/WebPages.h"
#include "Sources/game/Support/UI/GDPRPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/json/General.h"
#include "engine/sdk/Attribution.h"
#include "engine/sdk/Mediation.h"
#include "engine/storage/Preferences.h"

using namespace engine;
using sdk::Mediation;

namespace Ortavia::Velodash {

// The presence of the key counts, not its value: as long as nothing is stored, HasConsent is true.
constexpr std::string_view RefusedKey = "GDPRService.ConsentRefused";

bool GDPRService::HasConsent() { return !Preferences::Has(RefusedKey); }
void GDPRService::SetConsent(bool isGiven) {
  // Agreeing with no refusal stored changes nothing, so listeners hear nothing; after a refusal it
  // deletes the key and they get true.
  if (isGiven == HasConsent()) return;
  isGiven ? Preferences::Delete(RefusedKey) : Preferences::SetWhole(RefusedKey, 1);
  ConsentChanged(isGiven);
}

bool GDPRService::IsGDPRApplicable() const {
  return Mediation::Current().ConsentGeography() == Mediation::Geography::Gdpr;
}
bool GDPRService::IsCMPSupported() const {
  Mediation& ads = Mediation::Current();
  return ads.HasConsentForm() && ads.ConsentGeography() != Mediation::Geography::Other;
}

void GDPRService::ShowGDPRPopup(const Action<>& onCompleted) {
  auto parameters = New<GDPRPopup::Parameters>(IsCMPSupported(), Bind<&GDPRService::CancelGdpr>(this),
                                               Bind<&GDPRService::OpenTermsOfUse>(this),
                                               Bind<&GDPRService::OpenPrivacyPolicy>(this),
                                               Bind<&GDPRService::OpenConsentManagement>(this), onCompleted);
  parameters->OnAgreed = Bind<&GDPRService::Agree>(this);
  parameters->Insists = true;
  The::UIController()->ShowPopup<GDPRPopup>(EPopupShowingContexts::All, parameters);
}

bool GDPRService::OpenPage(std::string_view path) const {
  // The path is a pattern: "/{0}/termofuse" becomes "/en/termofuse" behind the site's address.
  return Device::OpenLink(WebPages::Current()->site + Format(path, GetCountryCode()));
}

void GDPRService::CancelGdpr() {
  SetConsent(false);
  Mediation::Current().SetHasUserConsent(false);
  sdk::Attribution::Current().ForgetDevice();
  // Comes last, after the refusal is stored and both SDKs have been told.
  Application::Quit();
}

Task<> GDPRService::ShowCMP(Action<> onCompleted) {
  const std::string error = co_await Mediation::Current().ShowConsentForm();
  // An empty text means success. A failure leaves as an exception, so onCompleted isn't called.
  if (!error.empty()) throw Error("[CMP] - ShowConsentForm\n" + json::Write(error));
  onCompleted();
}

}  // namespace Ortavia::Velodash
