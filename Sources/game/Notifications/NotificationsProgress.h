// Nobody watches how notifications get ready.
#pragma once

#include "packages/base/Runtime/Initialization/Progress.h"

namespace Ortavia::Velodash::Services::Notifications {

// Gives the service's Initialize the receiver it takes and drops each report. It has no state, so
// it makes no difference how often or in what order reports come.
class NotificationsProgress final : public engine::Object, public RiruzuraVozav::Base::IProgressReceiver {
 public:
  void Report(float) override {}
  void Report(const std::string&) override {}
  void Report(float, const std::string&) override {}
};

}  // namespace Ortavia::Velodash::Services::Notifications
