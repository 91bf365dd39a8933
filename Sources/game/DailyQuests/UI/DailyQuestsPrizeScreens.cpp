/*
 * Runs the two prize screens, which share one path: the loaded scene shows a chest, the first
 * click opens it through the virtual Open, and ShowReward presents the prize and hides the screen.
 * The chest screen asks for its prize in Open. The deck screen gets its prize in Show, before any
 * card is picked, and reaches Shuffle either through Open in chest mode or straight from
 * OnWindowShown. The steps are coroutines that wait with the token from Life.
 */
#include "Sources/game/DailyQuests/UI/DailyQuestsPrizeScreens.h"

#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

// Nobody comes back to a prize that he has.
static bool IsChestThere() {
  const DailyQuestsPlayerData& progress = The::PlayerProfile()->DailyQuestsPlayerData();
  return progress.AreAllQuestsCollected() && !progress.isDailyChestCollected;
}
static bool IsDeckThere() { return The::DailyQuestsManager()->IsDailyDeckReadyToCollect(); }
// These are built during static initialisation, so the checks are handed over by address and not
// called here.
static const WindowCondition chestCondition(&TypeOf<DailyQuestsChestScreenUI>, &IsChestThere),
    deckCondition(&TypeOf<DailyQuestsDeckScreenUI>, &IsDeckThere);

REFLECT(DailyPrizeScreenBase) {
  BASE(UIScreen);
  FIELD(renderSceneLoader);
  FIELD(continueButton);
  FIELD(tapToContinueTextObject);
  FIELD(rewardContainer);
  FIELD(rewardShowDuration);
  FIELD(openSound);
}
REFLECT(DailyQuestsChestScreenUI) {
  BASE(DailyPrizeScreenBase);
  FIELD(delayBeforeShowReward);
  FIELD(objectsToToggleAfterOpeningChest);
}
REFLECT(DailyDeckCard) {
  BASE(Component);
  FIELD(button);
  FIELD(rewardContainerObject);
  FIELD(cardObject);
  FIELD(flipDuration);
}
REFLECT(DailyQuestsDeckScreenUI) {
  BASE(DailyPrizeScreenBase);
  FIELD(titleText);
  FIELD(chestModeObject);
  FIELD(cardsCenter);
  FIELD(cards);
  FIELD(delayBeforeSpawnCards);
  FIELD(delayBeforeShowCards);
  FIELD(delayBeforeHideCards);
  FIELD(delayBeforeShuffling);
  FIELD(shufflingDuration);
  FIELD(delayAfterChoosing);
  FIELD(objectToToggleAfterChoosing);
  FIELD(cardSound);
}

static void ShowIn(Transform& container, const RewardItem& reward) {
  RewardItemContentUIBase::Show(container, *The::DailyQuestsParameters()->chestRewardItemsUIContentConfig,
                                {reward});
}

// ---- A chest ----

void DailyPrizeScreenBase::InitInternal() {
  UIScreen::InitInternal();
  renderSceneLoader->Loaded.Subscribe<&DailyPrizeScreenBase::ShowChest>(this);
  continueButton->Clicked.Subscribe<&DailyPrizeScreenBase::OnContinueClicked>(this);
}

Ref<RewardChestRenderScene> DailyPrizeScreenBase::Chest() const {
  return RewardChestRenderScene::In(*renderSceneLoader);
}
void DailyPrizeScreenBase::ShowChest() {
  // A scene that finishes loading after the click is left alone, or a closed chest would appear
  // once the opening has begun.
  if (const auto chest = Chest(); chest && !isOpened_) chest->ShowChestReward(ChestType());
}

void DailyPrizeScreenBase::OnContinueClicked() {
  // The exchange returns the old value: the first click gets false and goes on, a second gets true
  // and leaves. Open thus starts once, and no prize is asked for twice.
  if (std::exchange(isOpened_, true)) return;
  tapToContinueTextObject->SetActive(false);
  continueButton->sceneObject().SetActive(false);
  if (const auto chest = Chest()) chest->PlayOpenCurrentChestRewardAnimation();
  openSound.Play();
  Open().Forget();
}

