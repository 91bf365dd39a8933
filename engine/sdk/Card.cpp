#include "engine/sdk/Card.h"

#include "engine/assets/Assets.h"
#include "engine/host/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace engine::sdk {

/// Not seen yet: its labels translate what they say when they appear.
static Ref<SceneObject> Above(const std::string& address) {
  if (!Window::IsShown()) return {};
  Ref<SceneObject> source = Assets::Get<SceneObject>(address);
  if (!source) throw KeyError("there is no " + address);
  Ref<SceneObject> canvas = SceneObject::MakeRect("Outside");
  canvas->SetActive(false);
  canvas->KeepThroughLoads();
  canvas->Add<Canvas>()->sortingOrder = 30'000;
  Instantiate(source, &canvas->transform());
  return canvas;
}

static SceneObject& Part(const Ref<SceneObject>& card, std::string_view path) {
  Transform* found = card->transform().Child(0).Find(path);
  if (!found) throw KeyError("the card has no " + std::string(path));
  return found->sceneObject();
}

Ref<SceneObject> Card::Show(const std::string& title, const std::string& message,
                            const std::vector<std::string>& buttons, std::function<void(int)> pressed) {
  Ref<SceneObject> card = Above("UI/Outside/Card");
  if (!card) return {};
  Part(card, "Card/Title").Get<Text>()->text = title;
  Part(card, "Card/Message").Get<Text>()->text = message;
  for (int i = 0; i < 3; ++i) {
    SceneObject& button = Part(card, "Card/Buttons/Button" + std::to_string(i + 1));
    bool used = i < std::ssize(buttons) && !buttons[i].empty();
    button.SetActive(used);
    if (!used) continue;
    button.GetInChildren<Text>(true)->text = buttons[i];
    Ref<Button> control = button.Get<Button>();
    control->Clicked += {control, [pressed, i] { pressed(i); }};
  }
  card->SetActive(true);
  return card;
}

Task<bool> Card::Tell(std::string title, std::string message) {
  Completion<> read;
  Ref<SceneObject> card = Show(title, message, {"OK"}, [read](int) { read.Set(); });
  if (!card) co_return false;
  co_await read;
  Close(card);
  co_return true;
}

Ref<SceneObject> Card::ShowAd(bool rewarded, std::function<void()> left) {
  Ref<SceneObject> ad = Above("UI/Outside/Ad");
  if (!ad) return {};
  Part(ad, "Card/Hint").SetActive(rewarded);
  Ref<Button> leave = Part(ad, "Leave").Get<Button>();
  leave->Clicked += {leave, std::move(left)};
  ad->SetActive(true);
  return ad;
}

void Card::SetCount(const Ref<SceneObject>& ad, int seconds) {
  if (ad) Part(ad, "Card/Count/Number").Get<Text>()->text = std::to_string(seconds);
}

Ref<SceneObject> Card::ShowStrip(const std::string& words, bool atTop) {
  Ref<SceneObject> card = Above("UI/Outside/Strip");
  if (!card) return {};
  auto& strip = static_cast<RectTransform&>(card->transform().Child(0));
  strip.SetAnchors({0, atTop ? 1.f : 0.f}, {1, atTop ? 1.f : 0.f});
  strip.SetPivot({0.5f, atTop ? 1.f : 0.f});
  strip.SetAnchoredPosition({0, 0});
  Part(card, "Words").Get<Text>()->text = words;
  card->SetActive(true);
  return card;
}

void Card::Close(Ref<SceneObject>& card) {
  if (card) Destroy(card);
  card = nullptr;
}

}  // namespace engine::sdk
