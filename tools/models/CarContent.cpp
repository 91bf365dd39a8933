/*
 * Builds the templates of cars and tires from generated meshes and saves them, with their
 * pictures, through Content. Each car comes in three tunings: SaveLooks first writes what is seen,
 * in three levels of detail, and takes the pictures from the nearest one; SaveBody then writes a
 * second template that refers to the first by name. Car and tire meshes are held to a triangle
 * limit before they go into a template, and one over it throws.
 */
#include "tools/models/CarContent.h"

#include "engine/core/Error.h"
#include "engine/render/Mesh.h"
#include "tools/models/Cars.h"
#include "tools/models/Effects.h"
#include "tools/models/Portrait.h"

namespace models {

namespace {

using engine::json::Value;

// Indexed by int(detail), like the two limits below, so the order has to follow the values of
// Detail.
constexpr const char* detailNames[] = {"Near", "Middle", "Far"};
// Software rendering pays for triangles, and there are eight cars.
constexpr int mostOfCar[] = {1210, 800, 300}, mostOfTire[] = {86, 30, 16};

Value Numbers(Vec3 v) { return Value::Array({v.x, v.y, v.z}); }

// Two distances part three levels, so the children have to come in the order Near, Middle, Far.
Value DetailLevels(Value levels) {
  return Value::Object({{"LodGroup", Value::Object({{"distances", Value::Array({31.f, 77.f})}})},
                        {"children", std::move(levels)}});
}

// A mesh with exactly the limit passes; one triangle more throws, with a message that names the
// model and both numbers.
void Check(const std::string& name, const engine::Mesh& mesh, int most) {
  if (mesh.TriangleCount() > most)
    throw engine::Error(name + " has " + std::to_string(mesh.TriangleCount()) + " triangles, but may have " +
                        std::to_string(most) + ".");
}

std::string NameOf(const CarModel& car, int tuning) { return car.name + std::to_string(tuning + 1); }

/// On the first wheels of all.
void Put(Portrait& portrait, const CarModel& car, const engine::Mesh& body, Vec3 paint,
         const Mat4& place = Mat4(1)) {
  // Made at the first picture and kept, as every car picture uses the same mesh.
  static const auto tire = MakeTire(TireDesigns().front(), Detail::Near);
  portrait.Add(body, place, paint);
  for (float along : {-wheelAlong, wheelAlong})
    for (float side : {-1.f, 1.f}) {
      // Negative along is the rear axle, whose wheels may differ in size from the front ones.
      float size = along < 0 ? car.shape.rearWheels : car.shape.frontWheels;
      // The centre rises with the size, so that larger wheels still stand on the ground: size 1.1
      // puts it at 1.1 times wheelRadius.
      Vec3 at{side * car.shape.WheelAside(size), wheelRadius * size, along};
      // For the left side both x and z are negated, which is half a turn and not a mirroring, so
      // the triangles keep their winding.
      portrait.Add(*tire,
                   place * Frame(Vec3(side, 0, 0) * size, engine::up * size, Vec3(0, 0, side) * size, at));
    }
}

/// From the side and a little from the front, for lists.
engine::Ref<engine::Texture> TakePicture(const CarModel& car, const engine::Mesh& body, Vec3 paint) {
  Portrait portrait(400, 220, {9.4f, 2.6f, 5.2f}, {0, .78f, .10f}, 30.5f);
  Put(portrait, car, body, paint);
  return portrait.Develop({car.shape.width * .75f, car.shape.length * .62f});
}

/// For loading screens.
void SavePictureFromBehind(Content& content, const CarModel& car, const engine::Mesh& body) {
  Portrait portrait(800, 640, {0, 2.5f, 11.5f}, {0, 1.06f, 0}, 18.5f);
  const Mat4 turned = Frame(-engine::right, engine::up, -engine::forward, Vec3(0));  // its tail in the light
  Put(portrait, car, body, content.PaintColor(car.shape.paint), turned);
  content.Save("Cars/" + NameOf(car, 0) + "Behind",
               *portrait.Develop({car.shape.width * .72f, car.shape.length * .55f}));
}

/// In its own colour, and in two layers for any other: the paint, which takes it, and what lies over it.
void SavePictures(Content& content, const CarModel& car, int tuning, const engine::Mesh& body) {
  const std::string name = "Cars/" + NameOf(car, tuning) + "Picture";
  content.Save(name, *TakePicture(car, body, content.PaintColor(car.shape.paint)));
  // Both share the view and the mesh, so a pixel shows the same spot in each and differs only by
  // what the paint adds.
  const auto black = TakePicture(car, body, Vec3(0)), white = TakePicture(car, body, Vec3(1));
  // Splits the colour into a full-strength one and an alpha: an opaque (.2, .1, .05) becomes (1,
  // .5, .25) with alpha .2. The floor of .001 keeps a pure black pixel from dividing by zero.
  auto shine = [&](int x, int y) {  // all that a black car shows
    engine::Color color = black->PixelAt(x, y);
    const float most = std::max({color.r, color.g, color.b, .001f});
    return engine::Color{color.r / most, color.g / most, color.b / most, color.a * most};
  };
  // Undoes the blending of the shine over the paint. Where white shows .9, black .2 and the shine
  // has alpha .2, the paint is (.9 - .2) / .8 = .875; laid under the shine again, .875 * .8 + .2
  // gives back .9. The floor guards pixels that the shine covers fully.
  auto paint = [&](int x, int y) {
    const engine::Color all = white->PixelAt(x, y), over = black->PixelAt(x, y);
    const float through = std::max(1 - shine(x, y).a, .001f);
    auto part = [&](float with, float without) { return Clamp((with - without) / through, 0, 1); };
    return engine::Color{part(all.r, over.r), part(all.g, over.g), part(all.b, over.b), all.a};
  };
  content.Save(name + "Paint", *engine::Texture::Draw(black->Width(), black->Height(), paint));
  content.Save(name + "Shine", *engine::Texture::Draw(black->Width(), black->Height(), shine));
}

/// What it looks like, and no more: "Cars/Wedge1".
void SaveLooks(Content& content, const CarModel& car, int tuning) {
  std::string name = NameOf(car, tuning);
  Value levels = Value::Array();
  for (Detail detail : {Detail::Near, Detail::Middle, Detail::Far}) {
    std::string level = detailNames[int(detail)];
    auto mesh = car.make(car.shape, detail, tuning);
    // The limit is for a car on its wheels, so four tires are taken off: 866 triangles are left
    // for Near, 680 for Middle and 236 for Far.
    Check(name + level, *mesh, mostOfCar[int(detail)] - 4 * mostOfTire[int(detail)]);
    Value object =
        content.Object(level, "Cars/" + name + level, *mesh,
                       {std::string("Materials/Paints/") + car.shape.paint, "Materials/Cars/Details"});
    object.Find("MeshRenderer")->Set("mirrored", true);
    levels.Add(object);
    // Pictures need only the nearest mesh; the other levels are done here.
    if (detail != Detail::Near) continue;
    SavePictures(content, car, tuning, *mesh);
    if (tuning == 0 && std::ranges::count(CarsOfMonths(), car.name))
      SavePictureFromBehind(content, car, *mesh);
  }
  Value body = DetailLevels(levels);
  body.Set("name", "Body");
  // A sibling of the body and not one of its levels, so it stays outside the LodGroup. It is
  // lifted by .03 to keep it off the plane the wheels stand on.
  Value shadow = content.Object("Shadow", "Effects/CarShadow", *CarShadow(), {"Materials/Cars/Shadow"});
  shadow.Set("position", Numbers({0, .03f, 0}));
  shadow.Set("ShadowBelowCar", Value::Object());
  content.Save("Cars/" + name, Value::Object({{"name", name}, {"children", Value::Array({body, shadow})}}));
}

/// Joined with what a race needs: "CarBodies/Wedge1".
void SaveBody(Content& content, const CarModel& car, int tuning) {
  const CarShape& shape = car.shape;
  // Offsets count from a wheel of size 1: size 1.2 is raised by .2 of wheelRadius, size 1 not at
  // all.
  auto wheels = [&](float size) {
    return Value::Object(
        {{"positionOffset", Numbers({shape.WheelAside(size) - wheelAside, wheelRadius * (size - 1), 0})},
         {"scaleFactor", size}});
  };
  // A scale of 1 fits a car 1.95 wide and 4.5 long. With free wheels the body's width says little
  // about the car's, so the width stays at 1.
  Vec3 neon{shape.freeWheels ? 1 : shape.width / 1.95f, 1, shape.length / 4.5f};
  // The path spells the name Looks, given to the child below, and Body, given in SaveLooks; these
  // have to change together.
  Value settings =
      Value::Object({{"CarBodyLODs", "@Looks/Body"},
                     {"frontWheelsVisualParameters", wheels(shape.frontWheels)},
                     {"rearWheelsVisualParameters", wheels(shape.rearWheels)},
                     {"neonVisualParameters",
                      Value::Object({{"positionOffset", Numbers({0, .05f, 0})}, {"scale", Numbers(neon)}})}});
  Value places = Value::Object();
  // Sets a pair mirrored about the middle, .05 behind the tail: for a length of 4.4 at z = -2.25.
  auto put = [&](const std::string& what, Vec2 place) {
    float behind = -shape.length / 2 - .05f;
    places.Set(what + "Left.position", Numbers({-place.x, place.y, behind}));
    places.Set(what + "Right.position", Numbers({place.x, place.y, behind}));
  };
  put("Lamp", shape.lamp);
  put("Exhaust", shape.pipe);
  std::string name = NameOf(car, tuning);
  Value looks = Value::Object({{"name", "Looks"}, {"use", "Models/Cars/" + name}});
  content.Save("CarBodies/" + name, Value::Object({{"use", "Cars/Body"},
                                                   {"name", name},
                                                   {"CarBody", settings},
                                                   {"set", places},
                                                   {"children", Value::Array({looks})}}));
}

}  // namespace

void SaveCars(Content& content) {
  std::string faults;  // of all cars at once
  for (const CarModel& car : Cars())
    for (int tuning : {0, 1, 2}) {
      // A failure ends only this tuning, and its body is not saved if the looks have failed. The
      // rest still run, so one run reports the faults of them all; what was saved before stays
      // saved.
      try {
        SaveLooks(content, car, tuning);
        SaveBody(content, car, tuning);
      } catch (const engine::Error& error) {
        faults += error.Message() + "\n";
      }
    }
  if (!faults.empty()) throw engine::Error(faults);
}

// Unlike in SaveCars, the first error leaves at once and later designs are not saved.
void SaveTires(Content& content) {
  for (const TireDesign& design : TireDesigns()) {
    Value levels = Value::Array();
    for (Detail detail : {Detail::Near, Detail::Middle, Detail::Far}) {
      // The farthest mesh goes by the one name Tires/Far for all designs, so it must not differ
      // between them.
      std::string level = detailNames[int(detail)], name = detail == Detail::Far ? "" : design.name;
      auto mesh = MakeTire(design, detail);
      Check(design.name + level, *mesh, mostOfTire[int(detail)]);
      levels.Add(content.Object(level, "Tires/" + name + level, *mesh, {"Materials/Cars/Details"}));
    }
    content.Save("Tires/" + design.name, DetailLevels(levels));

    Portrait portrait(160, 160, {2.4f, .35f, .75f}, Vec3(0), 17.5f);
    portrait.Add(*MakeTire(design, Detail::Near));
    content.Save("Tires/" + design.name + "Picture", *portrait.Develop(Vec2(0)));
  }
}

}  // namespace models
