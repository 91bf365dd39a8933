#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Windows/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

void CompletedRaceLevelUIScreenFlow::Show() {
  auto parameters = New<LevelCompletedUIA::Parameters>();
  parameters->placeInRace = data_.playerCarPlaceInRace;
  parameters->totalCurrencyWithReward = The::PlayerProfile()->CurrencyAmount();
  parameters->currencyReward = data_.playerCurrencyReward;
  parameters->onFinish = Bind<&CompletedRaceLevelUIScreenFlow::Complete>(this);
  The::UIController()->ChangeScreenUITo<LevelCompletedUIA>(parameters);
}

}  // namespace Ortavia::Velodash
