/*
 * Lets the player try on an avatar, a frame and a nickname, and writes them to the account only in
 * SaveChanges. The two tab pages hold the selected and the saved ids, while a confirmed nickname
 * waits in _pendingNickname. UpdateHaveChanges compares these with what is saved, and its result
 * decides whether the save button is seen and whether closing asks first. A click on a locked item
 * opens a tooltip that explains its condition and can lead on to the garage or the leaderboards.
 */
#include "Sources/game/Leaderboards/UI/UIEditPlayerAccountScreen.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/EditNicknameDialog.h"
#include "Sources/game/Leaderboards/UI/ItemUnlockInfoTooltip.h"
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"
#include "Sources/game/Leaderboards/UI/ResetChangesConfirmationDialog.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIEditPlayerAccountScreen) {
  BASE(UIScreen);
  FIELD(playerAccountBasicInfoUI);
  FIELD(savedNotificationUI);
  FIELD(tabs);
  FIELD(newItemsIndicatorTexts);
  FIELD(avatarTabPage);
  FIELD(frameTabPage);
  FIELD(saveButton);
  FIELD(openGarageButtonText);
  FIELD(openLeaderboardsButtonText);
  METHOD(SaveChanges);
  METHOD(OpenEditNicknameDialog);
  METHOD(OnCloseRequested);
}

using Screen = UIEditPlayerAccountScreen;
using Type = EUnlockableItemType;

static PlayerAccount& Account() { return The::PlayerProfile()->PlayerAccount(); }

void Screen::InitInternal() {
  UIScreen::InitInternal();
  for (const auto& page : {avatarTabPage, frameTabPage}) {
    page->Initialize();
    page->OnSelected.Subscribe<&Screen::OnItemSelected>(this);
  }
  avatarTabPage->OnLockedItemClicked.Subscribe<&Screen::ExplainAvatar>(this);
  frameTabPage->OnLockedItemClicked.Subscribe<&Screen::ExplainFrame>(this);
  playerAccountBasicInfoUI->OnClick.Subscribe<&Screen::OpenEditNicknameDialog>(this);
  // The indicators count items that were received but not viewed, so either of these two events
  // can change them while the screen is open.
  listens_.To(The::ItemEvents()->ItemViewed, {this, [this](int, Type) { UpdateNewItemsIndicators(); }});
  listens_.To(
      The::ItemEvents()->ItemReceived,
      {this, [this](int, Type, EUnlockSource, EItemUnlockCurrencySource) { UpdateNewItemsIndicators(); }});
}
void Screen::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  UpdateNewItemsIndicators();
  ShowAccount();
  UpdateHaveChanges();
}

// Draws the panel from the account itself and so replaces a previewed avatar, frame or nickname.
// SaveChanges and ResetUnsavedChanges call it after the pending values have been written or
// dropped.
void Screen::ShowAccount() {
  playerAccountBasicInfoUI->SetPlayerInfo(*New<OwnPlayerInfo>());
  playerAccountBasicInfoUI->SetBadgeData(0);
  playerAccountBasicInfoUI->SetConfigurable(true);
}

void Screen::UpdateNewItemsIndicators() {
  const Type types[] = {Type::ProfileAvatar, Type::ProfileFrame};
  // The index ties three things together: 0 is avatars and 1 is frames in types, in tabs and in
  // newItemsIndicatorTexts. A change of the tab order has to be made in all of them.
  for (int i = 0; i < 2; ++i) {
    const int count = The::PlayerProfile()->GetUnlockedItemData(types[i]).NewAndReceivedButNotViewedCount();
    tabs->EnableAlertedIcon(i, count > 0);
    newItemsIndicatorTexts[size_t(i)]->SetValue(std::to_string(count));
  }
}

// ---- Changes ----

void Screen::OnItemSelected(int) {
  // The id that comes with the event is not used: both pages report here, and the preview needs
  // the selection of both.
  playerAccountBasicInfoUI->SetAvatar(avatarTabPage->SelectedId(), frameTabPage->SelectedId());
  UpdateHaveChanges();
}
void Screen::UpdateHaveChanges() {
  // Values are compared, not clicks. With avatar 4 saved, choosing 7 shows the save button and
  // choosing 4 again hides it. A pending nickname equal to the saved one is no change either.
  haveChanges_ = avatarTabPage->SelectedId() != avatarTabPage->SavedId() ||
                 frameTabPage->SelectedId() != frameTabPage->SavedId() ||
                 (!_pendingNickname.empty() && _pendingNickname != Account().nickname.Value());
  saveButton->sceneObject().SetActive(haveChanges_);
}

void Screen::OpenEditNicknameDialog() {
  const auto parameters = New<EditNicknameDialog::Parameters>();
  // Opening the dialog a second time goes on from the name that is not saved yet.
  parameters->CurrentNickname = _pendingNickname.empty() ? Account().nickname.Value() : _pendingNickname;
  parameters->OnCompleted = {this, [this](bool isConfirmed, const std::string& nickname) {
                               if (!isConfirmed) return;
                               // The name goes only to this field and to the panel; the account
                               // keeps the old one until SaveChanges.
                               _pendingNickname = nickname;
                               playerAccountBasicInfoUI->SetNickname(nickname);
                               UpdateHaveChanges();
                             }};
  The::UIController()->ShowPopupInCurrentContext<EditNicknameDialog>(parameters);
}

