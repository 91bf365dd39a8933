// Whether and when a bundle that failed is tried again.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/TimeSpan.h"
#include "packages/bundles/Runtime/BundleLoadError.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

struct RetryContext {
  BundleLoadError Error;  // of the last attempt
  // Attempts already made, the failed one included; DefaultRetryPolicy takes 1 as the first
  // failure and names the next attempt by adding one.
  int AttemptCount = 0;
  // DefaultRetryPolicy doesn't read it: attempts are its limit, not time.
  engine::TimeSpan ElapsedTime;  // since the first attempt began
  std::string Label, ProcessId;
};

struct RetryDecision {
  bool ShouldRetry = false;
  engine::TimeSpan Delay;  // before the next attempt
  std::string Reason;      // for the log

  static RetryDecision Retry(engine::TimeSpan delay, std::string reason) {
    return {true, delay, std::move(reason)};
  }
  // The delay stays at its default and means nothing, as no attempt follows.
  static RetryDecision Stop(std::string reason) { return {false, {}, std::move(reason)}; }
};

class IRetryPolicy {
 public:
  virtual RetryDecision ShouldRetry(const RetryContext& context) const = 0;

 protected:
  // Not public, so a policy can't be deleted through this interface.
  ~IRetryPolicy() = default;
};

/// Waits longer after each attempt.
class DefaultRetryPolicy final : public engine::Object, public IRetryPolicy {
 public:
  // Copies its four limits once; a configuration changed later doesn't reach this policy.
  explicit DefaultRetryPolicy(const LoaderConfiguration& configuration)
      : DefaultRetryPolicy(configuration.MaxRetryAttempts, configuration.InitialRetryDelay,
                           configuration.RetryDelayMultiplier, configuration.MaxRetryDelay) {}
  DefaultRetryPolicy(int maxAttempts, engine::TimeSpan initialDelay, float multiplier,
                     engine::TimeSpan maxDelay)
      : _maxAttempts(maxAttempts),
        _initialDelay(initialDelay),
        _multiplier(multiplier),
        _maxDelay(maxDelay) {}

  RetryDecision ShouldRetry(const RetryContext& context) const override;

 private:
  // Counts the first attempt, too: with 3, a bundle gets two retries, and with 1 none.
  const int _maxAttempts;
  const engine::TimeSpan _initialDelay;
  const float _multiplier;
  // Caps each single wait, not their sum.
  const engine::TimeSpan _maxDelay;
};

}  // namespace RiruzuraVozav::Bundles
