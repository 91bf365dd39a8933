/*
 * Shows cards, ads and strips above the game, each a copy of an asset under a canvas of its own.
 * Above makes that canvas inactive, the caller fills in the parts, and only then is it activated.
 * Cards and ads also enter the covers list, and while that has entries the game gets no keys and
 * the last one gets the back key. Strips stay out of it, so the game keeps its keys. Close takes a
 * card off the list and destroys it.
 */
#include "engine/sdk/Card.h"

#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Input.h"
#include "engine/host/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace engine::sdk {

namespace {

/// A card that covers the game, and what the back key does there.
struct Cover {
  // Holds the card until Close; destroying it by other means would leave the keys taken from the
  // game.
  Ref<SceneObject> card;
  std::function<void()> back;
};
Static<std::vector<Cover>> covers;

const bool keepsKeysFromGame = FrameLoop::On(Phase::EarlyTasks, [] {
  if (covers->empty()) return;
  const bool goesBack = Input::WentDown(Key::Back);
  Input::TakeKeys();
  // A copy, because the callback may close its card and so erase the entry that holds the
  // function.
  if (auto back = covers->back().back; goesBack && back) back();
});

}  // namespace

/// Not seen yet: its labels translate what they say when they appear.
static Ref<SceneObject> Above(const std::string& address) {
  if (!Window::IsShown()) return {};
  Ref<SceneObject> source = Assets::Get<SceneObject>(address);
  if (!source) throw KeyError("there is no " + address);
  Ref<SceneObject> canvas = SceneObject::MakeRect("Outside");
  canvas->SetActive(false);
  canvas->KeepThroughLoads();
  canvas->Add<Canvas>()->sortingOrder = 30'000;
  // Becomes child 0 of the canvas, where Part and ShowStrip look for it.
  Instantiate(source, &canvas->transform());
  return canvas;
}

// The path starts below the copied asset, not at the canvas. A missing part throws, so callers
// needn't test for null.
static SceneObject& Part(const Ref<SceneObject>& card, std::string_view path) {
  Transform* found = card->transform().Child(0).Find(path);
  if (!found) throw KeyError("the card has no " + std::string(path));
  return found->sceneObject();
}

Ref<SceneObject> Card::Show(const std::string& title, const std::string& message,
                            const std::vector<std::string>& buttons, std::function<void(int)> pressed,
                            int backButton) {
  constexpr int places = 3;
  Ref<SceneObject> card = Above("UI/Outside/Card");
  if (!card) return {};
  Part(card, "Card/Title").Get<Text>()->text = title;
  Part(card, "Card/Message").Get<Text>()->text = message;
  // Empty labels get no button, yet the others keep their numbers in the caller's list.
  std::vector<int> used;
  for (int i = 0; i < std::ssize(buttons); ++i)
    if (!buttons[i].empty()) used.push_back(i);
  // The last place has the colour of the way on.
  for (int place = places, left = int(used.size()); place > 0; --place) {
    // Filled from the last place backwards: {"No", "", "Yes"} puts "Yes" with number 2 on Button3,
    // "No" with number 0 on Button2, and hides Button1. There is room for three labels.
    SceneObject& button = Part(card, "Card/Buttons/Button" + std::to_string(place));
    button.SetActive(left > 0);
    if (left == 0) continue;
    const int number = used[--left];
    button.GetInChildren<Text>(true)->text = buttons[number];
    Ref<Button> control = button.Get<Button>();
    control->Clicked += {control, [pressed, number] { pressed(number); }};
  }
  // Below 0 the function is empty: the back key is still kept from the game but calls nothing.
  covers->push_back(
      {card, backButton < 0 ? std::function<void()>() : [pressed, backButton] { pressed(backButton); }});
  card->SetActive(true);
  return card;
}

Task<bool> Card::Tell(std::string title, std::string message) {
  Completion<> read;
  // The back key counts as button 0, so it ends the wait like OK does. The lambda's copy of `read`
  // has to share its state with the one awaited below.
  Ref<SceneObject> card = Show(title, message, {"OK"}, [read](int) { read.Set(); }, 0);
  if (!card) co_return false;
  co_await read;
  Close(card);
  co_return true;
}

Ref<SceneObject> Card::ShowAd(bool rewarded, const std::function<void()>& left) {
  Ref<SceneObject> ad = Above("UI/Outside/Ad");
  if (!ad) return {};
  Part(ad, "Card/Hint").SetActive(rewarded);
  Ref<Button> leave = Part(ad, "Leave").Get<Button>();
  // The button and the back key both call `left`; neither closes the ad, which is up to the
  // caller.
  leave->Clicked += {leave, left};
  covers->push_back({ad, left});
  ad->SetActive(true);
  return ad;
}

void Card::SetCount(const Ref<SceneObject>& ad, int seconds) {
  // Does nothing without an ad, so a caller needn't check whether ShowAd gave one.
  if (ad) Part(ad, "Card/Count/Number").Get<Text>()->text = std::to_string(seconds);
}

Ref<SceneObject> Card::ShowStrip(const std::string& words, bool atTop) {
  Ref<SceneObject> card = Above("UI/Outside/Strip");
  if (!card) return {};
  auto& strip = static_cast<RectTransform&>(card->transform().Child(0));
  // Spans the full width, with anchors and pivot on the same edge: at the top both have y = 1, so
  // position 0 lies flush against it.
  strip.SetAnchors({0, atTop ? 1.f : 0.f}, {1, atTop ? 1.f : 0.f});
  strip.SetPivot({0.5f, atTop ? 1.f : 0.f});
  strip.SetAnchoredPosition({0, 0});
  Part(card, "Words").Get<Text>()->text = words;
  card->SetActive(true);
  return card;
}

// An empty reference is fine, and the caller's own is empty afterwards, so closing twice does no
// harm.
void Card::Close(Ref<SceneObject>& card) {
  std::erase_if(*covers, [&](const Cover& cover) { return cover.card == card; });
  if (card) Destroy(card);
  card = nullptr;
}

}  // namespace engine::sdk
