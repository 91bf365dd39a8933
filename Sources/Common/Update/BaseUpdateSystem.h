// One layer of the update loop.
#pragma once

#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Object.h"

namespace Ortavia {

/// A layer as its users see it.
class IUpdater {
 public:
  virtual void AddToUpdate(const engine::Ref<::IUpdatable>& object) = 0;
  virtual void RemoveFromUpdate(const engine::Ref<::IUpdatable>& object) = 0;
  virtual void Clear() = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;

 protected:
  ~IUpdater() = default;
};

/// Objects may add and remove themselves and others while they are ticked: one that is added has its first
/// turn in the next pass, one that is removed has none any more.
class BaseUpdateSystem : public engine::Object, public ::IUpdatable, public IUpdater {
 public:
  bool CanBeRemovedFromUpdate() final { return false; }
  void UpdateObject(float deltaTime) final;

  void AddToUpdate(const engine::Ref<::IUpdatable>& object) final;
  void RemoveFromUpdate(const engine::Ref<::IUpdatable>& object) final;
  void Clear() final;
  void Pause() override { m_IsPaused = true; }
  void Resume() override { m_IsPaused = false; }
  bool IsPaused() const { return m_IsPaused; }

 protected:
  BaseUpdateSystem() = default;

 private:
  void Remove(engine::Ref<::IUpdatable>& object);
  std::vector<engine::Ref<::IUpdatable>> updatables;  // an unset one is taken out after the pass
  std::vector<engine::Ref<::IUpdatable>> left_;       // in this pass: one of them may just have its turn
  bool isInPass_ = false;
  bool m_IsPaused = false;
};

class SimpleUpdater : public BaseUpdateSystem {};

}  // namespace Ortavia
