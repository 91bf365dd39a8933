/*
 * Checks the registry of types that the REFLECT and ENUM blocks fill: finding a type by name,
 * asking what an object is, reaching its fields and methods, and naming enumerators. The classes
 * above the tests are shaped to be awkward, with a base that isn't first, two types of one short
 * name and enumerators of equal value. Registration happens before the tests run; they then work
 * on TypeInfo and on Places, which pair an address with its type.
 */
#include "engine/reflection/Type.h"

#include <gtest/gtest.h>

namespace Workshop {

using namespace engine;

// Engine follows Broken and is therefore 0, Tyre is 1; Body leaves a gap, so a number such as 7
// has no name.
enum class EPartKind : int { Broken = -1, Engine, Tyre, Body = 100 };
// The values are single bits and may be combined. Roof uses the top bit of the byte, so 129 must
// be read as unsigned, not as -127.
enum class ESlot : uint8_t { None, Left = 1, Right = 2, Roof = 128 };
constexpr ESlot operator|(ESlot a, ESlot b) { return ESlot(int(a) | int(b)); }
// Two names share 520: the number gives back the one registered first, while both names lead to
// the number.
enum class EProduct { Coins = 210, Gems = 520, Diamonds = 520 };
ENUM(EProduct) {
  VALUE(Coins);
  VALUE(Gems);
  VALUE(Diamonds);
}

struct IPriced {
  virtual ~IPriced() = default;
  virtual int Price() const = 0;
};

class Part : public Object {
 public:
  int power = 3;
  EPartKind kind = EPartKind::Tyre;
  Ref<class Car> car;  // only declared
  REFLECTED(Part);
};

class Blower final : public IPriced, public Part {  // the base doesn't lie at the start
 public:
  int Price() const override { return price_; }
  void SetPrice(int price) { price_ = price; }
  void Boost(int times, const std::string& why) { power *= times, reason = why; }
  std::string reason;

