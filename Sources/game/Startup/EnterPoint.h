// Where the game begins: a component of the first scene that walks through the states of the start-up.
#pragma once

#include "Sources/game/CloudSaves/CloudSavesService.h"
#include "Sources/game/Startup/StateMachine.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::Startup {
class PreloadingController;
}

namespace RiruzuraVozav::MainFSM {

struct EnterPointStatesContext;

/// It lives as long as the application.
class EnterPoint : public engine::Component, public Ortavia::Velodash::IPlayerSaveBarrier {
 public:
  bool IsReachedPlayerSave() const override;
  const StateMachine& Machine() const { return _stateMachine; }
  EnterPointStatesContext& Context() const { return *_statesContext; }

 protected:
  void OnCreate() override;
  void OnUpdate() override { _stateMachine.UpdateLocal(); }
  void OnDestroy() override;

 private:
  template <class State>
  void Add(int next);

  bool _enableRemoteConfigs = true;
  engine::Ref<Ortavia::Velodash::Startup::PreloadingController> _preloadingController;
  engine::Ref<EnterPointStatesContext> _statesContext;
  StateMachine _stateMachine;
  REFLECTED(EnterPoint);
};

}  // namespace RiruzuraVozav::MainFSM
