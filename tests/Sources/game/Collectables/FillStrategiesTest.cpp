/*
 * Builds small zones of placements, lets the collectables controller or a strategy fill them, and
 * reads the result back as text with one character for each place. A fill needs its zones
 * registered first, then a bank, an availability provider and the counts for each kind. Things are
 * loaded asynchronously, so a few frames must pass before the text is read. The expected strings
 * therefore show the sharing between kinds, the spread over zones and the order within a zone.
 */
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/FillStrategies.h"
#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Kind = ECollectableKind;

namespace {

// Admits just the listed kinds, whatever the second argument is. An empty list admits nothing.
struct Admits : Object, ICollectableAvailabilityProvider {
  explicit Admits(std::vector<Kind> kinds) : kinds(std::move(kinds)) {}
  bool IsCollectableAvailable(Kind kind, int) const override {
    return std::ranges::find(kinds, kind) != kinds.end();
  }
  std::vector<Kind> kinds;
};

/// Zones of places, and what lies there afterwards: c for money, m and s for boxes, . for nothing.
class FillStrategiesTest : public testing::Test {
 protected:
  // The bank is filled before any test runs. Only these two kinds have a prefab to load.
  FillStrategiesTest() {
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
    auto add = [&](Kind kind, const char* address) {
      bank->_collectables.push_back(
          {kind, AssetRef<SceneObject>(address), ECollectableCategory::Currency, 1});
    };
    add(Kind::Currency, "Collectables/Coin");
    add(Kind::SecretBox, "Collectables/SecretBox");
  }

  // Registers one zone whose places prefer the given kinds, or have no preference when the list is
  // empty.
  void AddZone(int places, std::vector<Kind> priorities = {}) {
    auto zone = SceneObject::Make("Zone")->Add<PlacementsZone>();
    for (int i = 0; i < places; ++i) {
      Ref<SceneObject> object = SceneObject::Make("Place");
      // The place stays inactive until its fields are set, so it never becomes active with default
      // priorities or distance.
      object->SetActive(false);
      auto place = object->Add<Placement>();
      place->_collectablePriorities = priorities;
      // Four places get 0.04, 0.03, 0.02 and 0.01, so what lies near the start appears at the
      // right end of the text.
      place->_normalizedDistanceFromStart = float(places - i) / 100;  // the last is the nearest
      object->SetActive(true);
      zone->_placements.push_back(place);
    }
    controller->RegisterPlacementsZone(zone);
  }

  // Runs the whole way through the controller. Both kinds are admitted unless a test says
  // otherwise.
  std::string Fill(CollectableCounts counts, std::vector<Kind> admitted = {Kind::Currency, Kind::SecretBox}) {
    controller->Setup(bank, New<Admits>(std::move(admitted)), std::move(counts),
                      RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", ""));
    controller->FillPlacements();
    // The prefabs are loaded after FillPlacements returns, and without these frames the places
    // would look empty.
    game.Frames(3);
    return Found();
  }

  // Zones are parted by spaces and the last space is removed, which requires at least one
  // registered zone.
  std::string Found() const {
    std::string found;
    for (const auto& zone : controller->PlacementsZones()) {
      for (const auto& place : zone->_placements) {
        auto thing = place->GetInChildren<ICollectable>();
        found += !thing ? '.' : thing->CollectableCategory() == ECollectableCategory::Currency ? 'c' : 's';
      }
      found += ' ';
    }
    found.pop_back();
    return found;
  }
  static int CountOf(char kind, const std::string& found) { return int(std::ranges::count(found, kind)); }

  Driver game;
  Ref<CollectableBank> bank = New<CollectableBank>();
  Ref<CollectablesController> controller = SceneObject::Make("Level")->Add<CollectablesController>();
};

}  // namespace

TEST_F(FillStrategiesTest, AlmostAsManyAsPlacesFillThemAll) {
  AddZone(100);
  // One short of the places is rounded up to a full zone: 99 coins are asked for and 100 lie
  // there.
  EXPECT_EQ(Fill({{Kind::Currency, 99}}), std::string(100, 'c'));
}

TEST_F(FillStrategiesTest, TooManyAreSharedOutAsTheyCompare) {
  AddZone(50);
  // 200 things compete for 50 places. The counts are equal, so each kind gets half, 25, and where
  // they lie is left open.
  std::string found = Fill({{Kind::Currency, 100}, {Kind::SecretBox, 100}});
  EXPECT_EQ(CountOf('c', found), 25);
  EXPECT_EQ(CountOf('s', found), 25);
}

TEST_F(FillStrategiesTest, FewAreSpreadOverTheZonesFromTheStartOn) {
  AddZone(4);
  AddZone(4);
  // Three coins over two zones make two and one, with the odd one in the first zone. Within each
  // zone the places nearest to the start are taken first.
  EXPECT_EQ(Fill({{Kind::Currency, 3}}), "..cc ...c");
}

TEST_F(FillStrategiesTest, PlacesThatPreferAKindGetItFirstAndNoMoney) {
  AddZone(2);
  AddZone(2, {Kind::SecretBox});
  // The single box goes to the zone that prefers it. Its other place stays empty although eight
  // coins are left over, since money isn't put where another kind is preferred.
  EXPECT_EQ(Fill({{Kind::Currency, 10}, {Kind::SecretBox, 1}}), "cc s.");
}

TEST_F(FillStrategiesTest, GroupedOnesLieAtOneEnd) {
  AddZone(3);
  AddZone(3);
  auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", "");
  auto provider = New<Admits>(std::vector{Kind::Currency});
  for (bool fromStart : {true, false}) {
    // The strategy is called directly here, so the test builds the fill and the groups that the
    // controller would otherwise provide.
    CollectablesFill fill(*bank, *provider, *logger);
    PlacementGroups places;
    for (const auto& zone : controller->PlacementsZones()) places.push_back(zone->_placements);
    // Two coins over two zones give one for each zone. The two passes use opposite ends, which
    // leaves only the middle place free.
    FillStrategyGrouped(fromStart).FillPlacements(fill, places, {{Kind::Currency, 2}});
  }
  game.Frames(3);
  EXPECT_EQ(Found(), "c.c c.c");
}

TEST_F(FillStrategiesTest, WhatNobodyAdmitsStaysAway) {
  AddZone(3);
  AddZone(1, {Kind::SecretBox});
  // A preference doesn't help a kind that isn't admitted, so even the place that asks for boxes
  // stays empty.
  EXPECT_EQ(Fill({{Kind::Currency, 3}, {Kind::SecretBox, 3}}, {}), "... .");
}

TEST_F(FillStrategiesTest, APlaceIsTakenWhileItsThingLoads) {
  AddZone(2);
  const auto& places = controller->PlacementsZones()[0]->_placements;
  // A copy, so that the changed address below doesn't alter the bank.
  CollectableParameters parameters = *bank->GetCollectableParameters(Kind::SecretBox);
  CollectableInstantiation::Instantiate(places[0], parameters).Forget();
  parameters._prefabAssetReference = AssetRef<SceneObject>("Nowhere");
  CollectableInstantiation::Instantiate(places[1], parameters).Forget();
  // Both places count as taken before anything is loaded, otherwise a second fill could choose
  // them again. The one whose loading fails is given back later.
  EXPECT_FALSE(places[0]->IsEmpty());
  EXPECT_FALSE(places[1]->IsEmpty());
  game.Frames(3);
  EXPECT_FALSE(places[0]->IsEmpty());
  EXPECT_TRUE(places[1]->IsEmpty()) << "it can't be loaded";
  EXPECT_NE(game.TakeLog().find("Nowhere"), std::string::npos);
}
