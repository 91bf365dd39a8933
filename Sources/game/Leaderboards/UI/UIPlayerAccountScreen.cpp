/*
 * Fills the account screen from a single player info object and leads on to the ladder, the
 * garage, the tutorial or the profile editor. The window parameters bring the player, who is kept
 * in player_ and read by everything after that. UpdateUI() passes his counts to the small item
 * components and his car to ShowCar(), which hides the car parts when the car is unknown. The same
 * class serves as the current screen or as a window over another one, and the back and ladder
 * buttons act by which of both it is.
 */
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Customization/CarNeonsBank.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/Data/Customization/CarTiresBank.h"
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"
#include "Sources/game/Leaderboards/UI/UIEditPlayerAccountScreen.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardsTutorialPopup.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/RenderScene/CarView.h"
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIPlayerAccountItem) {
  BASE(Component);
  FIELD(title);
  FIELD(tooltip);
  METHOD(ShowTooltip);
}
REFLECT(UIPlayerAccountAchievementItem) {
  BASE(UIPlayerAccountItem);
  FIELD(activeContainer);
  FIELD(inactiveContainer);
  FIELD(amountText);
  FIELD(amountFormat);
}
REFLECT(UIPlayerAccountCollectionItem) {
  BASE(UIPlayerAccountItem);
  FIELD(amountText);
  FIELD(amountFormat);
}
REFLECT(UIPlayerAccountScreen) {
  BASE(UIScreen);
  FIELD(playerAccountBasicInfoUI);
  FIELD(carPreview);
  FIELD(carSpecValuePanel);
  FIELD(TierBar);
  FIELD(carNameText);
  FIELD(achievementFirstPlace);
  FIELD(achievementSecondPlace);
  FIELD(achievementThirdPlace);
  FIELD(achievementMaster);
  FIELD(achievementJunior);
  FIELD(carsProgression);
  FIELD(tiresProgression);
  FIELD(skinsProgression);
  FIELD(neonProgression);
  METHOD(OpenLeaderboardsScreen);
  METHOD(OpenGarageScreen);
  METHOD(OpenTutorial);
}

using Screen = UIPlayerAccountScreen;
using Parts = std::vector<Ref<Component>>;

void UIPlayerAccountItem::ShowTooltip() { tooltip->TriggerShow(title); }
void UIPlayerAccountAchievementItem::SetAmount(uint32_t amount) {
  // The text is written for zero as well, though the inactive container is the one switched on
  // then. With the default format an amount of 3 reads "3x".
  amountText->SetValue(Format(amountFormat, amount));
  activeContainer->SetActive(amount != 0);
  inactiveContainer->SetActive(amount == 0);
}
void UIPlayerAccountCollectionItem::SetAmount(int amount, int total) {
  amountText->SetValue(Format(amountFormat, amount, total));
}

void Screen::OpenOwn() {
  const auto parameters = New<Parameters>();
  parameters->PlayerAccount = New<OwnPlayerInfo>();
  The::UIController()->ChangeScreenUITo<Screen>(parameters);
}

void Screen::InitInternal() {
  UIScreen::InitInternal();
  // The click is listened to for every account; whose account it is gets checked in
  // OnEditProfileClick().
  playerAccountBasicInfoUI->OnClick.Subscribe<&Screen::OnEditProfileClick>(this);
}
void Screen::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  const auto own = As<Parameters>(parameters);
  // Null and parameters of another type both end here, before the base class or player_ has been
  // touched.
  if (!own) throw ArgumentError("an account screen needs a player");
  UIScreen::ApplyWindowParameters(parameters);
  player_ = own->PlayerAccount;
  UpdateUI();
}

