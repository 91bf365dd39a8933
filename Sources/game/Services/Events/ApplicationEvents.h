// What happens to the game as a whole: start-up, pause, settings.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class EGraphicsTierType : int;

struct ApplicationEvents {
  GameEvent<> GameRestarted;
  GameEvent<> GameLoadingEnd;
  GameEvent<> GameMusicPlayerReady;
  GameEvent<bool> GamePauseStateChanged;
  GameEvent<> StartScreenShowing;
  GameEvent<> StartScreenReceivedTime;  // the server was out of reach when it was shown
  GameEvent<> StartGameClicked;
  GameEvent<> LoadingScreenStart;
  GameEvent<> MainSceneLoadStart;
  GameEvent<> MainSceneLoadEnd;
  GameEvent<> ATTPopupShow;
  GameEvent<> ATTPopupHide;
  GameEvent<> RateTheGameShow;
  GameEvent<int> GraphicsQualityChanged;                          // level
  GameEvent<bool, EGraphicsTierType> GraphicsParametersResolved;  // qualityDetermined, tierType
};

EVENT_AREA(ApplicationEvents);

}  // namespace Ortavia::Velodash
