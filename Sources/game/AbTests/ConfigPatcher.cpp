/*
 * Changes one value deep inside a config by a path such as Root.cars[id=7].speed. OverrideValue
 * resolves the root and lets Walk go down segment by segment: UseMember finds the member,
 * ElementOf the element of a list, and the last place gets the parsed value. UseMember passes its
 * place to a callback instead of returning it, because new map entries and properties are
 * temporary copies, written back once the deeper steps are done. Failures on the way are thrown
 * and end as a log entry in OverrideValue.
 */
#include "Sources/game/AbTests/ConfigPatcher.h"

#include <cctype>
#include <span>

#include "engine/core/Format.h"
#include "engine/core/Strings.h"

using engine::Box;
using engine::FieldInfo;
using engine::Format;
using engine::Place;
namespace json = engine::json;

namespace Ortavia::Velodash {

namespace {

/// "cars", "cars[2]" or "cars[id=7]".
struct Segment {
  std::string name;
  std::optional<int> index;
  std::string key, value;

  // "cars[2]" gives name cars and index 2; "cars[id=7]" gives name cars, key id and value 7.
  // Brackets that hold neither, as in "cars[x]", stay in the name, by which Walk knows that no
  // element is asked for.
  explicit Segment(const std::string& text) : name(text) {
    const size_t open = text.find('[');
    if (open == 0 || open == text.npos || !text.ends_with(']')) return;
    const std::string inner = text.substr(open + 1, text.size() - open - 2);
    const size_t equals = inner.find('=');
    if (equals == inner.npos) {
      index = engine::TryParse<int>(inner);
    } else if (equals > 0 && equals + 1 < inner.size()) {
      key = engine::Trim(inner.substr(0, equals));
      value = engine::Trim(inner.substr(equals + 1));
    }
    if (index || !key.empty()) name = text.substr(0, open);
  }
};

/// A value inside a config, and how its field wants it to be written.
struct Target {
  Place place;
  const json::Converter* converter = nullptr;
};
using Use = std::function<void(Target)>;

/// What a member can be looked up in.
Place Inside(Place place) {
  // Opens an optional and follows the place to its target; the result may be empty, so callers
  // check it.
  if (place.type->optional)
    place = {place.type->optional->get(place.address), &place.type->optional->value()};
  return place ? engine::Target(place) : place;
}

const FieldInfo* ResolveField(const engine::TypeInfo& type, const std::string& name) {
  // "Speed" is tried as Speed, speed and _speed, in this order; "speed" only as it stands.
  std::string camel = name;
  camel[0] = char(std::tolower(static_cast<unsigned char>(camel[0])));
  for (const std::string& tried : {name, camel, camel == name ? name : "_" + camel}) {
    if (const FieldInfo* field = type.Field(tried)) return field;
  }
  return nullptr;
}

void UseMember(Place owner, const std::string& name, const Use& use) {
  if (const engine::MapAccess* map = owner.type->map) {
    Box key(map->key());
    if (!engine::ReadKey(key.place(), name)) throw engine::KeyError("'" + name + "' is no key");
    if (void* entry = map->find(owner.address, key.place().address)) return use({{entry, &map->value()}});
    // A missing entry is built outside the map and added after use returns, so a failure leaves
    // the map without a half-made entry.
    Box added(map->value());
    use({added.place()});
    engine::CopyValue({map->add(owner.address, key.place().address), &map->value()}, added.place());
    return;
  }
  const FieldInfo* field = name.empty() ? nullptr : ResolveField(*owner.type, name);
  if (!field) throw engine::KeyError(Format("Member '{0}' not found on {1}", name, owner.type->name));
  void* address = static_cast<char*>(owner.address) + field->offset;
  if (!field->IsProperty()) return use({{address, &field->type()}, field->converter});
  // Refused before use runs, even when the property only leads to a deeper member, since the
  // changed copy has to be set.
  if (!field->set)
    throw engine::KeyError(Format("Writable member '{0}' not found on {1}", name, owner.type->name));
  // use works on a copy of the property; when it throws, the setter isn't called.
  Box value(field->type());
  field->get(address, value.place().address);
  use({value.place(), field->converter});
  field->set(address, value.place().address);
}

std::string TextOf(const FieldInfo& field, Place owner) {
  Place value{static_cast<char*>(owner.address) + field.offset, &field.type()};
  std::optional<Box> given;
  if (field.IsProperty()) {
    given.emplace(field.type());
    field.get(value.address, given->place().address);
    value = given->place();
  }
  const json::Value written = json::ToValue(value, {.enumeratorNames = true});
  // Texts lose their quotes, so [id=7] finds both the number 7 and the text "7".
  return written.IsText() ? written.AsText() : written.ToText();
}

Place ElementOf(Place list, const Segment& segment) {
  list = Inside(list);
  if (list && !list.type->list && list.type->fields.size() == 1)  // a list that JSON holds in its own way
    list = {static_cast<char*>(list.address) + list.type->fields[0].offset, &list.type->fields[0].type()};
  if (!list || !list.type->list)
    throw engine::ArgumentError("'" + segment.name + "' is no list, but an element of it is asked for");
  const size_t count = list.type->list->Size(list.address);
  if (segment.index) {
    if (*segment.index < 0 || size_t(*segment.index) >= count)
      throw engine::RangeError(Format("Index {0} out of range in '{1}'", *segment.index, segment.name));
    return list.type->list->At(list.address, size_t(*segment.index));
  }
  for (size_t i = 0; i < count; ++i) {
    const Place element = list.type->list->At(list.address, i), inside = Inside(element);
    // Empty elements and those without the field are passed over; of several matches the first
    // counts.
    const FieldInfo* field = inside ? ResolveField(*inside.type, segment.key) : nullptr;
    if (field && TextOf(*field, inside) == segment.value) return element;
  }
  throw engine::KeyError(
      Format("No element in '{0}' where {1}='{2}'", segment.name, segment.key, segment.value));
}

void Walk(Place owner, std::span<const std::string> segments, const Use& use) {
  const Segment segment(segments[0]);
  UseMember(owner, segment.name, [&](Target target) {
    // The converter is dropped here: it belongs to the whole list, not to an element.
    if (segment.name != segments[0]) target = {ElementOf(target.place, segment)};
    // The last place is used unopened, so that null on it is no error, unlike null further up the
    // path.
    if (segments.size() == 1) return use(target);
    const Place inside = Inside(target.place);
    if (!inside)
      throw engine::NullReferenceError("[ConfigPatcher] null value at segment '" + segments[0] + "'");
    Walk(inside, segments.subspan(1), use);
  });
}

}  // namespace

void ConfigPatcher::OverrideValue(const std::string& path, const std::string& value) const {
  const std::vector<std::string> segments = engine::Split(path, ".");
  if (path.empty()) return _logger->Error("[ConfigPatcher] empty path");
  if (segments.size() < 2)
    return _logger->Error("[ConfigPatcher] path too short: '" + path + "' — need at least Root.Member");
  const engine::Ref<engine::Asset> root = _rootResolver(segments[0]);
  if (!root) {
    return _logger->Error("[ConfigPatcher] root '" + segments[0] + "' not found for path '" + path + "'");
  }
  try {
    Walk(engine::PlaceOf(*root), std::span(segments).subspan(1), [&](Target target) {
      // Parsed into a box of its own first, so a bad value throws before the config is touched.
      Box parsed(*target.place.type);
      if (target.place.type->kind == engine::TypeKind::Text) {
        parsed.As<std::string>() = value;
      } else {
        json::General general(_serializerSettings);
        const json::Value document = json::Parse(value);
        if (target.converter) {
          target.converter->Read(document, parsed.place(), general);
        } else {
          general.Read(document, parsed.place());
        }
        general.ThrowRefused();
      }
      if (!engine::CopyValue(target.place, parsed.place()))
        throw engine::ArgumentError("such a value can't be replaced");
    });
  } catch (const std::exception&) {
    // Logged and not passed on, so ApplyOverrides goes on with the group's other changes.
    _logger->Exception(std::current_exception(), "[ConfigPatcher] '" + path + "' = '" + value + "'");
  }
}

}  // namespace Ortavia::Velodash