void Screen::UpdateUI() {
  playerAccountBasicInfoUI->SetPlayerInfo(*player_);
  // Just the own account can be edited, the same condition that OnEditProfileClick() puts to a
  // click.
  playerAccountBasicInfoUI->SetConfigurable(player_->IsOwnAccount());
  using enum EAchievementType;
  achievementFirstPlace->SetAmount(player_->GetAchievementCount(LeaderboardFirstPlace));
  achievementSecondPlace->SetAmount(player_->GetAchievementCount(LeaderboardSecondPlace));
  achievementThirdPlace->SetAmount(player_->GetAchievementCount(LeaderboardThirdPlace));
  achievementMaster->SetAmount(player_->GetAchievementCount(LeaderboardMaster));
  achievementJunior->SetAmount(player_->GetAchievementCount(LeaderboardJunior));
  const ContentProgressData progress = player_->ContentProgress();
  carsProgression->SetAmount(progress.Cars.Current, progress.Cars.Max);
  tiresProgression->SetAmount(progress.Tires.Current, progress.Tires.Max);
  skinsProgression->SetAmount(progress.Skins.Current, progress.Skins.Max);
  neonProgression->SetAmount(progress.Neon.Current, progress.Neon.Max);
  ShowCar(player_->CarInfo());
}

void Screen::ShowCar(const CarInfo& info) {
  const Ref<Car> car = FindOfOthers(The::CarBank()->ItemsT(), info.id);
  // All four parts are switched together, on as well as off, because the screen may have shown
  // another player's car before. Without a car they would keep the old one's picture, name and
  // values.
  for (const auto& part : Parts{carPreview, carSpecValuePanel, TierBar, carNameText})
    part->sceneObject().SetActive(bool(car));
  if (!car) return;
  // Tiers count from 0: a car with 5 of them has 4 as its top. A stored tier of 7 is then logged
  // and shown as 4.
  const int top = car->TierCount() - 1, tier = std::min(info.tier, top);
  if (tier != info.tier) {
    LogError(Format("Car tier {0} is invalid for car ID {1}. Using max tier {2} instead.", info.tier, info.id,
                    top));
  }
  carPreview->Show({car->GetTier(tier), FindOfOthers(The::CarTiresBank()->ItemsT(), info.tire),
                    FindOfOthers(The::CarSkinsBank()->ItemsT(), info.skin),
                    FindOfOthers(The::CarNeonsBank()->ItemsT(), info.neon)});
  carSpecValuePanel->SetCar(info);
  carNameText->SetValue(car->LocalizedName());
  auto isFull = [&](ESpec spec, int level) {
    // The measure is the limit of the top tier, not of the tier that the car has now. A level
    // above the limit counts as full, too.
    return level >= UpgradeCarHelper::GetMaxSpecLevel(info.id, top, spec);
  };
  // The tier is tested first, so the three limits are looked up just for a car at its top tier.
  const bool isFullyUpgraded = tier == top && isFull(ESpec::Handling, info.handling) &&
                               isFull(ESpec::TopSpeed, info.maxSpeed) &&
                               isFull(ESpec::Acceleration, info.acceleration);
  // The bar has one step more than the top tier's number, kept for full upgrades. With a top of 4
  // it runs to 5: a car at tier 4 fills 4 of 5, and the last step comes when handling, top speed
  // and acceleration are all full.
  TierBar->SetValue(isFullyUpgraded ? top + 1 : tier, top + 1);
}

// ---- Where it leads ----

bool Screen::IsOverTheLadder() const { return The::UIController()->CurrentActiveScreenUI() != this; }

ETypeOfActionOnBackButton Screen::TypeOfActionOnBackButton() const {
  // As a window it is merely hidden by the back button, and the screen beneath comes to light
  // again. As the current screen it leaves the choice to the base class.
  return IsOverTheLadder() ? ETypeOfActionOnBackButton::HideWindow : UIScreen::TypeOfActionOnBackButton();
}

void Screen::OnEditProfileClick() {
  if (player_->IsOwnAccount()) The::UIController()->ChangeScreenUITo<UIEditPlayerAccountScreen>();
}
void Screen::OpenLeaderboardsScreen() {
  if (IsOverTheLadder()) {
    // Hiding is enough here, as the screen beneath is still there; Open() would start the ladder
    // once more.
    Hide();
  } else {
    UILeaderboardScreen::Open();
  }
}
void Screen::OpenGarageScreen() {
  const auto parameters = New<UIWindowParameters>();
  // The garage is told the name of this screen as the one the player came from.
  parameters->PreviousScreenName = GetScreenName();
  The::UIController()->ChangeScreenUIToGarage(parameters);
}
void Screen::OpenTutorial() { The::UIController()->ShowPopupInCurrentContext<UILeaderboardsTutorialPopup>(); }

}  // namespace Ortavia::Velodash
