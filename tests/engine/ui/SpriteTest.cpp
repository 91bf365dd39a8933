/*
 * Checks how long the textures a sprite has drawn are kept, and when one of them serves for
 * several colors. The tests hold drawings by weak references, so Lock() tells whether somebody
 * else still keeps them. What counts as unseen depends on the order of draws, frames and
 * ForgetUnseen() calls, and that order is what the first two tests vary.
 */
#include "engine/ui/Sprite.h"

#include <gtest/gtest.h>

#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Texture.h"

namespace engine {

TEST(SpriteTest, WhatWasSeenLongAgoMakesRoom) {
  Application::Start({.window = false, .picture = false});
  Ref<Sprite> sheets[3];
  Weak<Texture> drawn[3];
  auto draw = [&](int i) { drawn[i] = const_cast<Texture*>(&sheets[i]->Draw(2000, 2000, {})); };  // 16 MB
  for (auto& sheet : sheets)
    sheet = Sprite::FromSvg(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"/>)");
  for (int i = 0; i < 2; ++i) draw(i);
  EXPECT_TRUE(drawn[0].Lock()) << "one picture may need them both";
  for (int frame = 0; frame < 3; ++frame) FrameLoop::RunFrame();
  // Drawn again before the third comes, the second counts as seen now, so the first is the one
  // that goes.
  draw(1);
  draw(2);
  EXPECT_FALSE(drawn[0].Lock());
  EXPECT_TRUE(drawn[1].Lock());
  draw(0);
  EXPECT_TRUE(drawn[0].Lock()) << "it is drawn again";
  for (auto& sheet : sheets) sheet = nullptr;
  Application::End();
}

TEST(SpriteTest, WhatNobodySawBetweenTwoForgettingsIsGone) {
  Application::Start({.window = false, .picture = false});
  Ref<Sprite> sheet = Sprite::FromSvg(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"/>)");
  const Weak<Texture> seen = const_cast<Texture*>(&sheet->Draw(9, 9, {}));
  const Weak<Texture> closed = const_cast<Texture*>(&sheet->Draw(5, 5, {}));
  FrameLoop::RunFrame();
  Sprite::ForgetUnseen();
  EXPECT_TRUE(closed.Lock()) << "it was seen before the first";
  FrameLoop::RunFrame();
  // Of the two sizes, this one alone is drawn between the two calls. The 5 x 5 drawing was last
  // seen before the first call, which spared it, so the second call drops it.
  sheet->Draw(9, 9, {});
  Sprite::ForgetUnseen();
  EXPECT_TRUE(seen.Lock());
  EXPECT_FALSE(closed.Lock());
  sheet = nullptr;
  Application::End();
}

TEST(SpriteTest, ADrawingOfOneColorIsPaintedOnceAndTinted) {
  Application::Start({.window = false, .picture = false});
  const struct {
    const char* shapes;
    bool isTinted;
  } cases[] = {{R"(<rect width="5" height="9" fill="currentColor"/>)", true},
               {R"(<path d="M0 0H5V9H0Z" fill="none" stroke="currentColor"/>)", true},
               {R"(<rect width="5" height="9"/>)", false},  // black
               {R"(<rect width="5" height="9" fill="currentColor" stroke="#fff"/>)", false},
               {R"(<g fill="currentColor"><rect width="5" height="9"/></g>)", false},
               {R"(<rect width="5" height="9" fill="#123456"/>)", false}};
  for (const auto& [shapes, isTinted] : cases) {
    Ref<Sprite> sprite = Sprite::FromSvg(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 9">)" +
                                         std::string(shapes) + "</svg>");
    EXPECT_EQ(sprite->IsTinted(), isTinted) << shapes;
    const Texture& red = sprite->Draw(10, 9, {1, 0, 0}, true);
    if (isTinted) {
      // Red and blue give the same texture object, so the color can't be in its pixels.
      EXPECT_EQ(&red, &sprite->Draw(10, 9, {0, 0, 1}, true)) << shapes;
      EXPECT_GT(red.Pixels()[0], 0) << shapes;
      EXPECT_EQ(red.Pixels()[9], 0) << shapes;
    }
  }
  // The stroke stands on the svg element and the rectangle inherits it, so two colors are needed
  // though the shape itself names one.
  const auto outlined = Sprite::FromSvg(
      R"(<svg viewBox="0 0 9 9" stroke="#fff"><rect width="5" height="9" fill="currentColor"/></svg>)");
  EXPECT_FALSE(outlined->IsTinted()) << "shapes inherit the outline";
  Application::End();
}

}  // namespace engine
