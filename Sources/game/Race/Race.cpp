/*
 * Creates the currency sequence manager here, because the header only declares its type.
 */
#include "Sources/game/Race/Race.h"

#include "Sources/game/Collectables/Core/CollectableCurrency.h"

namespace Ortavia::Velodash {

Race::Race()
    : _collectableCurrencySequenceManager(engine::New<Velodash::CollectableCurrencySequenceManager>()) {}

}  // namespace Ortavia::Velodash
