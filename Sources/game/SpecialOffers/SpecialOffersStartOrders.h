// Whose turn it is, among offers that take turns.
#pragma once

#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"

namespace Ortavia::Velodash {

class SpecialOfferImplementationBase;
class SpecialOffersManager;

class SpecialOffersStartOrderImplementationBase : public engine::Object {
 public:
  SpecialOffersStartOrderImplementationBase(SpecialOffersStartOrderDefinition definition,
                                            engine::Weak<SpecialOffersManager> offers)
      : StartOrderDefinition(std::move(definition)), _offers(std::move(offers)) {}

  const SpecialOffersStartOrderDefinition StartOrderDefinition;

  bool ContainsOffer(int offerId) const { return IndexOf(offerId) >= 0; }
  /// Of an offer that could start now but for its turn.
  bool CheckOfferStartOrder(int offerId) const;

 protected:
  virtual bool IsTurnOf(int index) const = 0;
  int Count() const { return int(StartOrderDefinition.specialOfferIds.size()); }
  /// Unset when it is switched off.
  engine::Ref<SpecialOfferImplementationBase> OfferAt(int index) const;
  /// Those that ever ran, the latest start first.
  std::vector<int> StartedIndexes() const;

 private:
  int IndexOf(int offerId) const;  // -1 when there is none
  const engine::Weak<SpecialOffersManager> _offers;
};

class IndependentOffersStartOrderImplementation final : public SpecialOffersStartOrderImplementationBase {
 public:
  using SpecialOffersStartOrderImplementationBase::SpecialOffersStartOrderImplementationBase;

 private:
  bool IsTurnOf(int) const override { return true; }
};

/// One after the other, but for those that aren't ready. Two of them may run at a time.
class ConsequentOffersStartOrderImplementation final : public SpecialOffersStartOrderImplementationBase {
 public:
  using SpecialOffersStartOrderImplementationBase::SpecialOffersStartOrderImplementationBase;

 private:
  bool IsTurnOf(int index) const override;
};

/// The first few take turns, one at a time. The next ones come only when one of these is no longer available.
class ClampedConsequentOffersStartOrderImplementation final
    : public SpecialOffersStartOrderImplementationBase {
 public:
  using SpecialOffersStartOrderImplementationBase::SpecialOffersStartOrderImplementationBase;

 private:
  bool IsTurnOf(int index) const override;
  int Next(std::vector<int> started) const;
};

struct SpecialOffersStartOrderExtensions {
  /// Unset for an unknown type, which a remote config may name.
  static engine::Ref<SpecialOffersStartOrderImplementationBase> GetImplementation(
      const SpecialOffersStartOrderDefinition& startOrderDefinition,
      const engine::Weak<SpecialOffersManager>& offers);
};

}  // namespace Ortavia::Velodash
