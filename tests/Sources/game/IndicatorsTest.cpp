#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/ProfileTest.h"

TEST_F(ProfileTest, CountersFollowThePlayerUnlessAWindowHoldsThem) {
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  canvas->Add<Canvas>();
  Ref<SceneObject> balance = Instantiate(Assets::Get<SceneObject>("UI/Parts/Balance"), &canvas->transform());
  Ref<PlayerCurrencyIndicator> money = balance->GetInChildren<PlayerCurrencyIndicator>();
  const int before = Money();
  GiveMoney(50);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 50));

  money->SetManualUpdateModeState(true);
  GiveMoney(100);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 50));
  money->SetValueAnimated(before + 50, before + 150, 1);
  Seconds(0.5);
  const int onTheWay = std::stoi(Words("Coins"));
  EXPECT_TRUE(onTheWay > before + 50 && onTheWay < before + 150) << onTheWay;
  Seconds(1);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 150));
  balance->SetActive(false);
  money->SetManualUpdateModeState(false);
  GiveMoney(1);
  balance->SetActive(true);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 151));

  EXPECT_FALSE(Scene::FindObject("Gems")) << "nobody knows gems before the first boss";
  profile().BossData().TotalBossPassedCount = 1;
  The::EventManager()->LevelCompleted(true);
  Seconds(0.2);
  EXPECT_TRUE(Scene::FindObject("Gems"));
  TakeLog();
}