// Both arguments are taken by value, so the coroutine keeps its own copies while it waits. Without
// a reward there is no picture and no wait, and the screen hides at once.
Task<> DailyPrizeScreenBase::ShowReward(std::optional<RewardItem> reward, Objects toggled) {
  if (reward) ShowIn(*rewardContainer, *reward);
  rewardContainer->sceneObject().SetActive(true);
  // Flips whatever state an object has, so one list can hold both things to show and things to
  // hide.
  for (const Ref<SceneObject>& object : toggled) object->SetActive(!object->ActiveSelf());
  if (reward) co_await Delay(rewardShowDuration, Life());
  Hide();
}

Task<> DailyQuestsChestScreenUI::Open() {
  co_await Delay(delayBeforeShowReward, Life());
  // The result may be empty; ShowReward deals with that, so the screen still closes.
  const std::optional<RewardItem> reward = The::DailyQuestsManager()->OpenDailyChest();
  if (const auto chest = Chest()) chest->PlayHideCurrentChestRewardAnimation();
  co_await ShowReward(reward, objectsToToggleAfterOpeningChest);
}

// ---- A card ----

void DailyDeckCard::OnCreate() {
  // Read before any tween moves the card, since MoveCards sends it back to this place.
  initialPosition = Get<RectTransform>()->AnchoredPosition();
  rewardContainerObject->SetActive(false);
  cardObject->SetActive(true);
  // Stays off until the end of Shuffle, so a card can't be picked while its face is shown or while
  // it moves.
  SetCanBeChosen(false);
  button->Clicked += {this, [this] { Chosen(this); }};
}
void DailyDeckCard::SetRewardItem(const RewardItem& reward) {
  ShowIn(rewardContainerObject->transform(), reward);
}
void DailyDeckCard::Flip() {
  // One half of a turn: the width shrinks to 0, the sides are swapped while nothing can be seen,
  // and the width grows back to 1. With flipDuration 0.3 each half takes 0.15 s.
  auto turn = [this](float to) {
    return Tween::Scale(transform(), Vec3(to, 1, 1), flipDuration / 2)->SetEase(Ease::InOutQuad);
  };
  // The callback runs after Flip has returned, so it holds a copy of turn and not a reference to
  // the local.
  turn(0)->OnComplete({this, [this, turn] {
                         rewardContainerObject->SetActive(!rewardContainerObject->ActiveSelf());
                         cardObject->SetActive(!cardObject->ActiveSelf());
                         turn(1);
                       }});
}
void DailyDeckCard::SetCanBeChosen(bool can) { button->SetInteractable(can); }

// ---- The cards ----

void DailyQuestsDeckScreenUI::InitInternal() {
  DailyPrizeScreenBase::InitInternal();
  isChestMode = !The::DailyQuestsParameters()->data.useDeckInsteadOfChestAsMainPrize;
  chestModeObject->SetActive(isChestMode);
  for (const Ref<DailyDeckCard>& card : cards)
    card->Chosen.Subscribe<&DailyQuestsDeckScreenUI::OnCardChosen>(this);
}

void DailyQuestsDeckScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  DailyPrizeScreenBase::Show(parameters);
  titleText->SetActive(false);
  // Must come before OnWindowShown, which decides by selectedReward whether to go on.
  const DailyQuestsManager::DailyDeck deck = The::DailyQuestsManager()->OpenDailyDeck();
  selectedReward = deck.selectedReward;
  // Surplus cards are destroyed before the resize drops their references. With nine cards and a
  // deck of seven, those at 7 and 8 go and seven stay. A deck longer than the list destroys
  // nothing, and its extra rewards are not shown.
  for (size_t i = deck.cards.size(); i < cards.size(); ++i) Destroy(&cards[i]->sceneObject());
  cards.resize(std::min(cards.size(), deck.cards.size()));
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->SetRewardItem(deck.cards[i]);
    // In chest mode the cards stay hidden until Open brings them out of the chest.
    cards[i]->sceneObject().SetActive(!isChestMode);
  }
}
void DailyQuestsDeckScreenUI::OnWindowShown() {
  DailyPrizeScreenBase::OnWindowShown();
  // With no prize to give, the screen closes before any card can be picked. In chest mode nothing
  // else starts here: the click on the chest leads to Open.
  if (!selectedReward) return Hide();
  if (!isChestMode) Shuffle().Forget();
}

