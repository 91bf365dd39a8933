#include "Sources/game/Level/OpenThursdayJackpotUIScreenFlow.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsScreenThursdayJackpot.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

void OpenThursdayJackpotUIScreenFlow::Show() {
  using Screen = LiveOpsEvents::UILiveOpsScreenThursdayJackpot;
  auto parameters = engine::New<Screen::Parameters>();
  parameters->Event = event_;
  parameters->OnHidden = engine::Bind<&OpenThursdayJackpotUIScreenFlow::Complete>(this);
  The::UIController()->ChangeScreenUITo<Screen>(parameters);
}

}  // namespace Ortavia::Velodash
