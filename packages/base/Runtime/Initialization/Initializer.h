// Starts components one after another, with one progress for all.
#pragma once

#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Initialization/Progress.h"

namespace RiruzuraVozav::Base {

class IInitializable {
 public:
  /// Ends when it is ready, or fails. It may tell how far it is.
  virtual engine::Task<> Initialize(engine::Ref<IProgressReceiver> progress) = 0;

 protected:
  ~IInitializable() = default;
};

class Initializer final : public engine::Object {
 public:
  void Add(const engine::Ref<IProgressReceiver>& receiver) { _progressReceivers.push_back(receiver); }
  /// StateError for one that was added before.
  void Add(const engine::Ref<IInitializable>& initializable);

  /// In the order they were added. The first failure ends it, as the inner error of its own; the receivers
  /// are at 1 either way.
  engine::Task<> Initialize();

 private:
  struct Unit {
    engine::Ref<IInitializable> Initializable;
    engine::Ref<Base::Progress> Progress;
  };
  std::vector<engine::Ref<IProgressReceiver>> _progressReceivers;
  std::vector<Unit> _units;
};

}  // namespace RiruzuraVozav::Base
