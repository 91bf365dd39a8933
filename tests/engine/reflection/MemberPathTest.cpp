/*
 * Reads and writes members of reflected objects by textual paths such as "motors[0].power". A
 * Racer offers one member of each kind a path can cross: a list of references, a map of lists, an
 * optional and a property with a setter. The tests set values through paths and compare them with
 * the plain members, then check which error each broken path raises.
 */
#include "engine/reflection/MemberPath.h"

#include <gtest/gtest.h>

#include "engine/core/Map.h"
#include "engine/core/Maths.h"

namespace Garage {

using namespace engine;

class Motor : public Object {
 public:
  float power = 100;
  REFLECTED(Motor);
};
class Turbo : public Motor {
 public:
  float boost = 2;
  REFLECTED(Turbo);
};
class Racer : public Object {
 public:
  Vec3 Position() const { return position_; }
  // The count shows how often a path goes through the setter.
  void SetPosition(Vec3 position) { position_ = position, ++moves; }
  int moves = 0;
  std::vector<Ref<Motor>> motors{New<Motor>(), New<Turbo>()};
  Map<std::string, std::vector<int>> laps;
  std::optional<Vec2> goal;

 private:
  Vec3 position_{1, 2, 3};
  REFLECTED(Racer);
};

REFLECT(Motor) { FIELD(power); }
REFLECT(Turbo) {
  BASE(Motor);
  FIELD(boost);
}
REFLECT(Racer) {
  FIELD(moves);
  FIELD(motors);
  FIELD(laps);
  FIELD(goal);
  PROPERTY(Position).Named("position");
}

TEST(MemberPath, LeadsThroughListsMapsAndReferences) {
  Ref<Racer> racer = New<Racer>();
  racer->laps["red"] = {61, 59};
  racer->goal = Vec2(4, 5);
  Set(*racer, "motors[0].power", 150.f);
  // The list is declared with Motor, which has no boost; the path finds it by the type of the
  // object that is really there.
  Set(*racer, "motors[1].boost", 3.f);
  Set(*racer, "laps[red][1]", 58);
  Set(*racer, "goal.y", 6.f);
  EXPECT_EQ(Get<float>(*racer, "motors[0].power"), 150);
  EXPECT_EQ(As<Turbo>(racer->motors[1])->boost, 3);
  EXPECT_EQ(racer->laps.at("red").at(1), 58);
  EXPECT_EQ(racer->goal, Vec2(4, 6));
}

TEST(MemberPath, GoesThroughTheSettersOfProperties) {
  Ref<Racer> racer = New<Racer>();
  // A part of a property can't be written in place: the whole vector is read, its y replaced, and
  // the result handed to the setter once, so (1, 2, 3) becomes (1, 9, 3).
  Set(*racer, "position.y", 9.f);
  EXPECT_EQ(racer->Position(), Vec3(1, 9, 3));
  EXPECT_EQ(racer->moves, 1);
  EXPECT_EQ(Get<float>(*racer, "position.z"), 3);
  EXPECT_EQ(racer->moves, 1);
}

TEST(MemberPath, MayBeKeptWhileObjectsChange) {
  Ref<Racer> racer = New<Racer>();
  // The path holds no address: each Get walks it anew from the given object, so it follows a
  // replaced motor and notices an emptied list.
  MemberPath path("motors[0].power");
  EXPECT_EQ(path.Get<float>(PlaceOf(*racer)), 100);
  racer->motors[0] = New<Turbo>();
  racer->motors[0]->power = 70;
  EXPECT_EQ(path.Get<float>(PlaceOf(*racer)), 70);
  racer->motors.clear();
  EXPECT_THROW(path.Get<float>(PlaceOf(*racer)), RangeError);
}

TEST(MemberPath, SaysWhatIsMissing) {
  Ref<Racer> racer = New<Racer>();
  racer->motors[0] = nullptr;
  EXPECT_THROW(Get<float>(*racer, "motors[1].pwoer"), KeyError);
  EXPECT_THROW(Get<float>(*racer, "motors[0].power"), NullReferenceError);
  EXPECT_THROW(Get<float>(*racer, "motors[x]"), KeyError);
  EXPECT_THROW(Get<float>(*racer, "laps[blue]"), KeyError);
  // The member is a float; asking for an int is refused rather than converted.
  EXPECT_THROW(Get<int>(*racer, "motors[1].power"), ArgumentError);
  EXPECT_THROW(Get<int>(*racer, "motors[1"), ArgumentError);
}

}  // namespace Garage
