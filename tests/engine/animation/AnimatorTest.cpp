/*
 * Checks how an animator plays clips and changes states, with a controller and clips written as
 * JSON. The fixture makes a window from them with a card below it. Both carry a component whose
 * fields the clips move and whose methods their events call, and the words it gathers show which
 * events came and in what order. Tests move the time by frames or let Update(0) apply a state
 * without any time passing.
 */
#include "engine/animation/Animator.h"

#include "tests/engine/assets/Content.h"

namespace engine {

class FadingWindow : public Component {
 public:
  float alpha = 1;
  Vec3 place{0};
  Color tint;
  std::string heard;
  Ref<Animator> animator;

  void ShowedCallback() { heard += "showed "; }
  // The clip gives the number as text, "1", which arrives here as an int.
  void Step(int number) { heard += std::to_string(number) + " "; }
  void Close() {
    heard += "close ";
    // Switches off the very object whose animator is just raising this event.
    sceneObject().SetActive(false);
  }
  REFLECTED(FadingWindow);
};
// Tracks and events find members by these names, such as "FadingWindow.alpha" or "Close", so both
// sides must agree.
REFLECT(FadingWindow) {
  BASE(Component);
  FIELD(alpha);
  FIELD(place);
  FIELD(tint);
  METHOD(ShowedCallback);
  METHOD(Step);
  METHOD(Close);
}

// The card's tracks begin with its name, the window's with the component. The way from Waving to
// Idle has no condition and is taken when the clip is over. Spin runs at twice the speed.
struct AnimatorTest : Content {
  AnimatorTest()
      : Content({{"Window.json", R"({"FadingWindow": {}, "Animator": {"controller": "Moves"},
                    "children": [{"name": "Card", "position": [0, 0, 0], "FadingWindow": {}}]})"},
                 {"Moves.json", R"({"AnimatorController": {
                    "states": {"Idle": {}, "Showing": {"clip": "Showing"}, "Spin": {"clip": "Spin", "speed": 2},
                               "Hiding": {"clip": "Hiding"}, "Waving": {"clip": "Wave"}},
                    "transitions": [{"from": "Showing", "to": "Idle", "when": "AnimationCompleted"},
                                    {"from": "Idle", "to": "Spin", "when": "spinning"},
                                    {"from": "Spin", "to": "Idle", "when": "!spinning"},
                                    {"from": "Idle", "to": "Waving", "when": "pick=3"},
                                    {"from": "Waving", "to": "Idle"}]}})"},
                 {"Showing.json", R"({"Clip": {"tracks": {
                      "FadingWindow.alpha": [[0, 0], [0.2, 1]],
                      "Card.FadingWindow.place": [[0, [0, 0, 0]], [0.4, [4, 8, 0], "OutQuad"]],
                      "Card.FadingWindow.tint": [[0, "#000000FF"], [0.4, "#FFFFFFFF"]],
                      "Card.active": [[0, false], [0.1, true]]},
                    "events": [[0, "Step", "1"], [0.3, "Step", "2"], [0.4, "ShowedCallback"]]}})"},
                 {"Spin.json", R"({"Clip": {"length": 1, "loop": true, "events": [[0.5, "Step", "7"]]}})"},
                 {"Hiding.json", R"({"Clip": {"length": 0.1, "events": [[0.1, "Close"]]}})"},
                 {"Wave.json", R"({"Clip": {"length": 0.1, "events": [[0.1, "Step", "9"]]}})"},
                 {"Layers.json", R"(["Default"])"}}) {
    object = Instantiate(Assets::Get<SceneObject>("Window"));
    window = object->Get<FadingWindow>();
    animator = object->Get<Animator>();
    // The card has its own FadingWindow, so its place and tint are apart from the window's.
    card = object->transform().Find("Card")->sceneObject().Get<FadingWindow>();
  }
  Ref<SceneObject> object;
  Ref<FadingWindow> window, card;
  Ref<Animator> animator;
};

TEST_F(AnimatorTest, AClipMovesMembersBelowAndRaisesEachEventOnce) {
  animator->Play("Showing");
  animator->Update(0);
  EXPECT_EQ(window->alpha, 0);
  EXPECT_FALSE(card->sceneObject().ActiveSelf());
  EXPECT_EQ(window->heard, "1 ");
  // After 0.08 s the card is still off, though its next key is at 0.1: a boolean keeps its value
  // until the next key and isn't rounded on the way.
  Frames(4, 0.02);
  EXPECT_FALSE(card->sceneObject().ActiveSelf()) << "it is no half of the way";
  Frames(6, 0.02);
  EXPECT_FLOAT_EQ(window->alpha, 1);
  // 0.2 s are half of the 0.4, where OutQuad has gone 1 - 0.5 * 0.5 = 0.75 of the way, and 0.75 *
  // 8 = 6.
  EXPECT_NEAR(card->place.y, 6, 1e-4);
  EXPECT_TRUE(card->sceneObject().ActiveSelf());
  // A long frame and five short ones carry the clip past its end. The events at 0.3 and 0.4 must
  // still come once each, in order.
  Frames(1, 5);
  Frames(5, 0.1);
  EXPECT_EQ(window->heard, "1 2 showed ");
  EXPECT_FLOAT_EQ(card->tint.r, 1);
  animator->SetTrigger("AnimationCompleted");
  animator->Update(0);
  EXPECT_EQ(animator->Current().name, "Idle");
}

TEST_F(AnimatorTest, ALoopRaisesItsEventEveryTimeAndABooleanLeadsOut) {
  animator->SetBool("spinning", true);
  Frames(1, 0.1);
  EXPECT_EQ(animator->Current().name, "Spin");
  Frames(10, 0.3);  // six seconds at twice the speed
  // The clip lasts a second, so six seconds of it pass 0.5 six times, though each frame moves on
  // by 0.6 and may cross the seam.
  EXPECT_EQ(window->heard, "7 7 7 7 7 7 ");
  animator->SetBool("spinning", false);
  Frames(1);
  EXPECT_EQ(animator->Current().name, "Idle");
}

TEST_F(AnimatorTest, ANumberChoosesTheNextStateAndAClipThatLeadsOnStillTellsItsEnd) {
  animator->SetInteger("pick", 2);
  Frames(2, 0.02);
  EXPECT_EQ(animator->Current().name, "Idle");
  animator->SetInteger("pick", 3);
  Frames(2, 0.02);
  EXPECT_EQ(animator->Current().name, "Waving");
  // Otherwise Idle would lead straight back to Waving.
  animator->SetInteger("pick", 0);
  // 0.16 s pass the clip's length of 0.1. Its event lies on the very end and must be heard
  // although the state is left there.
  Frames(2, 0.08);
  EXPECT_EQ(animator->Current().name, "Idle");
  EXPECT_EQ(window->heard, "9 ");
}

TEST_F(AnimatorTest, AnEventMayEndTheObjectAndAnUnknownStateIsOnlyLogged) {
  animator->Play("Hiding");
  // Many frames beyond the end, so a second "close " would show.
  Frames(10, 0.05);
  EXPECT_EQ(window->heard, "close ");
  EXPECT_FALSE(object->ActiveSelf());
  animator->Play("Dancing");
  EXPECT_EQ(TakeLog(), "an animator has no such state: Window\n");
}

}  // namespace engine
