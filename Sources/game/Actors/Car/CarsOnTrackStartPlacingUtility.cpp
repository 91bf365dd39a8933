/*
 * Sets each car up on a grid behind one slice of road just before the start line. One car or two
 * get fixed cells; larger fields are reordered so that the last car in the list, the player's,
 * stands among the first, and then fill the staggered rows.
 */
#include "Sources/game/Actors/Car/CarsOnTrackStartPlacingUtility.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr int columns = 3, placeOfThePlayer = 3;

void CarsOnTrackStartPlacingUtility::SetupCars(const std::vector<Ref<CarActor>>& cars) {
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  const Ref<RoadSlicesMap>& road = LevelPrefabConfig::Current()->RoadSlicesMap();
  float start = LevelPrefabConfig::Current()->TrackStartPointDistanceFromStart();
  // The offset is capped so that the slice never lies before the road's beginning: with the start
  // at 10 and an offset of 25 it is taken at 0.
  RoadSliceNative slice =
      road->EvaluateByDistance(start - std::min(start, parameters.SpawnAreaMinOffsetFromTrackStart));
  float width = parameters.CarsStartPositionsColumnsInterval,
        length = parameters.CarsStartPositionsRowsInterval;
  auto place = [&](const Ref<CarActor>& car, int x, int y, float aside = 0) {
    // Cells are centred on the road: with three columns, column 1 gives 1 + 0.5 - 1.5 = 0, the
    // middle. Rows run backwards from the slice.
    Vec3 cell(width * (float(x) + 0.5f - float(parameters.CarsStartPositionsMatrixColumns) / 2) + aside, 0,
              -length * (float(y) + 0.5f));
    car->Setup(slice.ToWorld(cell), slice.Rotation(), road);
  };

  if (cars.size() == 1) return place(cars.front(), 1, 1);
  if (cars.size() == 2) {
    float aside = parameters.CarsStartPositionsIntervalOnBossLevel;
    place(cars.front(), 1, 1, -aside);
    place(cars.back(), 1, 1, aside);
    return;
  }
  std::vector<Ref<CarActor>> order(cars.begin(), cars.end() - 1);
  // Of eight cars the player's gets index 3; of three it gets index 2, the last.
  order.insert(order.begin() + std::min<long>(long(order.size()), placeOfThePlayer), cars.back());
  for (int i = 0; i < int(order.size()); ++i) {
    // Indices 0, 1, 2 go to column 1 row 0, column 2 row 1 and column 0 row 1; index 3 starts
    // again in column 1, row 2.
    place(order[size_t(i)], (i + 1) % columns, 2 * (i / columns) + (i % columns == 0 ? 0 : 1));
  }
}

}  // namespace Ortavia::Velodash
