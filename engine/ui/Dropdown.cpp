/*
 * Holds one choice out of a list of texts and, while open, a button for each of them. Opening
 * copies the template row per option; a click on a copy closes the list first and sets the value
 * after, which raises ValueChanged only when the number differs. A row, a second click, a touch
 * elsewhere or disabling closes it, and closing destroys the copies.
 */
#include "engine/ui/Dropdown.h"

#include "engine/host/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {

void Dropdown::OnEnable() {
  if (item) item->sceneObject().SetActive(false);
  if (list) list->SetActive(false);
  Show();
}

void Dropdown::OnDisable() { Close(); }

void Dropdown::Show() {
  if (caption) caption->text = value >= 0 && value < std::ssize(options) ? options[value] : "";
}

void Dropdown::SetWithoutNotify(int next) {
  // With three options 7 becomes 2 and -1 becomes 0; without options the upper bound would lie
  // below the lower, so 0 is set directly.
  value = options.empty() ? 0 : std::clamp(next, 0, int(options.size()) - 1);
  Show();
}

void Dropdown::SetValue(int next) {
  int before = value;
  SetWithoutNotify(next);
  if (value != before) ValueChanged(value);
}

void Dropdown::SetOptions(std::vector<std::string> next) {
  options = std::move(next);
  SetWithoutNotify(0);
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  if (open_) {
    Close();
  } else {
    Open();
  }
}

void Dropdown::Open() {
  if (open_ || !list || !item) return;
  open_ = true;
  for (int i = 0; i < std::ssize(options); ++i) {
    Ref<Button> row = Instantiate(item, item->transform().Parent());
    row->sceneObject().SetActive(true);
    if (Ref<Text> words = row->GetInChildren<Text>(true)) words->text = options[i];
    row->Clicked += {this, [this, i] {
                       Close();
                       SetValue(i);
                     }};
    items_.push_back(row);
  }
  list->SetActive(true);
}

void Dropdown::Close() {
  // The flag falls before the work, so a call on a closed list, as from OnDisable, does nothing.
  if (!std::exchange(open_, false)) return;
  for (const Ref<Button>& row : items_) {
    if (row) Destroy(Ref<SceneObject>(&row->sceneObject()));
  }
  items_.clear();
  if (list) list->SetActive(false);
}

void Dropdown::OnUpdate() {
  if (!open_) return;
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != Touch::Phase::Began) continue;
    Ref<SceneObject> under = Canvas::Topmost(touch.position).object;
    // A touch on the control itself counts as own: closed here, the list would be opened again by
    // the click that follows.
    bool own = under &&
               (under->transform().IsChildOf(transform()) || under->transform().IsChildOf(list->transform()));
    if (!own) Close();
  }
}

REFLECT(Dropdown) {
  BASE(Control);
  FIELD(options);
  FIELD(caption);
  FIELD(list);
  FIELD(item);
  FIELD(value);
}

}  // namespace engine