void Screen::SaveChanges() {
  if (!haveChanges_) return;
  // An untouched item is skipped. For a changed one the account takes the new id only if
  // SelectItem agrees; otherwise it keeps the old id, and ShowAccount below draws that one.
  auto save = [](const EditPlayerAccountTabPage& page, SyncedValue<int>& value) {
    if (page.SelectedId() == page.SavedId()) return;
    if (UnlockCommonHelper::SelectItem(page.itemType, page.SelectedId())) value.SetValue(page.SelectedId());
  };
  save(*avatarTabPage, Account().avatarId);
  save(*frameTabPage, Account().avatarFrameId);
  // The exchange hands over the name and empties the field in one step, so UpdateHaveChanges at
  // the end no longer finds a pending nickname.
  if (!_pendingNickname.empty()) Account().nickname.SetValue(std::exchange(_pendingNickname, ""));
  // Comes after all three values are set, so that one save covers them.
  The::PlayerProfile()->Save();
  ShowAccount();
  savedNotificationUI->TriggerShow();
  UpdateHaveChanges();
}
void Screen::ResetUnsavedChanges() {
  _pendingNickname.clear();
  avatarTabPage->SetSelectedId(avatarTabPage->SavedId());
  frameTabPage->SetSelectedId(frameTabPage->SavedId());
  ShowAccount();
  UpdateHaveChanges();
}

void Screen::OnCloseRequested() {
  if (haveChanges_) {
    // The answer comes later, so this handler returns at once and AskAndClose decides whether the
    // screen is left.
    AskAndClose().Forget();
  } else {
    The::UIController()->GoToPreviousScreen();
  }
}
Task<> Screen::AskAndClose() {
  const auto parameters = New<ResetChangesConfirmationDialog::Parameters>();
  The::UIController()->ShowPopupInCurrentContext<ResetChangesConfirmationDialog>(parameters);
  // The screen stays as it is, with its choices, if the wait yields false or the player does not
  // confirm. It may also have been destroyed during the wait, which must be known before the pages
  // and the panel are touched.
  if (!co_await parameters->Gone || !parameters->isConfirmed || Destroyed()) co_return;
  ResetUnsavedChanges();
  The::UIController()->GoToPreviousScreen();
}

// ---- What is locked ----

void Screen::OpenGarage(std::optional<int> car, std::optional<Type> page) {
  // Only a garage that is loaded already can be told which car or page to show; otherwise the
  // screen change happens without that choice.
  if (const auto garage = The::UIController()->GetLoadedScreen<GarageScreenUI_BV>()) {
    if (car) garage->SetCarIDToShow(*car);
    // The cast works only as long as EPage and EUnlockableItemType use the same numbers for the
    // pages that are passed in here.
    if (page) garage->SetPageToShow(GarageScreenUI_BV::EPage(*page));
  }
  const auto parameters = New<UIWindowParameters>();
  parameters->PreviousScreenName = GetScreenName();
  The::UIController()->ChangeScreenUIToGarage(parameters);
}

void Screen::ExplainAvatar(int id) {
  const auto avatar = The::PlayerAccountBank()->avatars->GetItemT(id);
  const auto parameters = New<ItemUnlockInfoTooltip::Parameters>();
  std::string carName;
  // Only a car tier condition names a car. For another condition the hint is formatted with an
  // empty car name.
  if (const auto tier = As<CarTierReactiveCondition>(avatar->unlockCondition.condition)) {
    parameters->CarId = tier->carID;
    // If the highest tier is asked for, RequiredTier keeps its default instead of a number.
    if (!tier->requiresMaxTier) parameters->RequiredTier = tier->requiredTier;
    if (const auto car = The::CarBank()->GetItemT(tier->carID)) carName = car->LocalizedName();
  }
  parameters->Title = avatar->localizedName;
  parameters->Hint = avatar->unlockTooltip.Formatted({carName});
  parameters->ActionButtonText = openGarageButtonText;
  // The car is copied into the handler, because the click comes after this method has returned.
  parameters->OnActionButtonClicked = {this, [this, car = parameters->CarId] { OpenGarage(car, {}); }};
  The::UIController()->ShowPopupInCurrentContext<ItemUnlockInfoTooltip>(parameters);
}

void Screen::ExplainFrame(int id) {
  const auto frame = The::PlayerAccountBank()->frames->GetItemT(id);
  const auto& condition = frame->unlockCondition.condition;
  const auto parameters = New<ItemUnlockInfoTooltip::Parameters>();
  parameters->Title = frame->localizedName;
  // A condition that can be counted puts its number into the hint, so a required amount of 5 is
  // written as 5. Other conditions use the text without arguments.
  const auto counts = As<IQuantifiableCondition>(condition);
  parameters->Hint = counts ? frame->unlockTooltip.Formatted({counts->RequiredAmount()})
                            : frame->unlockTooltip.GetLocalizedText();
  parameters->ActionButtonText = openLeaderboardsButtonText;
  // While the leaderboards are switched off, no handler is set for the button.
  if (As<LeaderboardAchievementsReactiveCondition>(condition)) {
    if (The::LeaderboardsParameters()->IsFeatureEnabled())
      parameters->OnActionButtonClicked = Bind<&UILeaderboardScreen::Open>();
  } else if (const auto amount = As<ItemUnlockAmountReactiveCondition>(condition);
             amount && !amount->itemTypes.empty()) {
    const Type type = amount->itemTypes.front();
    // Only a single type from Tire to Neon has a page to open; the check relies on the order of
    // the enum. {Tire} opens the page for Tire, while {Tire, Neon} or a type outside that range
    // opens the one for Car.
    const bool hasPage = amount->itemTypes.size() == 1 && type >= Type::Tire && type <= Type::Neon;
    parameters->ActionButtonText = openGarageButtonText;
    parameters->OnActionButtonClicked = {this,
                                         [this, page = hasPage ? type : Type::Car] { OpenGarage({}, page); }};
  }
  The::UIController()->ShowPopupInCurrentContext<ItemUnlockInfoTooltip>(parameters);
}

}  // namespace Ortavia::Velodash
