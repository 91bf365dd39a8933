/*
 * Checks a list that makes rows just for what its view shows and reuses them. Show sets the count
 * and the function that fills a row with its number, then runs a frame; Seen reads the active rows
 * back, checks that each stands at 100 units times its number and gives the first and the last,
 * such as "0-9". Scrolling, resizing and a change of count are followed by a frame before the
 * result is checked.
 */
#include "engine/ui/LongList.h"

#include "engine/host/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/engine/Running.h"

namespace engine {

/// A view of 1000 x 1000 units onto rows of 90, with 10 between them.
class LongListTest : public Running {
 protected:
  // canvas, view and content are built from one another, so they must be declared in this order.
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  Ref<SceneObject> view = Rectangle("View", &canvas->transform(), {1000, 1000});
  Ref<SceneObject> content = Rectangle("Content", &view->transform(), {1000, 100});
  Ref<ScrollView> scroll;
  Ref<LongList> list;
  int fills = 0;

  LongListTest() {
    canvas->Add<Canvas>();
    view->Add<Image>();
    auto& place = static_cast<RectTransform&>(content->transform());
    // Held to the upper edge of the view and as wide as the view, so the content can grow
    // downwards as the count rises.
    place.SetAnchors({0, 1}, {1, 1});
    place.SetPivot({0.5f, 1});
    place.SetOffsets({0, -100}, {0, 0});
    scroll = view->Add<ScrollView>();
    scroll->content = &place;
    list = view->Add<LongList>();
    list->spacing = 10;
    list->before = 0;
    list->row = Rectangle("Row", &content->transform(), {500, 90});
    list->row->Add<Text>();
    list->row->Add<LayoutElement>()->preferredHeight = 90;
  }
  static Ref<SceneObject> Rectangle(std::string name, Transform* parent, Vec2 size) {
    Ref<SceneObject> made = SceneObject::MakeRect(std::move(name), parent);
    static_cast<RectTransform&>(made->transform()).SetSizeDelta(size);
    return made;
  }
  void Show(int count) {
    list->Show(count, {list, [this](SceneObject& row, int index) {
                         ++fills;
                         row.Get<Text>()->SetValue(std::to_string(index));
                       }});
    Frames(1);
  }
  /// What is read from the top to the bottom, and that each row stands where its number says.
  std::string Seen() {
    std::map<float, std::string> words;
    for (const Ref<SceneObject>& row : content->transform().Children()) {
      if (!row->ActiveSelf()) continue;
      auto& place = static_cast<RectTransform&>(row->transform());
      std::string word = row->Get<Text>()->Value();
      EXPECT_NEAR(-place.OffsetMax().y, 100 * std::stof(word), 0.1f);
      EXPECT_FLOAT_EQ(place.Size().x, 1000);
      words[-place.OffsetMax().y] = word;
    }
    return words.empty() ? "" : words.begin()->second + "-" + words.rbegin()->second;
  }
};

TEST_F(LongListTest, OnlyWhatIsSeenExists) {
  Show(10'000);
  EXPECT_EQ(Seen(), "0-9");
  EXPECT_EQ(fills, 10);
  Frames(5);
  EXPECT_EQ(fills, 10);

  for (int i = 0; i < 500; ++i) {
    scroll->SetScrolled({0, 37.f * float(i)});
    Frames(1);
  }
  // Scrolled to 499 * 37 = 18463: row 184 ends at 18490, and row 194 starts at 19400, before the
  // lower edge at 19463. Steps of 37 skip no row, so 0 to 194 are filled once each, which makes
  // 195 fills.
  EXPECT_EQ(Seen(), "184-194");
  EXPECT_EQ(fills, 195);
  EXPECT_LE(content->transform().ChildCount(), 13);

  list->ScrollTo(5000);
  Frames(1);
  // Row 5000 has its middle at 500'045, and 500 to either side reach from row 4995 to row 5005.
  EXPECT_EQ(Seen(), "4995-5005");
  EXPECT_EQ(list->RowAt(5000)->Get<Text>()->Value(), "5000");
  EXPECT_FALSE(list->RowAt(0));
  list->ScrollTo(9999);
  Frames(1);
  EXPECT_TRUE(list->RowAt(9999));
  EXPECT_NEAR(scroll->NormalizedPosition().y, 0, 1e-6f);
}

TEST_F(LongListTest, ItFollowsItsViewItsCountAndItsRows) {
  Show(3);
  EXPECT_EQ(Seen(), "0-2");
  list->ScrollTo(2);
  Frames(1);
  EXPECT_EQ(scroll->Scrolled().y, 0);

  list->SetCount(50);
  static_cast<RectTransform&>(view->transform()).SetSizeDelta({1000, 400});
  list->ScrollTo(20);
  Frames(1);
  EXPECT_EQ(Seen(), "18-22");
  static_cast<RectTransform&>(view->transform()).SetSizeDelta({1000, 800});
  Frames(1);
  // The upper edge stays at 1845, where ScrollTo(20) put it, and the lower one moves from 2245 to
  // 2645, into row 26.
  EXPECT_EQ(Seen(), "18-26");

  DestroyNow(list->RowAt(20));
  Frames(1);
  EXPECT_EQ(Seen(), "18-26");
  EXPECT_TRUE(list->RowAt(20));

  list->SetCount(0);
  Frames(100);
  EXPECT_EQ(Seen(), "");
  EXPECT_EQ(scroll->Scrolled().y, 0);
}

TEST_F(LongListTest, ItsCountMayChangeUnderAFinger) {
  Show(100);
  Vec2 finger = canvas->transform().PointToWorld({0, 0, 0});
  Input::Press(finger);
  Frames(2);
  for (int i = 0; i < 30; ++i) {
    Input::Move(finger + Vec2(0, 10.f * float(i)));
    list->SetCount(100 + i * 10);
    Frames(1);
  }
  EXPECT_GT(scroll->Scrolled().y, 200);
  list->SetCount(12);
  Frames(1);
  Input::Release();
  Frames(200);
  // Twelve rows are 1190 high, so 190 is as far as it scrolls; row 1 ends just there and still
  // counts as seen.
  EXPECT_NEAR(scroll->Scrolled().y, 12 * 100 - 10 - 1000, 0.1f);
  EXPECT_EQ(Seen(), "1-11");
}

TEST_F(LongListTest, ARowThatCantBeFilledCostsNoOther) {
  // Copies of the row start with this text, so row 1, whose filling throws, still reads 1 and Seen
  // finds it in its place.
  list->row->Get<Text>()->SetValue("1");
  list->Show(5, {list, [](SceneObject& row, int index) {
                   if (index == 1) throw StateError("no such driver");
                   row.Get<Text>()->SetValue(std::to_string(index));
                 }});
  Frames(1);
  EXPECT_EQ(Seen(), "0-4");
  EXPECT_NE(TakeLog().find("no such driver"), std::string::npos);
}

}  // namespace engine
