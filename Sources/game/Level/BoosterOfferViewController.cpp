/*
 * Decides whether a booster is offered before a race, picks which one, and shows the booster
 * screen. ExecuteView() asks IsOfferDue() first and picks afterwards, since picking moves
 * _lastShownBoosterIndex on. Two level counts space the offers out: one kept here for the latest
 * offer, one in the player's profile for the latest skip.
 */
#include "Sources/game/Level/BoosterOfferViewController.h"

#include "Sources/game/Boosters/UI/BoosterScreenUI.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

using Controller = BoosterOfferViewController;

static int CompletedLevels() { return The::PlayerProfile()->CompletedRegularAndBossLevelsCount(); }

const TypeInfo& Controller::GetViewType() const { return TypeOf<BoosterScreenUI>(); }

Task<bool> Controller::ExecuteView() {
  const Ref<BoosterDefinitionBase> booster = IsOfferDue() ? GetBoosterToShowInOffer() : nullptr;
  if (!booster) co_return false;
  auto parameters = New<BoosterScreenUI::Parameters>();
  parameters->BoosterDefinition = booster;
  // The count is taken as the window starts to hide, so no second offer comes until another level
  // is completed.
  parameters->WindowStartHiding = {this, [this] { _prevCompletedLevelsCount = CompletedLevels(); }};
  parameters->BoostersOfferSkipped = {
      this, [] { The::PlayerProfile()->SetLastLevelIndexWhereBoostersScreenWasShown(CompletedLevels()); }};
  The::UIController()->ChangeScreenUITo<BoosterScreenUI>(parameters);
  co_return co_await parameters->Gone;
}

bool Controller::IsOfferDue() const {
  const Ref<SpecialLevelConfig>& mission = The::LevelChanger()->SelectedSpecialLevelConfig();
  return The::BoostersParameters()->internalData.BoostersEnabled &&
         (!mission || mission->isBoostersAvailable) && IsBoosterOfferAvailableForCurrentLevel();
}

bool Controller::IsBoosterOfferAvailableForCurrentLevel() const {
  const Ref<BoostersParameters> boosters = The::BoostersParameters();
  if (!boosters->IsBoostersUnlocked()) return false;
  const int skipped = The::PlayerProfile()->LastLevelIndexWhereBoostersScreenWasShown();
  const int rest = boosters->internalData.NumberOfLevelsToNextBoostersOfferAfterSkip;
  // A negative value means that no skip is on record. After a skip at 10 levels with a rest of 3,
  // counts 10 to 12 get no offer and 13 may get one again.
  if (skipped >= 0 && CompletedLevels() - skipped < rest) return false;
  return _prevCompletedLevelsCount != CompletedLevels();
}

Ref<BoosterDefinitionBase> Controller::GetBoosterToShowInOffer() {
  const Ref<BoostersParameters> boosters = The::BoostersParameters();
  const BoostersChargesGameData& charges = The::PlayerProfile()->BoostersChargesData();
  std::vector<Ref<BoosterDefinitionBase>> offerable = boosters->m_BoosterDefinitions;
  std::erase_if(offerable, [](const auto& booster) { return !booster->HasBoosterOffer(); });
  // These are indices into offerable, not into the bank's full list. They stay put when a
  // booster's charges change, so the last shown index still fits.
  std::vector<int> candidates;
  for (int i = 0; i < int(offerable.size()); ++i) {
    const auto& booster = offerable[size_t(i)];
    if (booster->IsBoosterEnabled() &&
        charges.GetBoosterChargesAmount(booster->BoosterType()) <=
            boosters->internalData.NumberOfBoostersPlayerMustHaveToSkipBoostersOffer)
      candidates.push_back(i);
  }
  // A lone candidate may be the one shown last, and the search for a higher index would pass it
  // by.
  if (candidates.size() == 1) _lastShownBoosterIndex = -1;
  const auto next = std::ranges::upper_bound(candidates, _lastShownBoosterIndex);
  if (next == candidates.end()) return nullptr;
  // After the last offerable booster the round starts anew. With candidates 0 and 2 of three, 0 is
  // followed by 2, which resets the index to -1, and then 0 comes again.
  _lastShownBoosterIndex = *next + 1 == int(offerable.size()) ? -1 : *next;
  return offerable[size_t(*next)];
}

}  // namespace Ortavia::Velodash
