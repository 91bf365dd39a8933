/*
 * Walks a parsed document by means of reflection and collects the texts that may be addresses of
 * assets or templates. NeedsOf hands the document to a Finder, whose methods call one another down
 * the tree and append to one list, in the order of the document and with duplicates left in. Where
 * a field's type is known it travels along with the value and decides what counts; under "set"
 * there is none, so each text is taken.
 */
#include "engine/assets/Needs.h"

#include "engine/assets/Asset.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

class Finder {
 public:
  std::vector<Need> needs;

  // A lone member named after an asset class makes the document that asset. A lone component is no
  // asset and goes on to AddObject, as one object of a scene does.
  void AddDocument(const json::Value& json) {
    const TypeInfo* type = json.Size() == 1 ? FindClass(json.Members().front().name) : nullptr;
    if (type && type->Is<Asset>()) {
      AddMembers(json.Members().front().value, *type);
    } else if (const json::Value* objects = json.Find("objects")) {
      for (const json::Value& object : objects->Elements()) AddObject(object);
    } else {
      AddObject(json);
    }
  }

 private:
  void AddObject(const json::Value& json) {
    for (const auto& [name, value] : json.Members()) {
      if (name == "use") {
        needs.push_back({value.AsText(), &TypeOf<SceneObject>(), true});
      } else if (name == "children") {
        for (const json::Value& child : value.Elements()) AddObject(child);
      } else if (name == "set") {
        for (const json::Member& one : value.Members()) AddTexts(one.value);
      } else if (const TypeInfo* type = FindClass(name)) {
        AddMembers(value, *type);
      }
    }
  }

  void AddMembers(const json::Value& json, const TypeInfo& type) {
    if (!json.IsObject()) return;
    for (const auto& [name, value] : json.Members()) {
      const FieldInfo* field = type.JsonField(name);
      if (field && !field->converter) AddValue(value, field->type());
    }
  }

  void AddValue(const json::Value& json, const TypeInfo& type) {
    if (type.converter || type.standIn) return;
    if (type.kind == TypeKind::List && json.IsArray()) {
      for (const json::Value& element : json.Elements()) AddValue(element, type.list->element());
    } else if (type.kind == TypeKind::Map && json.IsObject()) {
      for (const json::Member& member : json.Members()) AddValue(member.value, type.map->value());
    } else if (type.kind == TypeKind::Optional) {
      AddValue(json, type.optional->value());
    } else if (type.kind == TypeKind::Record) {
      AddMembers(json, type);
    } else if (type.kind == TypeKind::Reference) {
      const TypeInfo* declared = type.reference->DeclaredType();
      // Texts with '@' name objects in the tree, not files.
      if (json.IsText() && !json.AsText().starts_with('@')) {
        needs.push_back({json.AsText(), declared ? declared : &TypeOf<Asset>()});
      } else if (const json::Value* name = json.Find("$type")) {
        // The members of the written type are looked up, since the declared one may lack them.
        if (const TypeInfo* own = FindType(name->AsText())) AddMembers(json, *own);
      } else if (declared) {
        AddMembers(json, *declared);
      }
    }
  }

  /// What is set in a used template has no type before that is made.
  void AddTexts(const json::Value& json) {
    // Texts that are no addresses get in too; ReadAhead::Add drops what the library doesn't know.
    if (json.IsText()) needs.push_back({json.AsText(), nullptr});
    if (json.IsArray())
      for (const json::Value& element : json.Elements()) AddTexts(element);
    if (json.IsObject())
      for (const json::Member& member : json.Members()) AddTexts(member.value);
  }
};

}  // namespace

std::vector<Need> NeedsOf(const json::Value& document) {
  Finder finder;
  finder.AddDocument(document);
  // A member isn't moved on return by itself: without std::move the list would be copied.
  return std::move(finder.needs);
}

const TypeInfo* FindClass(std::string_view name) {
  return !name.empty() && name[0] >= 'A' && name[0] <= 'Z' ? FindType(name) : nullptr;
}

}  // namespace engine
