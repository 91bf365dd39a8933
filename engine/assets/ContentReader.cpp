/*
 * Builds a config, a template or a scene from JSON in two steps. The constructor opens the
 * document, tells by its shape which of the three it is, and makes the objects and components,
 * while ReadLater queues the reading of their fields until ReadFields is called. ReadObject,
 * ReadMember and ReadChildren call each other down the tree, and "use" leads through ReadTemplate
 * into further documents. Read wraps the single steps, so that an error is logged by Report at the
 * place in where_ and the next step still runs.
 */
#include "engine/assets/ContentReader.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/assets/Needs.h"
#include "engine/assets/ReadAhead.h"
#include "engine/assets/Rectangle.h"
#include "engine/assets/RemoteContent.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"
#include "engine/scene/RectTransform.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

/// An AssetRef loads nothing yet, but what it names must be there, or in a bundle.
class CheckedAddress : public json::Converter {
 public:
  bool IsFor(const TypeInfo& type) const override { return type.fullName.starts_with("engine::AssetRef<"); }
  json::Value Write(Place value, json::General& general) const override { return general.WritePlain(value); }
  void Read(const json::Value& json, Place value, json::General& general) const override {
    general.ReadPlain(json, value);
    // The text was already stored above, so an unknown address stays in the value. An empty one
    // means no reference and passes.
    if (json.IsText() && !json.AsText().empty() && !RemoteContent::Knows(json.AsText())) {
      general.Fail("there is no '" + json.AsText() + "'");
    }
  }
};

/// "BoxCollider", or "BoxCollider#2" for the second one.
Ref<Component> FindComponent(const SceneObject& object, std::string_view name) {
  // Without a "#" the position becomes the length of the name, and the number 1. "BoxCollider#2"
  // gives position 11 and number 2.
  size_t hash = std::min(name.find('#'), name.size());
  int number = hash < name.size() ? std::atoi(std::string(name.substr(hash + 1)).c_str()) : 1;
  const TypeInfo* type = FindClass(name.substr(0, hash));
  for (const Ref<Component>& component : object.Components()) {
    // Only the very same class counts, not one derived from it. The number goes down at matches
    // alone, and one that begins at 0 or below finds nothing.
    if (type && &TypeOf(*component) == type && --number == 0) return component;
  }
  return {};
}

bool IsObjectMember(std::string_view name) {
  // These are the members that ReadMember handles itself and ReadSet may hand to it. "use" and
  // "set" are left out because ReadObject deals with them.
  constexpr std::string_view all[] = {"name",     "tag",      "layer", "active",  "rect",
                                      "position", "rotation", "scale", "children"};
  return std::ranges::find(all, name) != std::end(all);
}

Ref<Component> FindComponentWith(const SceneObject& object, std::string_view field) {
  for (const Ref<Component>& component : object.Components()) {
    if (TypeOf(*component).JsonField(field)) return component;
  }
  return {};
}

std::string Join(const std::string& path, const std::string& member) {
  // "objects" and "[0]" become "objects[0]", and that with "name" becomes "objects[0].name".
  return path.empty() || member.empty() || member[0] == '[' ? path + member : path + "." + member;
}

}  // namespace

ContentReader::ContentReader(const std::string& address, const std::filesystem::path& file) {
  // The settings and the queued fields point to this reader, so it must stay where it was made
  // until ReadFields is done.
  settings_.content = this;
  settings_.converters.push_back(std::make_shared<CheckedAddress>());
  const Document& document = Open(address, file);
  const json::Value& json = *document.json;
  // A config has exactly one member, named after an asset class. A template with a single
  // component has one member as well, but its class is no Asset, so it goes on to the last branch.
  const TypeInfo* type = json.Size() == 1 ? FindClass(json.Members().front().name) : nullptr;
  if (type && type->Is<Asset>()) {
    asset = As<Asset>(type->make());
    const json::Member& member = json.Members().front();
    ReadLater(&member.value, {.document = &document, .member = member.name}, asset);
  } else if (const json::Value* objects = json.Find("objects")) {
    // A scene may have many roots, so a nameless object holds them.
    root = New<SceneObject>("", New<Transform>());
    ReadChildren(*objects, {.document = &document, .path = "objects"}, root->transform());
  } else {
    auto made = New<Template>();
    made->root = root = ReadTemplate(address, document, nullptr);
    asset = made;
  }
}

void ContentReader::ReadFields() {
  // The loop runs over the vector itself, so reading a field must not queue another one.
  for (const auto& read : fields_) read();
  fields_.clear();
}

