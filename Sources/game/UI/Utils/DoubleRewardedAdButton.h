// Two ads in a row, each with a reward of its own: how far the player is.
#pragma once

#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

// Keeps how far the player is in an offer of two rewarded ads, apart from the buttons that show
// it. A state object starts as Disabled, moves on when an ad has been viewed and raises
// StateChanged, so that buttons sharing it stay in step. The currency branch adds what each of the
// two ads pays, which its subclasses supply. ResolveStateController hands out the shared object
// for a button type.
enum class ECurrencyIncomeSource : int;
enum class ECurrencyType : int;

enum class EDoubleRewardedAdButtonState : int { Disabled = 0, FirstAdActive = 1, SecondAdActive = 2 };
enum class EDoubleRewardedAdButtonType : int { NotEnoughMoney = 0 };

class DoubleRewardedAdButtonStateBase : public engine::Object {
 public:
  engine::Event<> StateChanged;

  EDoubleRewardedAdButtonState CurrentState() const { return state_; }
  // The new state is stored before the event is raised, so handlers that call CurrentState()
  // already read it. Setting FirstAdActive while it is FirstAdActive raises nothing.
  void SetState(EDoubleRewardedAdButtonState state) {
    if (std::exchange(state_, state) != state) StateChanged();
  }
  static EDoubleRewardedAdButtonState ResolveNextState(EDoubleRewardedAdButtonState state);
  void ResetToFirstAdState() { SetState(EDoubleRewardedAdButtonState::FirstAdActive); }
  virtual void OnRewardedAdViewed() { SetState(ResolveNextState(state_)); }

 private:
  EDoubleRewardedAdButtonState state_ = EDoubleRewardedAdButtonState::Disabled;
};

class CurrencyDoubleRewardedAdButtonStateBase : public DoubleRewardedAdButtonStateBase {
 public:
  virtual ECurrencyType CurrencyType() const = 0;
  virtual ECurrencyIncomeSource CurrencyIncomeSource() const = 0;
  virtual int FirstRewardedAdRewardAmount() const = 0;
  virtual int SecondRewardedAdRewardAmount() const = 0;
};

class NotEnoughMoneyDoubleRewardedAdButtonState final : public CurrencyDoubleRewardedAdButtonStateBase {
 public:
  ECurrencyType CurrencyType() const override;
  ECurrencyIncomeSource CurrencyIncomeSource() const override;
  int FirstRewardedAdRewardAmount() const override;
  int SecondRewardedAdRewardAmount() const override;
};

struct EDoubleRewardedAdButtonTypeExtensions {
  /// All places that make the same offer share it. It outlives a change of the profile.
  static const engine::Ref<DoubleRewardedAdButtonStateBase>& ResolveStateController(
      EDoubleRewardedAdButtonType buttonType);
};

}  // namespace Ortavia::Velodash
