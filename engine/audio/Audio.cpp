/*
 * Turns the names of events into voices in the mixer and steers these once a frame. Post makes a
 * posting, which holds the sounds, engine and music that one event started; Step then follows its
 * object, sets gain, pitch and pan, and drops it when its sounds have ended, unless it has an
 * engine or music. Parameters, switches and states are merely stored when set: curves and music
 * layers read them each frame, the choice among sounds only when an event starts. One Director
 * holds all this. Without an output, calls are recorded but nothing plays.
 */
#include "engine/audio/Audio.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <deque>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/audio/EngineLaw.h"
#include "engine/audio/Events.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/Output.h"
#include "engine/audio/SoundBank.h"
#include "engine/core/Log.h"
#include "engine/core/Map.h"
#include "engine/core/Random.h"
#include "engine/core/Static.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Worker.h"

namespace engine::audio {

namespace {

// The 48 is asked for only in MakeRoom; engine layers and the shift sound start without it and may
// go beyond.
constexpr int mostVoices = 48, mostOfOneSound = 4;
constexpr double shortestPause = 0.04;  // between two starts of one sound
constexpr float otherEngines = 0.35f;   // 9 dB lower than one's own

float Decibels(float db) { return std::pow(10.f, db / 20); }

// Straight lines between points, which must stand in ascending x; outside them the end values
// hold. No points give 1, which leaves a product as it is. With (0, 0) and (50, 1), x = 25 gives
// 0.5. Two points at one x make a step, and the later one counts there.
float At(const std::vector<Vec2>& points, float x) {
  if (points.empty()) return 1;
  if (x <= points.front().x) return points.front().y;
  for (size_t i = 1; i < points.size(); ++i) {
    if (x < points[i].x)
      return Lerp(points[i - 1].y, points[i].y, InverseLerp(points[i - 1].x, points[i].x, x));
  }
  return points.back().y;
}

/// Where a sound comes from, also when its object has gone.
struct Emitter {
  Weak<SceneObject> object;
  Vec3 position{0};
  bool placed = false;

  // Once the object has gone the last position stays, so the sound goes on from there.
  void Follow() {
    Ref<SceneObject> alive = object.Lock();
    if (alive) position = alive->transform().Position();
  }
};

struct PlayingSound {
  Mixer::Id voice;
  const Sound* sound;
  float pitch;  // its own, with chance in it
  double started;
};

struct PlayingEngine {
  // Stepped also while the engine has no voices, so that gear and revs are right when it gets
  // some.
  EngineLaw law;
  Mixer::Id layers[3][2] = {};
  int voices = 0;  // of each layer: 2 with the one off load
  std::string car;
};

/// Where sounds are heard from.
struct Ears {
  Vec3 position{0}, right{1, 0, 0}, focus{0};  // the focus is the player's car, or what the camera looks at

  // Without a camera the ears stay at the origin; without a focus it lies 7 units ahead of the
  // camera.
  static Ears Now(const Ref<SceneObject>& focus) {
    Ears ears;
    if (Ref<Camera> camera = Camera::Main()) {
      const Transform& t = camera->transform();
      ears = {t.Position(), t.Right(), t.Position() + t.Forward() * 7.f};
    }
    if (focus) ears.focus = focus->transform().Position();
    return ears;
  }
  // The nearer of focus and camera counts. Full up to 6, then falling with distance and faded to
  // reach 0 at 60: at 12 it is 6/12 * (1 - 6/54), about 0.44. Play's limit of 0.5 lies at about
  // 10.9.
  float GainAt(Vec3 place) const {
    constexpr float fullWithin = 6, goneAt = 60;
    float distance = std::min(glm::length(place - focus), glm::length(place - position));
    return distance <= fullWithin ? 1
                                  : fullWithin / distance * (1 - InverseLerp(fullWithin, goneAt, distance));
  }
  // At most 0.7 to a side, so neither ear loses the sound. 3 to the right and 4 ahead give 0.7 *
  // 3/5 = 0.42. The least length of 0.5 avoids a division by zero and draws what is very close to
  // the middle.
  float PanAt(Vec3 place) const {
    Vec3 way = place - position;
    return 0.7f * glm::dot(way, right) / std::max(glm::length(way), 0.5f);
  }
};

struct Posting {
  PlayingId id;
  const SoundEvent* event;
  Emitter emitter;
  // GoesOn renews it; Step stops the sounds when it is older than the event's lasts.
  double asked = 0;  // last
  std::vector<PlayingSound> sounds;
  std::unique_ptr<PlayingEngine> engine;
  bool music = false;
};

class Director {
 public:
  Director() { calls.reserve(mostCalls); }
  PlayingId Post(std::string_view name, const Ref<SceneObject>& object);
  void Stop(PlayingId id);
  void Step(double seconds);