const ContentReader::Document& ContentReader::Open(const std::string& address,
                                                   const std::filesystem::path& file) {
  // Where keeps pointers to documents, and the unique_ptr lets them stay put as the map grows.
  // After a failure the entry remains empty, and the next call tries again.
  auto& document = documents_[address];
  if (!document) {
    std::shared_ptr<const json::Value> json;
    try {
      const auto ahead = ReadAhead::Find({file, nullptr});
      // The pointer made from ahead shares its ownership, so the document read in advance lives as
      // long as this one needs it.
      json = ahead && ahead->document ? std::shared_ptr<const json::Value>(ahead, &*ahead->document)
                                      : std::make_shared<json::Value>(json::Parse(Files::Read(file)));
      if (!json->IsObject()) throw json::Error("content begins with a bracket like {");
    } catch (const json::Error& error) {  // whoever refers to it would tell this of the own file
      throw json::Error(Assets::NameOf(file) + ": " + error.Message());
    }
    document = std::make_unique<Document>(file, std::move(json));
  }
  return *document;
}

void ContentReader::Read(const Where& where, const std::function<void()>& read) {
  // Reads are nested, for children are read within a member of their parent; the place of the
  // outer one comes back at the end.
  const Where* before = std::exchange(where_, &where);
  from_ = where.object;
  try {
    read();
  } catch (const json::Error& error) {
    Report(error.Path(), error.Plain());
  } catch (const Error& error) {
    Report("", error.Message());
  }
  where_ = before;
}

void ContentReader::Report(const std::string& path, const std::string& message) {
  const std::filesystem::path& file = where_->document->file;
  std::string member = where_->set.empty() ? Join(where_->member, path) : where_->set;
  std::string source = Files::Read(file);
  // The exact path is tried first, then the member alone. If neither has a line, the message goes
  // without one.
  int line = json::LineOf(source, Join(where_->path, Join(where_->member, path)));
  if (line == 0) line = json::LineOf(source, Join(where_->path, where_->member));
  std::string text = Assets::NameOf(file);
  if (line > 0) text += ":" + std::to_string(line);
  if (where_->object) text += ": " + where_->object->Path();
  if (!member.empty()) text += ": " + member;
  LogError(text + ": " + message);
}

Ref<SceneObject> ContentReader::ReadObject(const json::Value& json, Where where, Transform* parent,
                                           std::string name) {
  Ref<SceneObject> object;
  // Until the object exists, an error in "use" is told of the parent.
  if (parent) where.object = &parent->sceneObject();
  if (const json::Value* use = json.Find("use")) {
    where.member = "use";
    Read(where, [&] {
      const std::string& address = use->AsText();
      object = ReadTemplate(address, Open(address, Assets::FileOf(address, ".json")), parent);
    });
  }
  // Reached without "use", or when the template could not be read: a plain object then takes its
  // place, and the other members are still read into it.
  if (!object) {
    auto has = [&](const char* member) { return json.Find(member) != nullptr; };
    // A child of a rectangle becomes one too, unless it gives a position. A root has no parent to
    // go by and needs "rect" itself.
    bool isRect = has("rect") || (dynamic_cast<RectTransform*>(parent) && !has("position"));
    object =
        New<SceneObject>(std::move(name), isRect ? Ref<Transform>(New<RectTransform>()) : New<Transform>());
    if (parent) parent->Adopt(object);
    if (isRect && !has("rect")) ReadRectangle("stretch", static_cast<RectTransform&>(object->transform()));
  }
  where.object = &*object;
  const json::Member* set = nullptr;
  for (const json::Member& member : json.Members()) {
    where.member = member.name;
    if (member.name == "set") {
      set = &member;  // the last, because it may reach into all the others
    } else {
      Read(where, [&] { ReadMember(json, member, where, *object); });
    }
  }
  if (set) {
    where.member = "set";
    for (const json::Member& one : set->value.Members()) {
      where.set = one.name;
      Read(where, [&] { ReadSet(one.name, one.value, where, *object); });
    }
  }
  return object;
}

/// A template inside another one is read anew each time, so its references find their way in the whole tree.
Ref<SceneObject> ContentReader::ReadTemplate(const std::string& address, const Document& document,
                                             Transform* parent) {
  // If A uses B and B uses A, open_ holds A and B when A comes again. The error ends up in the
  // Read around that inner "use", so the rest of B is still read.
  if (std::ranges::count(open_, address)) throw ArgumentError("'" + address + "' uses itself");
  open_.push_back(address);
  std::string name = std::filesystem::path(address).filename();
  auto object = ReadObject(*document.json, {.document = &document}, parent, name);
  // The name given to ReadObject serves only an object made there. If this template itself begins
  // with "use", the object bears the inner template's name and needs its own.
  if (!document.json->Find("name")) object->SetName(name);
  open_.pop_back();
  return object;
}

static Vec3 ReadVector(const json::Value& json) {
  // One number stands for all three axes: 2 means (2, 2, 2).
  if (json.IsNumber()) return Vec3(float(json.AsReal()));
  return {float(json[0].AsReal()), float(json[1].AsReal()), float(json[2].AsReal())};
}

