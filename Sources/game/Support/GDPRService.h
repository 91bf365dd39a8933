// What the player has agreed to.
#pragma once

#include <string>

#include "Sources/game/Services/Service.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class GDPRService final : public engine::Object {
 public:
  /// False from the moment in which the player refuses until he agrees, whatever he does in between. Others
  /// than the game itself may hear of him only while it is true.
  static bool HasConsent();
  engine::Event<bool> ConsentChanged;

  /// Where the player is, the law gives him a choice.
  bool IsGDPRApplicable() const;
  /// Shows the popup in which he can change his mind.
  void RevokeGDPRConsent(const engine::Action<>& onCompleted) { ShowGDPRPopup(onCompleted); }
  void ShowGDPRPopup(const engine::Action<>& onCompleted);
  void OpenTermsOfUse() { OpenPage("/{0}/termofuse"); }
  /// False when there is no browser.
  bool OpenPrivacyPolicy() { return OpenPage("/{0}/privacyPolicy"); }
  /// The language of both pages.
  static std::string GetCountryCode() { return "en"; }

 private:
  bool IsCMPSupported() const;
  bool OpenPage(std::string_view path) const;
  void SetConsent(bool isGiven);
  void Agree() { SetConsent(true); }
  /// Who doesn't agree can't play.
  void CancelGdpr();
  void OpenConsentManagement() { ShowCMP({}).Forget(); }
  engine::Task<> ShowCMP(engine::Action<> onCompleted);
};

SERVICE(GDPRService, GDPRService);

}  // namespace Ortavia::Velodash
