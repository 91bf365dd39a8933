// One popup after another, each where it belongs.
#pragma once

#include <vector>

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

/// What becomes of a popup of the same class that waits already.
enum class EPopupEnqueueBehaviourType : int {
  EnqueueNew = 0,
  RemoveLastAndEnqueueNew = 1,
  KeepLastIgnoreNew = 2
};

enum class EScreenTransitionState : int { None = 0, ChangingScreen = 1 };

class IUIWindowsProvider {
 public:
  using WindowReady = engine::Action<const engine::Ref<UIWindowBase>&>;
  /// Unset when it can't be loaded, which is logged.
  virtual void GetWindowAsync(const engine::TypeInfo& windowType, const WindowReady& windowReadyCallback) = 0;
  virtual EScreenTransitionState ScreenTransitionState() const = 0;

 protected:
  ~IUIWindowsProvider() = default;
};

class UIPopupWindowsController final : public engine::Object {
 public:
  using Contexts = EPopupShowingContexts;
  using Behaviour = EPopupEnqueueBehaviourType;
  using Parameters = engine::Ref<UIWindowParameters>;

  /// The provider must live until Dispose().
  explicit UIPopupWindowsController(IUIWindowsProvider& windowsProvider) : windowsProvider(windowsProvider) {}

  void Dispose() { isDisposed_ = true; }

  /// Waits for a screen whose context is among these.
  void ShowPopup(const engine::TypeInfo& popupType, Contexts contexts, Parameters parameters,
                 Behaviour behaviour);
  /// Where the player is now, before all that waits: it answers what he did. If his screen goes first, it
  /// comes on the next one. What leaves the touches to others goes for it.
  void ShowPopup(const engine::TypeInfo& popupType, Parameters parameters, Behaviour behaviour);
  /// Only into the queue.
  void TriggerPopup(const engine::TypeInfo& popupType, Contexts contexts, Parameters parameters,
                    Behaviour behaviour);
  void ProcessPopupsQueue() { TryShowNext(true).Forget(); }
  void OnPopupShowingContextHasChanged(Contexts currentContext);
  /// For a game that begins anew.
  void ClearPopupsQueue(bool executeActionAfterAllPopupsWillBeShown);
  /// For a player who goes on: what waits for his screen, or is being loaded, doesn't come any more, unless
  /// its parameters insist.
  void RefuseWaiting(Contexts screen);
  /// At once when there is none.
  void ExecuteActionAfterAllPopupsWillBeShown(const engine::Action<>& action);

  std::vector<const engine::TypeInfo*> GetPresentPopupTypes() const;
  bool IsAnyPopupInQueue() const { return !popupsQueue.empty(); }
  const engine::Ref<UIPopupWindowBase>& ActivePopup() const { return activePopup_; }
  bool IsAnyPopupShownOrBeingLoaded() const {
    return activePopup_ || (isAnyPopupShownOrBeingLoaded_ && !wasClearedWhileLoading_);
  }
  Contexts CurrentContext() const { return currentContext_; }
  bool ArePopupsMuted() const { return arePopupsMuted_; }
  /// Then only answers come.
  void SetArePopupsMuted(bool muted) { arePopupsMuted_ = muted; }

 private:
  struct QueuedPopupData {
    Contexts ShowingContext;
    const engine::TypeInfo* PopupType;
    Parameters WindowParameters;
    bool isAnswer = false;
  };
  void Enqueue(QueuedPopupData popup, Behaviour behaviour);
  engine::Task<> TryShowNext(bool needFrameDelay);
  bool Fits(const QueuedPopupData& popup) const;
  void GiveWayToAnswer();
  static bool CanShow(const QueuedPopupData& popup);  // false when it has waited for too long
  void OnWindowReady(QueuedPopupData popup, const engine::Ref<UIWindowBase>& window);
  void OnActivePopupHidden();
  void GoOn();

  IUIWindowsProvider& windowsProvider;
  std::vector<QueuedPopupData> popupsQueue;
  engine::Action<> onAfterAllPopupsShown;
  bool wasClearedWhileLoading_ = false;
  Parameters beingLoaded_;
  engine::Ref<UIPopupWindowBase> activePopup_;
  bool isDisposed_ = false, isAnyPopupShownOrBeingLoaded_ = false, arePopupsMuted_ = false;
  Contexts currentContext_ = Contexts::None;
};

}  // namespace Ortavia::Velodash
