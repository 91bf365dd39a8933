#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"

#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"

using namespace engine;

namespace Ortavia::Velodash {

void CompletedRaceLevelUIScreenFlow::Show() {
  auto parameters = New<LevelCompletedUIA::Parameters>();
  parameters->placeInRace = data_.playerCarPlaceInRace;
  parameters->totalCurrencyWithReward = The::PlayerProfile()->CurrencyAmount();
  parameters->currencyReward = data_.playerCurrencyReward;
  parameters->onFinish = Bind<&CompletedRaceLevelUIScreenFlow::OnResultsFinished>(this);
  The::UIController()->ChangeScreenUITo<LevelCompletedUIA>(parameters);
}

void CompletedRaceLevelUIScreenFlow::OnResultsFinished() {
  // Who may retry decides only now whether this race counts.
  if (ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel) {
    The::LevelChanger()->OnLevelCompleted(data_.isPlayerWon, data_.playerCarPlaceInRace);
  }
  The::EventManager()->LevelCompleteRewardCalculated.Invoke();
  Complete();
}

}  // namespace Ortavia::Velodash