void ContentReader::ReadMember(const json::Value& owner, const json::Member& member, const Where& where,
                               SceneObject& object) {
  const auto& [name, json] = member;
  Transform& transform = object.transform();
  auto* rect = dynamic_cast<RectTransform*>(&transform);
  // ReadObject has already followed it, before any other member.
  if (name == "use") {
  } else if (name == "name") {
    object.SetName(json.AsText());
  } else if (name == "tag") {
    object.SetTag(json.AsText());
  } else if (name == "layer") {
    object.SetLayer(LayerByName(json.AsText()));
  } else if (name == "active") {
    object.SetActive(json.AsBool());
  } else if (name == "rect" && rect) {
    // On an object without a RectTransform "rect" falls through to the class lookup below, as
    // "position" does on one that has it.
    ReadRectangle(json, *rect);
  } else if (name == "position" && !rect) {
    transform.SetLocalPosition(ReadVector(json));
  } else if (name == "rotation") {
    transform.SetLocalEuler(ReadVector(json));
  } else if (name == "scale") {
    transform.SetLocalScale(ReadVector(json));
  } else if (name == "children") {
    ReadChildren(json, where, transform);
  } else {
    const TypeInfo* type = FindClass(name);
    if (!type || !type->Is<Component>()) throw ArgumentError("an object has no such member or component");
    // The second of a name is another component. One that came with the used template is changed, not added.
    auto same = std::ranges::count(owner.Members().data(), &member, name, &json::Member::name);
    // The count covers the members before this one, which must therefore be an element of owner
    // itself, not a copy. The first "BoxCollider" counts 0 and looks for "#1", the third counts 2
    // and looks for "#3".
    Ref<Component> component = FindComponent(object, name + "#" + std::to_string(same + 1));
    if (!component) component = object.Add(*type);
    ReadLater(&json, where, component);
  }
}

void ContentReader::ReadChildren(const json::Value& json, const Where& where, Transform& parent) {
  for (size_t i = 0; i < json.Elements().size(); ++i) {
    // For the second child of the first root this gives "objects[0].children[1]", the form in
    // which Report looks up the line.
    std::string path = Join(where.path, where.member) + "[" + std::to_string(i) + "]";
    ReadObject(json[i], {.document = where.document, .path = path}, &parent);
  }
}

/// "Top/Title.Text.text", "Title.text", "Title.active", or "text" for the object itself.
void ContentReader::ReadSet(std::string_view path, const json::Value& json, const Where& where,
                            SceneObject& object) {
  auto next = [&] {
    std::string_view step = path.substr(0, path.find('.'));
    // The limit matters at the last step, which has no dot after it. "Title.text" leaves "text",
    // and that leaves nothing.
    path.remove_prefix(std::min(step.size() + 1, path.size()));
    return step;
  };
  std::string_view name = next();
  SceneObject* target = &object;
  // A component of the object itself goes before a child of the same name.
  if (Transform* found = FindComponent(object, name) ? nullptr : object.transform().FindBelow(name)) {
    target = &found->sceneObject();
    name = next();
  }
  Ref<Component> component = FindComponent(*target, name);
  if (!component && !FindClass(name)) {
    if (IsObjectMember(name) && path.empty()) {
      // ReadMember wants a member inside its owner, so one is built around the value. A deque
      // keeps its elements in place as it grows, and fields queued from here may point into this
      // one.
      json::Value& owner = made_.emplace_back();
      owner.Set(name, json);
      return ReadMember(owner, owner.Members().front(), where, *target);
    }
    component = FindComponentWith(*target, name);
    // The name was already the first field, so the path is stretched back to begin with it: "text"
    // and the rest "size" become "text.size" again.
    path = std::string_view(name.data(), size_t(path.data() + path.size() - name.data()));
  }
  if (!component) throw ArgumentError("there is no " + std::string(name) + " to set");
  json::Value value = json;
  while (!path.empty()) {  // "a.b" into {"a": {"b": ...}}: the rest of the component stays as it is
    // The path is used up from its end. For "a.b" the first round makes {"b": ...}, and the second
    // finds no dot: npos + 1 is 0, so all of "a" becomes the outer name.
    size_t dot = path.rfind('.');
    json::Value outer;
    outer.Set(path.substr(dot + 1), std::move(value));
    value = std::move(outer);
    path = path.substr(0, dot == path.npos ? 0 : dot);
  }
  ReadLater(&made_.emplace_back(std::move(value)), where, component);
}

void ContentReader::ReadLater(const json::Value* json, Where where, Ref<Object> object) {
  // The place and the reference are copied, but the JSON is only pointed to, so it must lie in
  // documents_ or made_. The order of the queue decides who wins: a used template's fields come
  // first, then those of the object that uses it, then what "set" names.
  fields_.push_back(
      [=, this] { Read(where, [&] { json::ReadValueInto(PlaceOf(*object), *json, settings_); }); });
}

REFLECT(Asset) {}
REFLECT(Template) { BASE(Asset); }

}  // namespace engine