  void SetFocus(const Ref<SceneObject>& object) { focus_ = object; }
  // A file that is already known keeps its samples, as merge does not overwrite.
  void Keep(std::map<std::string, std::shared_ptr<const Samples>> loaded) { samples_.merge(loaded); }

  float Parameter(std::string_view name, const SceneObject* object) const;
  void Record(Call call) {
    // Half of them go at once, so that a full list is not shifted on each call. The size stays
    // within what the constructor reserved.
    if (calls.size() == mostCalls) calls.erase(calls.begin(), calls.begin() + mostCalls / 2);
    calls.push_back(std::move(call));
  }

  /// Read when the first sound is asked for.
  const SoundEvents& Events() {
    if (!events_) events_ = Assets::Get<SoundEvents>("Sounds/Events");
    // An empty list takes its place, so callers get a reference in any case and the asset is not
    // looked for again; each Post then logs an unknown event.
    if (!events_) events_ = New<SoundEvents>();  // that it is missing was logged
    return *events_;
  }

  static constexpr int mostCalls = 1024;
  std::vector<Call> calls;
  Map<std::string, float> parameters;
  Map<std::string, std::string> states;
  struct OfObject {
    Weak<SceneObject> object;
    // The keys don't own their text: it must come from Lasting.
    Map<std::string_view, float> parameters;
    Map<std::string, std::string> switches;
    Map<const SoundEvent*, double> asked;  // when, last
  };
  Map<int, OfObject> objects;  // by instance id

  Mixer mixer;
  std::unique_ptr<Output> output;  // ends before the mixer that it asks
  bool triedOutput = false;

 private:
  bool Holds(const std::string& condition, const SceneObject* object) const;
  void Play(PlayingId id, const std::string& name, const SoundEvent& event, const Emitter& emitter);
  const SoundEvent* AskedAgain(const SoundEvent* event, const Ref<SceneObject>& object);
  bool GoesOn(const SoundEvent& event, const Ref<SceneObject>& object);
  void Start(Posting& posting, const Sound& sound, const SceneObject* object, const Ears& ears);
  void FitVoices(PlayingEngine& engine, int place);
  std::shared_ptr<const Samples> Find(const std::string& file);
  bool MakeRoom(bool minor);

  void StepDuck(double seconds);
  void StepSounds(Posting& posting, const Ears& ears);
  struct Heard {
    float gain, pitch, pan;
  };
  Heard HearNow(const Posting& posting, const Sound& sound, const SceneObject* object,
                const Ears& ears) const;
  void StepEngines(const Ears& ears, double seconds);
  void StepMusic();
  float SoundsGain() const { return State("Sounds") == "Off" ? 0 : 1; }
  std::string_view State(std::string_view group) const {
    auto found = states.find(group);
    return found == states.end() ? "" : std::string_view(found->second);
  }

  Weak<SceneObject> focus_;
  size_t sweepAt_ = 16;  // so many objects, of which some may have gone
  Ref<SoundEvents> events_;
  std::map<std::string, std::shared_ptr<const Samples>> samples_;
  std::deque<Posting> postings_;
  std::map<std::string, double> lastStart_;
  std::map<std::string, int> lastVariant_;
  PlayingId last_ = 0;