 private:
  int price_ = 7;
  REFLECTED(Blower);
};

// Has the same short name as Car::Data, so "Data" alone fits two types.
struct Data {
  int a = 0;
  REFLECTED(Data);
};
// Holds references in three ways, in a list of objects, a list of interfaces and an optional, for
// the search that must find them all.
class Car : public Object {
 public:
  struct Data {
    std::string name;
    REFLECTED(Data);
  };
  Data data;
  std::vector<Ref<Part>> parts;
  std::vector<Ref<IPriced>> offers;
  std::optional<Ref<Part>> spare;
  REFLECTED(Car);
};

REFLECT(Part) {
  FIELD(power);
  FIELD(kind);
  FIELD(car);
}
REFLECT(Blower) {
  BASE(Part);
  INTERFACE(IPriced);
  PROPERTY(Price);
  FIELD(reason);
  METHOD(Boost);
  ALIAS("Compressor");
}
REFLECT(Data) { FIELD(a); }
REFLECT(Car::Data) { FIELD(name); }
REFLECT(Car) {
  FIELD(data);
  FIELD(parts);
  FIELD(offers);
  FIELD(spare);
}

TEST(Type, IsFoundByEveryWayToWriteItsName) {
  const TypeInfo* blower = &TypeOf<Blower>();
  // Namespaces may be joined by colons or dots, what follows a comma doesn't hinder the search,
  // and an alias counts as a name.
  for (const char* name :
       {"Blower", "Workshop::Blower", "Workshop.Blower", "Workshop.Blower, Velodash", "Compressor"}) {
    EXPECT_EQ(FindType(name), blower) << name;
  }
  EXPECT_EQ(FindType("Blow"), nullptr);
  EXPECT_EQ(FindType("Car.Data"), &TypeOf<Car::Data>());
  EXPECT_EQ(FindType("Workshop.Data"), &TypeOf<Data>());
  EXPECT_THROW(FindType("Data"), KeyError);  // which one?
  EXPECT_EQ(blower->module, "tests");
}

TEST(Type, KnowsWhatAnObjectIs) {
  // The reference is declared as Part, but the type is taken from the object itself, hence Blower.
  Ref<Part> part = New<Blower>();
  const TypeInfo& type = TypeOf(*part);
  EXPECT_EQ(type.name, "Blower");
  EXPECT_TRUE(type.Is<Part>() && type.Is<IPriced>() && type.Is<Object>() && type.Is("Part") &&
              type.Is("Workshop::IPriced"));
  EXPECT_FALSE(type.Is<Car>() || type.Is("Car") || TypeOf<Part>().Is<IPriced>());
  EXPECT_TRUE(FindType("Blower")->make()->identity().object());
}

TEST(Type, ReachesMembersOfABaseThatLiesElsewhere) {
  Ref<Blower> blower = New<Blower>();
  Place self = PlaceOf(*blower);
  // The offset counts from the start of the Blower, not of its Part. Were it the one registered
  // for Part, the sum would miss power, since IPriced lies before it.
  const FieldInfo* power = self.type->Field("power");
  ASSERT_TRUE(power);
  EXPECT_EQ(GetWhole({static_cast<char*>(self.address) + power->offset, &power->type()}), 3);

  int times = 5;
  std::string why = "race";
  // Arguments are passed as addresses, in the order of the parameters and with exactly their
  // types. Boost then makes 3 * 5 = 15.
  void* arguments[] = {&times, &why};
  Call(*blower, "Boost", arguments);
  EXPECT_EQ(blower->power, 15);
  EXPECT_EQ(blower->reason, "race");
  EXPECT_THROW(Call(*blower, "Boost"), ArgumentError);
  EXPECT_THROW(Call(*blower, "Bost"), KeyError);
}

TEST(Type, SetsReferencesToClassesAndInterfaces) {
  Ref<Blower> blower = New<Blower>();
  Ref<Part> part;
  Ref<IPriced> offer;
  EXPECT_TRUE(SetReference(PlaceOf(part), &*blower));
  // The reference to an interface needs the address of the IPriced inside the Blower; the call of
  // Price below would fail with that of the object.
  EXPECT_TRUE(SetReference(PlaceOf(offer), &*blower));
  EXPECT_EQ(&*part, &*blower);
  EXPECT_EQ(offer->Price(), 7);
  // A plain Part has no IPriced, so the reference is refused, whereas null fits any reference.
  EXPECT_FALSE(SetReference(PlaceOf(offer), &*New<Part>()));
  EXPECT_TRUE(SetReference(PlaceOf(offer), nullptr));
  EXPECT_FALSE(offer);
}

TEST(Type, FindsEveryReferenceInAValue) {
  Ref<Car> car = New<Car>();
  car->parts = {New<Part>(), New<Blower>()};
  car->offers = {New<Blower>()};
  car->spare = New<Part>();
  std::vector<Object*> found;
  ForEachReference(PlaceOf(*car),
                   [&](Place place) { found.push_back(place.type->reference->get(place.address)); });
  // The order is that in which the fields are registered. The cars that the parts refer to don't
  // appear: the search stays in the value and doesn't follow what it finds.
  EXPECT_EQ(found, (std::vector<Object*>{car->parts[0].object(), car->parts[1].object(),
                                         car->offers[0].object(), car->spare->object()}));
}

TEST(Type, NamesEnumerators) {
  // A slot is split into its bits, so 3 is "Left, Right" and 129 is "Left, Roof"; 4 matches no bit
  // and is written as a number. Each text must also lead back to its value.
  struct {
    const TypeInfo& type;
    int64_t value;
    const char* name;
  } cases[] = {{TypeOf<EPartKind>(), -1, "Broken"}, {TypeOf<EPartKind>(), 100, "Body"},
               {TypeOf<EPartKind>(), 7, "7"},       {TypeOf<ESlot>(), 0, "None"},
               {TypeOf<ESlot>(), 3, "Left, Right"}, {TypeOf<ESlot>(), 129, "Left, Roof"},
               {TypeOf<ESlot>(), 4, "4"},           {TypeOf<EProduct>(), 210, "Coins"},
               {TypeOf<EProduct>(), 520, "Gems"}};
  for (auto& [type, value, name] : cases) {
    EXPECT_EQ(type.EnumeratorName(value), name);
    EXPECT_EQ(type.EnumeratorValue(name), value) << name;
  }
  EXPECT_EQ(TypeOf<EProduct>().EnumeratorValue("Diamonds"), 520);
  EXPECT_EQ(TypeOf<EPartKind>().EnumeratorValue("Wheel"), std::nullopt);
}

TEST(Type, RefusesWholeNumbersThatDoNotFit) {
  uint8_t small = 9;
  EXPECT_TRUE(SetWhole(PlaceOf(small), 255));
  // A refused number leaves the target as it was, so small is still 255 afterwards.
  EXPECT_FALSE(SetWhole(PlaceOf(small), 256) || SetWhole(PlaceOf(small), -1));
  EXPECT_EQ(small, 255);
  int16_t negative = 0;
  EXPECT_TRUE(SetWhole(PlaceOf(negative), -32768));
  EXPECT_EQ(GetWhole(PlaceOf(negative)), -32768);
  EXPECT_FALSE(SetWhole(PlaceOf(negative), 32768));
}

TEST(Type, AllRegistrationsFitTogether) { EXPECT_NO_THROW(CheckTypes()); }

TEST(Type, TwoOfOneNameAreReportedWithTheirFiles) {
  // Runs in the child process that EXPECT_EXIT starts, so the second registration doesn't reach
  // the other tests. The message goes to stderr, where the pattern is sought; the exit code is 0
  // in either case, so the text decides.
  auto registerAgain = [] {
    static const Registration again(typeSlot<Data>, typeid(Data), nullptr, "Other.cpp");
    try {
      CheckTypes();
    } catch (const StateError& error) {
      std::cerr << error.Message();
    }
    std::exit(0);
  };
  EXPECT_EXIT(registerAgain(), testing::ExitedWithCode(0),
              "Two types are called Workshop::Data: in .*TypeTest.cpp and in Other.cpp");
}

}  // namespace Workshop
