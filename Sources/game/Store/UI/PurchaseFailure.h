// What the player reads when nothing was bought.
#pragma once

#include <optional>

#include "Sources/game/Values/Currency.h"
#include "engine/core/Object.h"

namespace engine {
class Transform;
}
namespace Ortavia::UI {
class ShortTimeNotificationUI;
}

namespace Ortavia::Velodash {

class IAPProductDefinition;

/// The message appears below `parent`. Gives the price if the player couldn't pay it.
std::optional<Currency> ExplainPurchaseFailure(
    const IAPProductDefinition& product, const engine::Ref<UI::ShortTimeNotificationUI>& messageTemplate,
    engine::Transform& parent);

}  // namespace Ortavia::Velodash