  std::string musicState_;
  // The bar from which the present music state counts its bars.
  int64_t stateBar_ = 0;
  std::map<std::string, int64_t> letIn_;  // by event: the bar in which it was posted
  struct Duck {
    float gain;
    double until;
  };
  std::vector<Duck> ducks_;
  float under_ = 1;  // the gain of all that steps back
};

Static<Director> director;

Director& Ready() {
  // Tried once: the mark is set before the window is looked at, so a run without one stays silent,
  // and an output set by RecordTo is not replaced.
  if (!std::exchange(director->triedOutput, true) && Window::IsShown()) {
    director->output = Output::OpenDevice(director->mixer);
  }
  return *director;
}

float Director::Parameter(std::string_view name, const SceneObject* object) const {
  if (object) {
    if (auto own = objects.find(object->InstanceId()); own != objects.end()) {
      if (auto found = own->second.parameters.find(name); found != own->second.parameters.end())
        return found->second;
    }
  }
  auto found = parameters.find(name);
  return found == parameters.end() ? 0 : found->second;
}

/// "Menu=On" or "Place=2..3".
bool Director::Holds(const std::string& condition, const SceneObject* object) const {
  size_t equals = condition.find('=');
  // No condition holds in any case; a text without "=" never does.
  if (equals == condition.npos) return condition.empty();
  std::string_view name = std::string_view(condition).substr(0, equals);
  std::string_view value = std::string_view(condition).substr(equals + 1);
  if (size_t dots = value.find(".."); dots != value.npos) {
    float from = 0, to = 0, now = Parameter(name, object);
    // Both ends belong to the range. A side that can't be read stays 0, so "Place=..3" means 0 to
    // 3.
    std::from_chars(value.data(), value.data() + dots, from);
    std::from_chars(value.data() + dots + 2, value.data() + value.size(), to);
    return now >= from && now <= to;
  }
  if (object) {
    if (auto own = objects.find(object->InstanceId()); own != objects.end()) {
      // An object's own switch decides alone, even if it doesn't match; the state of that name
      // counts only where the object has no such switch.
      if (auto found = own->second.switches.find(name); found != own->second.switches.end()) {
        return found->second == value;
      }
    }
  }
  return State(name) == value;
}

std::shared_ptr<const Samples> Director::Find(const std::string& file) {
  // The result is kept whatever it is, so a file is loaded once. One that no bank brought in is
  // loaded right here, in the middle of a frame.
  auto [entry, isNew] = samples_.try_emplace(file);
  if (isNew) entry->second = LoadSamples(file);
  return entry->second;
}

PlayingId Director::Post(std::string_view name, const Ref<SceneObject>& object) {
  const SoundEvent* event = Events().events.TryGet(std::string(name));
  if (!event) {
    LogError("no sound event is called " + std::string(name));
    return 0;
  }
  PlayingId id = ++last_;
  // Recorded before the output is looked at, so that a silent run lists the same posts. The id is
  // new even when the post only prolongs a running one; no posting bears it then.
  Record({"post", std::string(name), "", object ? object->Name() : "", id});
  if (!output) return id;
  event = AskedAgain(event, object);
  if (event && !GoesOn(*event, object)) {
    Play(id, std::string(name), *event, {.object = object, .placed = bool(object)});
  }
  return id;
}

/// What is heard of an event that an object asks for: itself, another one in a quick series, or nothing.
const SoundEvent* Director::AskedAgain(const SoundEvent* event, const Ref<SceneObject>& object) {
  if (!object || event->within <= 0) return event;
  double now = Time::Unscaled();
  OfObject& own = objects[object->InstanceId()];
  own.object = object;
  auto [last, isFirst] = own.asked.try_emplace(event, now);
  // Each asking moves the time on, so a series lasts as long as its gaps are short: with within =
  // 1, askings at 0, 0.8 and 1.6 give the event once and then its again twice. If again names no
  // event, nothing is heard.
  if (isFirst || now - std::exchange(last->second, now) > event->within) return event;
  return Events().events.TryGet(event->again);
}

bool Director::GoesOn(const SoundEvent& event, const Ref<SceneObject>& object) {
  if (event.lasts <= 0) return false;
  for (Posting& posting : postings_) {
    if (posting.event != &event || posting.emitter.object.Lock() != object) continue;
    // The running sounds are kept alive instead of started anew; for this the same object must ask
    // for the same event.
    posting.asked = Time::Unscaled();
    return true;
  }
  return false;
}

void Director::Play(PlayingId id, const std::string& name, const SoundEvent& event, const Emitter& emitter) {
  Posting posting{.id = id, .event = &event, .emitter = emitter, .asked = Time::Unscaled()};
  // Before any sound starts, as its first gain and pan need the place.
  posting.emitter.Follow();
  Ref<SceneObject> object = emitter.object.Lock();
  const Ears ears = Ears::Now(focus_.Lock());
  for (const Sound& sound : event.sounds) Start(posting, sound, object ? &*object : nullptr, ears);
  if (!event.engine.empty()) {
    posting.engine = std::make_unique<PlayingEngine>();
    posting.engine->car = event.engine;
  }
  if (event.music) {
    posting.music = true;
    std::vector<std::string> files;
    for (const MusicLayer& layer : Events().music) files.push_back(layer.file);
    mixer.WithMusic([&](Music& music) { music.Open(files, Events().samplesInBar); });
    stateBar_ = 0;
  }
  // The music answers to what the player hears well, not to every bot.
  if (!event.local || ears.GainAt(posting.emitter.position) > 0.5f) {
    // duck.x is by how many decibels the others step back, duck.y for how many seconds: {6, 2}
    // gives a gain of about 0.5 for 2 s. With sounds off there is nothing to step back for.
    if (event.duck.x > 0 && SoundsGain() > 0)
      ducks_.push_back({Decibels(-event.duck.x), Time::Unscaled() + event.duck.y});
    mixer.WithMusic([&](Music& music) { letIn_[name] = music.Bar(); });
  }
  postings_.push_back(std::move(posting));
}

void Director::Start(Posting& posting, const Sound& sound, const SceneObject* object, const Ears& ears) {
  if (!Holds(sound.when, object)) return;
  double now = Time::Unscaled();
  if (!sound.loop) {
    // Kept by file, so events that share a file share the pause too. Loops are exempt.
    auto [last, isFirst] = lastStart_.try_emplace(sound.file, now);
    if (!isFirst && now - std::exchange(last->second, now) < shortestPause) return;
    std::vector<PlayingSound*> same;
    for (Posting& other : postings_) {
      for (PlayingSound& playing : other.sounds) {
        // Counted by file over all postings, whichever variant plays. When four are heard, the one
        // that started first makes way for the new one.
        if (playing.sound->file == sound.file && mixer.IsPlaying(playing.voice)) same.push_back(&playing);
      }
    }
    if (std::ssize(same) >= mostOfOneSound)
      mixer.Stop((*std::ranges::min_element(same, {}, &PlayingSound::started))->voice);
  }
  int variant = 0;
  if (sound.variants > 1) {
    int& last = lastVariant_[sound.file];
    // A step on from the last variant instead of a free pick: any step shorter than the number of
    // variants leads to another one. With 3 variants, 2 and a step of 2 give 1.
    variant = last = (last + Random::Effects().Range(1, sound.variants)) % sound.variants;
  }
  std::shared_ptr<const Samples> samples = Find(FileOf(sound, variant));
  // Room is made last, so that no minor voice is stopped for a sound that has no samples.
  if (!samples || !MakeRoom(sound.minor)) return;
  float pitch = sound.pitch * (sound.vary > 0 ? Random::Effects().Range(1 - sound.vary, 1 + sound.vary) : 1);
  // The sound card may ask before this frame ends, and most of a short sound is its first moment.
  const Heard heard = HearNow(posting, sound, object, ears);
  Voice voice{.samples = samples,
              .loop = sound.loop,
              .gain = heard.gain,
              .pitch = pitch * heard.pitch,
              .pan = heard.pan,
              .glide = sound.glide,
              .delay = sound.delay,
              .start = sound.loop ? 0.f : 1.f};
  // The pitch is kept without the part from the curves, which StepSounds multiplies in each frame;
  // chance is drawn only once, or the sound would waver.
  posting.sounds.push_back({mixer.Start(voice), &sound, pitch, now});
}

// Layer 1 of car "a" on load is "engine-a-mid-on". SoundBank::Load and FitVoices both name files
// through this, so what was loaded ahead is what is found.
std::string EngineFile(const std::string& car, int layer, bool on) {
  static constexpr const char* parts[3] = {"low", "mid", "high"};
  return "engine-" + car + "-" + parts[layer] + (on ? "-on" : "-off");
}
std::string ShiftFile(const std::string& car) { return "engine-" + car + "-shift"; }

/// One's own engine has all layers, the three next to it those on load, others none: a full grid would leave
/// no voice for the signal to go. The fifth keeps what it has, or two that drive side by side would stutter.
void Director::FitVoices(PlayingEngine& engine, int place) {
  const int wanted = place == 0 ? 2 : place <= 3 ? 1 : place == 4 ? engine.voices : 0;
  // With an unchanged number the voices run on; starting them anew each frame would be heard.
  if (std::exchange(engine.voices, wanted) == wanted) return;
  for (int layer = 0; layer < 3; ++layer) {
    for (int on : {0, 1}) {  // all at once, so that they stay in step
      mixer.Stop(std::exchange(engine.layers[layer][on], 0));
      // With 2 wanted both start, with 1 only the one on load, with 0 neither. They start silent,
      // and StepEngines gives them their gain right afterwards.
      if (on + wanted < 2) continue;
      engine.layers[layer][on] =
          mixer.Start({.samples = Find(EngineFile(engine.car, layer, on)), .loop = true, .gain = 0});
    }
  }
}

/// What is minor goes first; music and engines never.
bool Director::MakeRoom(bool minor) {
  if (mixer.VoiceCount() < mostVoices) return true;
  if (minor) return false;
  // New postings go to the back, so the first minor voice found belongs to the oldest posting that
  // has one.
  for (Posting& posting : postings_) {
    for (PlayingSound& playing : posting.sounds) {
      if (!playing.sound->minor || !mixer.IsPlaying(playing.voice)) continue;
      mixer.Stop(playing.voice);
      return true;
    }
  }
  return false;
}

void Director::Stop(PlayingId id) {
  if (id == 0) return;
  Record({"stop", "", "", "", id});
  auto found = std::ranges::find(postings_, id, &Posting::id);
  if (found == postings_.end()) return;
  // Taken out of the list before the closing event plays, since Play adds to the same list and
  // would make the found place invalid.
  Posting posting = std::move(*found);
  postings_.erase(found);
  for (PlayingSound& playing : posting.sounds) mixer.Stop(playing.voice);
  if (posting.engine) {
    for (auto& layer : posting.engine->layers) {
      for (Mixer::Id voice : layer) mixer.Stop(voice);
    }
  }
  if (posting.music) mixer.WithMusic([](Music& music) { music.Close(); });
  const std::string& next = posting.event->atStop;
  // The closing event sounds where the stopped one was. It goes straight to Play, so it is neither
  // recorded nor held back as a repetition, and its id is told to nobody.
  if (const SoundEvent* event = Events().events.TryGet(next)) Play(++last_, next, *event, posting.emitter);
}

/// Quickly out of the way, slowly back.
void Director::StepDuck(double seconds) {
  std::erase_if(ducks_, [](const Duck& duck) { return Time::Unscaled() >= duck.until; });
  float aim = 1;
  // The strongest duck counts; several at once don't add up.
  for (const Duck& duck : ducks_) aim = std::min(aim, duck.gain);
  // The exponential makes the speed independent of the frame rate. Going from 1 to 0.5, a step of
  // 0.04 s covers 63 % of the way and gives about 0.68; the way back takes ten times as long.
  under_ += (aim - under_) * float(1 - std::exp(-seconds / (aim < under_ ? 0.04 : 0.4)));
}

// Used by Start and StepSounds alike, so that a sound begins with the values it would have been
// steered to. All gains are multiplied, so one curve at 0 silences it. Distance and pan need a
// local event posted with an object.
Director::Heard Director::HearNow(const Posting& posting, const Sound& sound, const SceneObject* object,
                                  const Ears& ears) const {
  Heard heard{.gain = sound.gain * SoundsGain() * (posting.event->under ? under_ : 1), .pitch = 1, .pan = 0};
  for (const auto& [name, points] : sound.gainBy) heard.gain *= At(points, Parameter(name, object));
  for (const auto& [name, points] : sound.pitchBy) heard.pitch *= At(points, Parameter(name, object));
  if (posting.event->local && posting.emitter.placed) {
    heard.gain *= ears.GainAt(posting.emitter.position);
    heard.pan = ears.PanAt(posting.emitter.position);
  }
  return heard;
}

void Director::StepSounds(Posting& posting, const Ears& ears) {
  // When the object has gone, the curves go by the parameters for all.
  Ref<SceneObject> object = posting.emitter.object.Lock();
  for (const PlayingSound& playing : posting.sounds) {
    const Heard heard = HearNow(posting, *playing.sound, object ? &*object : nullptr, ears);
    mixer.Steer(playing.voice, heard.gain, playing.pitch * heard.pitch, heard.pan);
  }
}

void Director::StepEngines(const Ears& ears, double seconds) {
  struct Near {
    float distance;
    Posting* posting;
  };
  std::vector<Near> near;
  for (Posting& posting : postings_) {
    if (posting.engine) near.push_back({glm::length(posting.emitter.position - ears.focus), &posting});
  }
  // The nearest to the focus becomes place 0 and counts as one's own: it is neither panned nor
  // made quieter by distance. The other places decide who gets voices.
  std::ranges::sort(near, {}, &Near::distance);
  for (int place = 0; place < std::ssize(near); ++place) {
    Posting& posting = *near[place].posting;
    PlayingEngine& engine = *posting.engine;
    Ref<SceneObject> object = posting.emitter.object.Lock();
    const SceneObject* key = object ? &*object : nullptr;
    FitVoices(engine, place);
    engine.law.Step(Parameter("CarRPM", key), Parameter("CarLoad", key), seconds);
    bool own = place == 0;
    float pan = own ? 0 : ears.PanAt(posting.emitter.position);
    float gain = SoundsGain() * under_;
    // The fifth may still have voices, but silent ones; they run on in step until it comes nearer
    // or falls back.
    if (!own) gain *= place > 3 ? 0 : otherEngines * ears.GainAt(posting.emitter.position);
    for (int layer = 0; layer < 3; ++layer) {
      for (int on : {0, 1}) {
        float share = own || on ? float(engine.law.Gain(layer, on)) : 0;
        mixer.Steer(engine.layers[layer][on], gain * share, float(engine.law.Pitch(layer)), pan);
      }
    }
    if (own && engine.law.shifted && gain > 0) {
      // Belongs to no posting: it plays to its end, also when the engine is stopped meanwhile.
      mixer.Start({.samples = Find(ShiftFile(engine.car)), .gain = gain});
    }
  }
}

void Director::StepMusic() {
  mixer.WithMusic([&](Music& music) {
    if (!music.IsOpen()) return;
    int64_t bar = music.Bar();
    std::string_view state = State("MusicState");
    if (state != musicState_) {
      musicState_ = state;
      stateBar_ = bar + 1;  // heard from the next bar on
    }
    // The coming bar, counted within the state. If the state changes in bar 7, stateBar_ is 8 and
    // this is 0; a layer with fromBar 4 is then asked for from bar 11 on.
    int64_t next = bar + 1 - stateBar_;
    std::vector<std::string> wanted;
    for (const MusicLayer& layer : Events().music) {
      if (layer.state != state || next < layer.fromBar || !Holds(layer.when, nullptr)) continue;
      // With 8 bars in a round, bars 0 to 7 of the state leave the layer out, 8 to 15 have it, 16
      // to 23 leave it out again.
      if (layer.everySecondRound && next / Events().barsInRound % 2 == 0) continue;
      if (!layer.after.empty()) {
        auto let = letIn_.find(layer.after);
        // An event posted in bar 5 lets a layer with bars = 4 in during bars 5 to 8; posting it
        // again starts the count anew.
        if (let == letIn_.end() || bar >= let->second + layer.bars) continue;
      }
      wanted.push_back(layer.file);
    }
    music.Play(std::move(wanted));
    bool muted = State("Music") == "Off";
    // Off acts on the gain alone; layers and states are still followed.
    music.SetGain(muted ? 0 : under_);
  });
}

void Director::Step(double seconds) {
  // Done before the output is looked at, as objects are entered without one too. The limit grows
  // with what is left, so sweeps stay rare: 20 living objects set it to 56.
  if (objects.size() >= sweepAt_) {
    erase_if(objects, [](const auto& entry) { return !entry.second.object.Lock(); });
    sweepAt_ = 2 * objects.size() + 16;
  }
  if (!output) return;
  Ears ears = Ears::Now(focus_.Lock());
  // First the duck, as sounds, engines and music all use its gain.
  StepDuck(seconds);
  for (Posting& posting : postings_) {
    posting.emitter.Follow();
    if (posting.event->lasts > 0 && Time::Unscaled() - posting.asked > posting.event->lasts) {
      for (PlayingSound& playing : posting.sounds) mixer.Stop(playing.voice);
    }
    StepSounds(posting, ears);
  }
  StepEngines(ears, seconds);
  StepMusic();
  // Engines and music stay until Stop. A posting whose sounds all failed to start goes here too.
  std::erase_if(postings_, [&](const Posting& posting) {
    return !posting.engine && !posting.music &&
           std::ranges::none_of(posting.sounds,
                                [&](const PlayingSound& playing) { return mixer.IsPlaying(playing.voice); });
  });
  output->Advance(seconds);
}

/// Without frames nobody would end an engine's roar.
void Rest(bool paused) {
  // Not through Ready, so a pause doesn't open a device.
  if (director->output) director->output->SetPaused(paused);
}

const bool hooked =
    FrameLoop::On(LoadStage::Registration, [] { Application::Paused().Subscribe<&Rest>(); }) &&
    FrameLoop::On(Phase::Sound, [] { Ready().Step(Time::UnscaledStep()); });

}  // namespace

REFLECT(SoundBank) {
  BASE(Component);
  FIELD(bank);
}

// Loads all that the bank's events might play, every variant and engine layer whatever its
// condition, so that Find needn't load during play.
Task<> SoundBank::Load() {
  if (!Ready().output) co_return;
  std::vector<std::string> files;
  for (const auto& [name, event] : bank->events) {
    for (const Sound& sound : event.sounds) {
      for (int variant = 0; variant < sound.variants; ++variant) files.push_back(FileOf(sound, variant));
    }
    if (event.engine.empty()) continue;
    for (int layer = 0; layer < 3; ++layer) {
      for (bool on : {false, true}) files.push_back(EngineFile(event.engine, layer, on));
    }
    files.push_back(ShiftFile(event.engine));
  }
  // The worker has its own copy of the names and fills its own map; the director's samples are
  // touched only once it is done.
  director->Keep(co_await OnWorker([files] {
    std::map<std::string, std::shared_ptr<const Samples>> loaded;
    for (const std::string& file : files) {
      if (!loaded.contains(file)) loaded[file] = LoadSamples(file);
    }
    return loaded;
  }));
}

PlayingId Post(std::string_view event, const Ref<SceneObject>& object) { return Ready().Post(event, object); }
void Stop(PlayingId id) { director->Stop(id); }
void SetFocus(const Ref<SceneObject>& object) { director->SetFocus(object); }

static std::string Shown(float value) {
  char text[32];
  // The shortest text that reads back as the same number: 0.5 gives "0.5".
  return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

static Director::OfObject& Own(const Ref<SceneObject>& object) {
  // The first use makes the entry; the weak reference lets Step sweep it out when the object has
  // gone.
  Director::OfObject& own = director->objects[object->InstanceId()];
  own.object = object;
  return own;
}

/// The same text, for as long as the program runs. Content has few names, and cars have sounds made in a
/// race.
static std::string_view Lasting(std::string_view name) {
  // A set never moves its elements, so the views stay valid while it grows.
  static std::set<std::string, std::less<>> names;
  auto known = names.find(name);
  return known != names.end() ? *known : *names.emplace(name).first;
}

void SetParameter(std::string_view name, float value, const Ref<SceneObject>& object) {
  if (!object) return SetParameter(name, value);
  auto& parameters = Own(object).parameters;
  auto found = parameters.find(name);
  if (found == parameters.end()) found = parameters.emplace(Lasting(name), 0.f).first;
  // Curves and ranges can rely on 0 to 100: 120 is stored as 100. Unlike the value for all, an
  // object's own is not recorded.
  found->second = std::clamp(value, 0.f, 100.f);
}

void SetParameter(std::string_view name, float value) {
  director->parameters[std::string(name)] = std::clamp(value, 0.f, 100.f);
  director->Record({"parameter", std::string(name), Shown(value), "", 0});
}

float Parameter(std::string_view name, const Ref<SceneObject>& object) {
  return director->Parameter(name, object ? &*object : nullptr);
}

void SetSwitch(std::string_view group, std::string_view value, const Ref<SceneObject>& object) {
  // Without an object it becomes a state, which Holds reads for objects without a switch of their
  // own.
  if (!object) return SetState(group, value);
  Own(object).switches[std::string(group)] = value;
  director->Record({"switch", std::string(group), std::string(value), object->Name(), 0});
}

void SetState(std::string_view group, std::string_view value) {
  director->states[std::string(group)] = value;
  director->Record({"state", std::string(group), std::string(value), "", 0});
}

const std::string& State(std::string_view group) {
  // Gives a reference something lasting to point to when the group was never set.
  static const std::string none;
  auto found = director->states.find(group);
  return found == director->states.end() ? none : found->second;
}

const std::vector<Call>& Calls() { return director->calls; }
void ForgetCalls() { director->calls.clear(); }

void RecordTo(const std::string& wavFile) {
  // Keeps Ready from opening a device afterwards; an output that is already open is replaced.
  director->triedOutput = true;
  director->output = Output::OpenFile(director->mixer, wavFile);
}

}  // namespace engine::audio
