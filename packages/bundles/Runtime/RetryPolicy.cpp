/*
 * Stops on errors that can't be recovered from and on spent attempts; otherwise answers with a
 * wait that is multiplied after each failure, up to a ceiling.
 */
#include "packages/bundles/Runtime/RetryPolicy.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

RetryDecision DefaultRetryPolicy::ShouldRetry(const RetryContext& context) const {
  if (context.Error.Category == BundleErrorCategory::NonRecoverable)
    return RetryDecision::Stop("Non-recoverable error: " + NameOf(context.Error.ErrorType));
  if (context.AttemptCount >= _maxAttempts)
    return RetryDecision::Stop(Format("Max attempts ({0}) reached", _maxAttempts));
  // With 2 seconds and a factor of 3, failures 1, 2 and 3 wait 2, 6 and 18 seconds before the
  // ceiling applies.
  const double delay = _initialDelay.TotalSeconds() * std::pow(double(_multiplier), context.AttemptCount - 1);
  return RetryDecision::Retry(TimeSpan::FromSeconds(std::min(delay, _maxDelay.TotalSeconds())),
                              Format("Attempt {0} of {1}", context.AttemptCount + 1, _maxAttempts));
}

}  // namespace RiruzuraVozav::Bundles
