#include "tools/models/CarContent.h"

#include "engine/core/Error.h"
#include "tools/models/Cars.h"
#include "tools/models/Effects.h"

namespace models {

namespace {

using engine::json::Value;

constexpr const char* detailNames[] = {"Near", "Middle", "Far"};
// Software rendering pays for triangles, and there are eight cars.
constexpr int mostOfCar[] = {1200, 800, 300}, mostOfTire[] = {86, 30, 16};

Value DetailLevels(Value levels) {
  return Value::Object({{"LodGroup", Value::Object({{"distances", Value::Array({31.f, 77.f})}})},
                        {"children", std::move(levels)}});
}

void Check(const std::string& name, const engine::Mesh& mesh, int most) {
  if (mesh.TriangleCount() > most)
    throw engine::Error(name + " has " + std::to_string(mesh.TriangleCount()) + " triangles, but may have " +
                        std::to_string(most) + ".");
}

void SaveCar(Content& content, const CarModel& car, int tuning) {
  std::string name = car.name + std::to_string(tuning + 1);
  Value levels = Value::Array();
  for (Detail detail : {Detail::Near, Detail::Middle, Detail::Far}) {
    std::string level = detailNames[int(detail)];
    auto mesh = car.make(car.shape, detail, tuning);
    Check(name + level, *mesh, mostOfCar[int(detail)] - 4 * mostOfTire[int(detail)]);
    Value object =
        content.Object(level, "Cars/" + name + level, *mesh,
                       {std::string("Materials/Paints/") + car.shape.paint, "Materials/Cars/Details"});
    object.Find("MeshRenderer")->Set("mirrored", true);
    levels.Add(object);
  }
  Value body = DetailLevels(levels);
  body.Set("name", "Body");
  Value shadow = content.Object("Shadow", "Effects/CarShadow", *CarShadow(), {"Materials/Cars/Shadow"});
  shadow.Set("position", Value::Array({0, .03f, 0}));
  content.Save("Cars/" + name, Value::Object({{"name", name}, {"children", Value::Array({body, shadow})}}));
}

}  // namespace

void SaveCars(Content& content) {
  for (const CarModel& car : Cars())
    for (int tuning : {0, 1, 2}) SaveCar(content, car, tuning);
}

void SaveTires(Content& content) {
  for (const TireDesign& design : TireDesigns()) {
    Value levels = Value::Array();
    for (Detail detail : {Detail::Near, Detail::Middle, Detail::Far}) {
      std::string level = detailNames[int(detail)], name = detail == Detail::Far ? "" : design.name;
      auto mesh = MakeTire(design, detail);
      Check(design.name + level, *mesh, mostOfTire[int(detail)]);
      levels.Add(content.Object(level, "Tires/" + name + level, *mesh, {"Materials/Cars/Details"}));
    }
    content.Save("Tires/" + design.name, DetailLevels(levels));
  }
}

}  // namespace models
