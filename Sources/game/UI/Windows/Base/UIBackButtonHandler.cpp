/*
 * Keeps a stack of records of opened windows and uses it to answer the back key. Windows that come
 * to the top push a record, and windows that hide take theirs off, except for screens that hide
 * during a screen change. Going back takes records off the end until one is a screen that may be
 * shown, and asks the UIController for it. The stack holds types and parameters, not windows, so a
 * screen can be unloaded and still be returned to.
 */
#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/host/Input.h"

using engine::Ref;

namespace Ortavia::Velodash {

UIWindowData::UIWindowData(const Ref<UIWindowBase>& window)
    : InstanceID(window->sceneObject().InstanceId()),
      WindowType(&engine::TypeOf(*window)),
      WindowParameters(window->WindowParameters()),
      Type(window->UIWindowType()) {}
std::string UIWindowData::ToText() const {
  return engine::Format("{0} {1} {2}", engine::NameOf(Type), WindowType->name, InstanceID);
}

// Constant initialization sets this before any constructor of a static object runs, so conditions
// in other source files can link themselves in whatever order those files are initialized.
static constinit const WindowCondition* firstCondition = nullptr;

// Puts itself at the head of the list. Nothing unlinks it, so a condition must live as long as the
// program, as a static one does.
WindowCondition::WindowCondition(engine::TypeGetter window, bool (*isAvailable)())
    : window(window), isAvailable(isAvailable), next(std::exchange(firstCondition, this)) {}

// The parameters can refuse first; after that every condition registered for exactly this type
// must agree. A type without conditions is available.
bool UIWindowAvailabilityHelper::IsWindowAvailable(const engine::TypeInfo& windowType,
                                                   const Ref<UIWindowParameters>& parameters) {
  if (parameters && !parameters->CanShowWindow()) return false;
  for (const WindowCondition* condition = firstCondition; condition; condition = condition->next) {
    if (&condition->window() == &windowType && !condition->isAvailable()) return false;
  }
  return true;
}

using Back = UIBackButtonHandler;

Back::UIBackButtonHandler(UIController& uiController) : uiController(uiController) {
  AddToUpdate(EUpdateLayer::Input, this);
}
void Back::Dispose() {
  RemoveFromUpdate(EUpdateLayer::Input, this);
  openedWindowsDataStack.clear();
  activeWindow = nullptr;
}

void Back::UpdateObject(float) {
  // The top record is the window in front, so going back needs a second one below it.
  if (!engine::Input::WentDown(engine::Key::Back) || openedWindowsDataStack.size() < 2) return;
  if (!activeWindow || !activeWindow->IsInputEnabled()) return;
  // Behind the sheets that close, another screen would stay over the next track.
  const Ref<LevelTransitionWindowUI>& sheets = LevelTransitionWindowUI::Current();
  if (sheets && !sheets->IsHidingOrHidden()) return;
  switch (activeWindow->TypeOfActionOnBackButton()) {
    case ETypeOfActionOnBackButton::GoToPreviousScreen:
      GoToPreviousScreen();
      break;
    case ETypeOfActionOnBackButton::HideWindow:
      // The record goes before the window hides. OnWindowHidden then finds none for a screen, and
      // so doesn't unwind to the one before as well.
      openedWindowsDataStack.pop_back();
      activeWindow->Hide();
      break;
    case ETypeOfActionOnBackButton::None:
      break;
  }
}

void Back::GoToPreviousScreen() {
  // The change would be dropped, and the way back with it.
  if (uiController.ScreenTransitionState() != EScreenTransitionState::None) return;
  // Takes off the record of the window being left. With Start, Garage, Store, this drops Store;
  // Unwind then takes off Garage and shows it, and showing it pushes its record again, which
  // leaves Start, Garage.
  if (!openedWindowsDataStack.empty()) openedWindowsDataStack.pop_back();
  Unwind();
}
void Back::Unwind() {
  while (!openedWindowsDataStack.empty()) {
    // A copy, since pop_back destroys the record that back() refers to.
    UIWindowData data = openedWindowsDataStack.back();
    openedWindowsDataStack.pop_back();
    if (data.IsScreen() &&
        UIWindowAvailabilityHelper::IsWindowAvailable(*data.WindowType, data.WindowParameters)) {
      uiController.ChangeScreenUITo(*data.WindowType, data.WindowParameters, false);
      return;
    }
    if (!data.IsScreen()) engine::LogError("skipped to show again: " + data.ToText());
    The::WindowEvents()->UIWindowUnavailableToShowFromBackstack.Invoke(data);
  }
}

bool Back::RemoveLast(const Ref<UIWindowBase>& window) {
  auto last = std::find_if(openedWindowsDataStack.rbegin(), openedWindowsDataStack.rend(),
                           [&](const UIWindowData& data) { return data.IsSame(window); });
  if (last == openedWindowsDataStack.rend()) return false;
  // A reverse iterator's base points one past its element, so the step forward comes first to give
  // a normal iterator to the same record.
  const auto record = std::next(last).base();
  // Popups over a screen go with it.
  const auto end = record->IsScreen() ? std::find_if(std::next(record), openedWindowsDataStack.end(),
                                                     [](const UIWindowData& data) { return data.IsScreen(); })
                                      : std::next(record);
  openedWindowsDataStack.erase(record, end);
  return true;
}
void Back::OnTopActiveWindowIsChanged(const Ref<UIWindowBase>& window) {
  activeWindow = window;
  // A window has at most one record: opening it again moves it to the end, with the parameters it
  // has now.
  std::erase_if(openedWindowsDataStack, [&](const UIWindowData& data) { return data.IsSame(window); });
  openedWindowsDataStack.emplace_back(window);
}
void Back::OnWindowHidden(const Ref<UIWindowBase>& window) {
  const Ref<UIWindowBase>& current = uiController.CurrentActiveScreenUI();
  // Another screen that is already up takes the place of the hidden one, so nothing has to be
  // brought back.
  bool hasFollower = current && current != window && !current->IsHidingOrHidden();
  if (window->UIWindowType() == EUIWindowType::Popup) {
    RemoveLast(window);
  } else if (window->UIWindowType() == EUIWindowType::Screen &&
             uiController.ScreenTransitionState() == EScreenTransitionState::None && RemoveLast(window) &&
             !hasFollower &&
             window->TypeOfActionOnWindowHidden() == ETypeOfActionOnWindowHidden::GoToPreviousScreen) {
    // RemoveLast has taken the record off already; GoToPreviousScreen would take off one too many.
    Unwind();
  }
}

}  // namespace Ortavia::Velodash
