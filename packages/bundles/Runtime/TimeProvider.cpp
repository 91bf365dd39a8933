/*
 * Answers for the clock interface with the engine's current UTC time.
 */
#include "packages/bundles/Runtime/TimeProvider.h"

#include "engine/host/Time.h"

namespace RiruzuraVozav::Bundles {

engine::DateTime SystemTimeProvider::UtcNow() const { return engine::Time::UtcNow(); }

}  // namespace RiruzuraVozav::Bundles