// Starts the tweens and returns at once. A caller that needs the cards in place waits
// shufflingDuration / 2 itself, 0.4 s by default.
void DailyQuestsDeckScreenUI::MoveCards(bool together) {
  for (const Ref<DailyDeckCard>& card : cards) {
    const Vec2 place = together ? cardsCenter->AnchoredPosition() : card->InitialPosition();
    Tween::Anchor(card->transform(), place, shufflingDuration / 2)->SetEase(Ease::InOutQuad);
  }
}

Task<> DailyQuestsDeckScreenUI::Open() {
  const CancelToken life = Life();
  co_await Delay(delayBeforeSpawnCards, life);
  if (const auto chest = Chest()) chest->PlayHideCurrentChestRewardAnimation();
  for (const Ref<DailyDeckCard>& card : cards) {
    card->sceneObject().SetActive(true);
    // Puts the card at the centre first, so that MoveCards(false) spreads the deck from there.
    card->Get<RectTransform>()->SetAnchoredPosition(cardsCenter->AnchoredPosition());
  }
  MoveCards(false);
  co_await Delay(shufflingDuration / 2, life);
  // Turned off after the cards have reached their places, not while they still fly.
  chestModeObject->SetActive(false);
  co_await Shuffle();
}

void DailyQuestsDeckScreenUI::FlipCards() {
  for (const Ref<DailyDeckCard>& card : cards) card->Flip();
  cardSound.Play();
}
// With the default times the cards turn up after 0.5 s and down 2 s later, wait 0.4 s, then gather
// and spread for 0.4 s each: 3.7 s until one can be picked. The delays after a flip must outlast
// flipDuration, or two turns would work on the same scale at once.
Task<> DailyQuestsDeckScreenUI::Shuffle() {
  const CancelToken life = Life();
  co_await Delay(delayBeforeShowCards, life);
  FlipCards();
  co_await Delay(delayBeforeHideCards, life);
  FlipCards();
  co_await Delay(delayBeforeShuffling, life);
  MoveCards(true);
  co_await Delay(shufflingDuration / 2, life);
  // Each card returns to its own place. None need to change places, because OnCardChosen puts the
  // prize into whichever card is picked.
  MoveCards(false);
  co_await Delay(shufflingDuration / 2, life);
  titleText->SetActive(true);
  for (const Ref<DailyDeckCard>& card : cards) card->SetCanBeChosen(true);
}

void DailyQuestsDeckScreenUI::OnCardChosen(const Ref<DailyDeckCard>& chosen) {
  // Locks the whole deck first, so a second pick can't start ShowChosen again.
  for (const Ref<DailyDeckCard>& card : cards) card->SetCanBeChosen(false);
  // Replaces the content while the card still lies face down; after the flip the change would be
  // seen.
  chosen->SetRewardItem(*selectedReward);
  chosen->Flip();
  cardSound.Play();
  ShowChosen().Forget();
}
Task<> DailyQuestsDeckScreenUI::ShowChosen() {
  // Gives the chosen card time to turn, 0.3 s of the default 1 s, before ShowReward toggles the
  // objects.
  co_await Delay(delayAfterChoosing, Life());
  co_await ShowReward(selectedReward, objectToToggleAfterChoosing);
}

}  // namespace Ortavia::Velodash
