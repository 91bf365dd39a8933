/*
 * Finds the value of a track at a given time, and converts clips to and from their short JSON
 * form. Sampling relies on keys in order of time and the length on events in order too; reading
 * sees to both, by refusing unsorted keys and by sorting events. Code that fills a clip by hand
 * has to keep the same order.
 */
#include "engine/animation/Clip.h"

#include <algorithm>

#include "engine/json/General.h"
#include "engine/reflection/MemberPath.h"

namespace engine {

// Looks for the first key later than time and mixes it with the one before. With [0, 0] and [0.2,
// 1, "OutQuad"], time 0.1 is half the way, eased to 0.75, so the value is 0.75.
Clip::Key Clip::Track::At(float time) const {
  if (keys.empty()) return {};
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return keys.front();
  if (next == keys.end()) return keys.back();
  const Key& from = *std::prev(next);
  // What is approached decides: before a switch the earlier value holds unmixed.
  if (next->isSwitch) return from;
  Key at = *next;
  // Never divides by zero, as next is later than time and from is not. Two keys at the same time
  // make a jump, and the later in the list wins.
  float way = Eased(next->ease, (time - from.time) / (next->time - from.time));
  at.value = from.value + (next->value - from.value) * way;
  return at;
}

// A positive length is taken as given and may cut off keys. Otherwise the last key or event
// counts: keys up to 0.25 and an event at 0.3 give 0.3.
float Clip::Length() const {
  if (length > 0) return length;
  // The back is the latest because the events are sorted.
  float last = events.empty() ? 0 : events.back().time;
  for (const Track& track : tracks) {
    if (!track.keys.empty()) last = std::max(last, track.keys.back().time);
  }
  return last;
}

namespace {

/// Keys as [time, value, "Ease"], tracks by the member they move.
class TracksConverter final : public json::Converter {
 public:
  json::Value Write(Place place, json::General& general) const override {
    auto& tracks = *static_cast<std::vector<Clip::Track>*>(place.address);
    json::Value object = json::Value::Object();
    for (const Clip::Track& track : tracks) {
      json::Value keys = json::Value::Array();
      for (const Clip::Key& key : track.keys) {
        json::Value value = key.value.x;
        if (key.size > 1) {
          value = json::Value::Array();
          for (int i = 0; i < key.size; ++i) value.Add(key.value[i]);
        }
        json::Value entry = json::Value::Array({key.time, value});
        // Linear is what a key has when read without an ease, so it can be left out.
        if (key.ease != Ease::Linear)
          entry.Add(general.Write({const_cast<Ease*>(&key.ease), &TypeOf<Ease>()}));
        keys.Add(std::move(entry));
      }
      object.Add(track.member, std::move(keys));
    }
    return object;
  }

  void Read(const json::Value& json, Place place, json::General& general) const override {
    auto& tracks = *static_cast<std::vector<Clip::Track>*>(place.address);
    tracks.clear();
    for (const json::Member& member : json.Members()) {
      Clip::Track track{.member = member.name};
      for (const json::Value& entry : member.value.Elements()) track.keys.push_back(ReadKey(entry, general));
      // At searches by halves, which needs sorted keys. Equal times pass this check.
      if (!std::ranges::is_sorted(track.keys, {}, &Clip::Key::time)) {
        general.Fail("the keys of " + member.name + " aren't in the order of their times");
      }
      tracks.push_back(std::move(track));
    }
  }

 private:
  // The kind of the JSON value decides the key's form: a boolean makes a switch of 1 or 0, an
  // array a vector of two to four parts, a text a colour with four parts, and a number a single
  // part.
  static Clip::Key ReadKey(const json::Value& entry, json::General& general) {
    if (entry.Size() < 2 || entry.Size() > 3)
      general.Fail("a key is [time, value] or [time, value, \"Ease\"]");
    Clip::Key key{.time = float(entry[0].AsReal())};
    const json::Value& value = entry[1];
    if (value.kind() == json::Kind::Boolean) {
      key.value.x = value.AsBool();
      key.isSwitch = true;
    } else if (value.IsArray()) {
      if (value.Size() < 2 || value.Size() > 4) general.Fail("a key's value has up to four numbers");
      key.size = int(value.Size());
      for (int i = 0; i < key.size; ++i) key.value[i] = float(value[i].AsReal());
    } else if (value.IsText()) {
      Color color;
      general.Read(value, PlaceOf(color));
      key.value = {color.r, color.g, color.b, color.a};
      key.size = 4;
    } else {
      key.value.x = float(value.AsReal());
    }
    if (entry.Size() == 3) general.Read(entry[2], {&key.ease, &TypeOf<Ease>()});
    return key;
  }
};

/// [time, "Method"] or [time, "Method", "argument"].
class EventsConverter final : public json::Converter {
 public:
  json::Value Write(Place place, json::General&) const override {
    json::Value list = json::Value::Array();
    for (const Clip::Event& event : *static_cast<std::vector<Clip::Event>*>(place.address)) {
      json::Value entry = json::Value::Array({event.time, event.method});
      // Read gives an empty argument for a missing third entry, so nothing is lost.
      if (!event.argument.empty()) entry.Add(event.argument);
      list.Add(std::move(entry));
    }
    return list;
  }
  void Read(const json::Value& json, Place place, json::General& general) const override {
    auto& events = *static_cast<std::vector<Clip::Event>*>(place.address);
    events.clear();
    for (const json::Value& entry : json.Elements()) {
      if (entry.Size() < 2) general.Fail("an event is [time, \"Method\"]");
      events.push_back(
          {float(entry[0].AsReal()), entry[1].AsText(), entry.Size() > 2 ? entry[2].AsText() : ""});
    }
    // Unlike keys, events may be written in any order. A stable sort keeps those of the same
    // moment in the order in which they were written.
    std::ranges::stable_sort(events, {}, &Clip::Event::time);
  }
};

const TracksConverter tracksConverter;
const EventsConverter eventsConverter;

}  // namespace

REFLECT(Clip) {
  BASE(Asset);
  FIELD(length);
  FIELD(loop);
  FIELD(tracks).With(tracksConverter);
  FIELD(events).With(eventsConverter);
}
// The keys aren't listed here, since the converter above reads and writes them.
REFLECT_PUBLIC(Clip::Track) { FIELD(member); }
REFLECT_PUBLIC(Clip::Event) {
  FIELD(time);
  FIELD(method);
  FIELD(argument);
}

}  // namespace engine
