// The services of others that the game uses, one of a kind at a time.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace engine::sdk {

/// A phone puts the real ones in; everywhere else the stand-ins answer, which a test or a person may script.
/// Every request is answered exactly once, on the main thread, in a later frame, also with a failure.
///
///   Mediation::Current().Load(AdFormat::Rewarded, unit);
///   StandIns::Ads().fills = false;
template <class Service>
class Outside : public Object {
 public:
  static Service& Current() {
    if (!*current) *current = Service::MakeStandIn();
    return **current;
  }
  static void Use(Ref<Service> service) { *current = std::move(service); }

 private:
  inline static Static<Ref<Service>> current;
};

}  // namespace engine::sdk
