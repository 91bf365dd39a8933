/*
 * Times a popup with a 3D car over the running start screen: first still, then with the car
 * turning, and last with tabs and a list of 500 rows that scrolls. All stages share one Popup and
 * add to it, so their order is part of what is measured. The pictures come from the DrawnGame
 * below it.
 */
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LongList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// A popup with the player's car in 3D, over the start screen and its track.
class Popup : public DrawnGame {
 public:
  // The base class has started the application by now, so the window layer is there to add to. The
  // references held here are also released before the base class ends the application.
  Popup() {
    card = &Add("UI/Parts/Popup", *The::UIController()->windowsLayer).transform().Find("Card")->sceneObject();
    Add("UI/Parts/PlayerCar", *card->transform().Find("Content"));
    ComeToRest();
  }
  static SceneObject& Add(std::string_view part, Transform& parent) {
    return *Instantiate(Assets::Get<SceneObject>(part), &parent);
  }
  void TurnCar() {
    // Looked up at the first turn and kept, so that later rounds don't pay for the search.
    if (!car_) car_ = Scene::FindObject("Pivot/PlayerCar_Garage");
    // One degree more each call, so the car stands differently in each picture.
    car_->transform().SetLocalRotation(Euler(0, ++angle_, 0));
  }
  Ref<SceneObject> card;

 private:
  Ref<SceneObject> car_;
  float angle_ = 0;
};

const Benchmark popups([] {
  Popup popup;
  const double still = TimeOf([&] { popup.Draw(); });
  CheckBudget("a popup with a car, over the start screen", 3, "ms", still);
  const double turning = TimeOf([&] {
    popup.TurnCar();
    popup.Draw();
  });
  CheckBudget("the same while the car turns", 6, "ms", turning);
  // Both are seconds a picture: 2 ms still and 4 ms turning would give 2 ms here.
  CheckBudget("what the turning car adds to each picture", 3, "ms", turning - still);

  // The tabs go beside the card, under the same parent, while the list goes into the card.
  Transform& window = *popup.card->transform().Parent();
  Transform& tabs = *Popup::Add("UI/Parts/Tabs", window).transform().Find("Row");
  for (int i = 0; i < 3; ++i) Popup::Add("UI/Parts/Tab", tabs);
  static_cast<RectTransform&>(popup.card->transform()).SetSize({960, 1100});
  SceneObject& rows = Popup::Add("UI/Parts/LongList", popup.card->transform());
  static_cast<RectTransform&>(rows.transform()).SetOffsets({40, 40}, {-40, -600});
  Ref<LongList> list = rows.Get<LongList>();
  list->row = Assets::Get<SceneObject>("UI/Parts/LadderRow");
  list->Show(500,
             {list, [](SceneObject& row, int index) {
                auto write = [&](const char* where, std::string words) {
                  row.transform().FindBelow(where)->sceneObject().Get<Text>()->SetValue(std::move(words));
                };
                // Index 0 gives place 1, "Driver 0" and 9000; index 499 gives place 500, "Driver
                // 581" and 517.
                write("Place", std::to_string(index + 1));
                write("Name", "Driver " + std::to_string(index * 7919 % 1000));
                write("Amount", std::to_string(9000 - index * 17));
              }});
  popup.ComeToRest();
  float way = 0;
  CheckBudget("a popup with a car, tabs and 500 rows, scrolling", 10, "ms", TimeOf([&] {
                // Two rows in 200 makes a row 100 high, so 50,000 is the height of all 500 rows.
                way = way < 50'000 ? way + 40 : 0;  // two rows in five frames
                rows.Get<ScrollView>()->SetScrolled({0, way});
                popup.Draw();
              }));
});

}  // namespace
