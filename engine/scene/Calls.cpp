/*
 * Runs the method calls that content has set on a component, and turns them to and from their text
 * form. Reading splits each text into a path, a method and an argument, finds the target through
 * the content settings, and checks the argument against the method's parameters. So a call that is
 * stored already has its target and a fitting argument, and raising it needs no search by path. An
 * argument that refers to an object is kept apart from plain values, because it is written as a
 * name.
 */
#include "engine/scene/Calls.h"

#include "engine/core/Log.h"
#include "engine/json/General.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Calls::operator()() const {
  for (const Call& call : std::vector(calls_)) {  // one of them may change the component
    if (!call.target) continue;
    try {
      if (call.object.object()) {
        const MethodInfo& method = *TypeOf(*call.target).Method(call.method);
        // The object is stored as a plain Ref<Object>, but the method may want a reference to a
        // narrower type. The box is made from the method's own parameter type, so the argument has
        // the form that the method reads.
        Box reference(method.parameters.front()());
        SetReference(reference.place(), &*call.object);
        void* argument = reference.place().address;
        engine::Call(*call.target, call.method, {&argument, 1});
      } else if (call.value) {
        void* argument = call.value->place().address;
        engine::Call(*call.target, call.method, {&argument, 1});
      } else {
        engine::Call(*call.target, call.method);
      }
    } catch (...) {
      LogException(std::current_exception());
    }
  }
}

/// "@Path.Method" or "@Path.Method(argument)". Words need no quotes; "@" alone is the component's own object.
class CallsConverter : public json::Converter {
 public:
  json::Value Write(Place value, json::General& general) const override {
    json::Value texts = json::Value::Array();
    for (const Calls::Call& call : static_cast<Calls*>(value.address)->calls_) {
      std::string text = NameOf(*call.target, general) + "." + call.method;
      if (call.object.object()) text += "(" + NameOf(*call.object, general) + ")";
      if (call.value) {
        json::Value argument = general.Write(call.value->place());
        // A text that would read back as something else keeps its quotes: Hello is written as
        // (Hello), but the text true as ("true"), since a bare true is read as a boolean.
        bool isWord = argument.IsText() && IsWord(argument.AsText());
        text += "(" + (isWord ? argument.AsText() : argument.ToText()) + ")";
      }
      texts.Add(text);
    }
    return texts;
  }
  void Read(const json::Value& json, Place value, json::General& general) const override {
    auto& calls = static_cast<Calls*>(value.address)->calls_;
    calls.clear();
    for (const json::Value& element : json.Elements()) calls.push_back(ReadCall(element.AsText(), general));
  }

 private:
  static std::string NameOf(const Object& object, json::General& general) {
    std::optional<std::string> name;
    if (general.settings.content) name = general.settings.content->NameOf(object);
    if (!name) general.Fail("a call goes to an object without a name");
    return *name;
  }
  // Tells a bare word or an "@" path from JSON. Numbers, quoted texts, lists and the two booleans
  // are left to the parser.
  static bool IsWord(std::string_view text) {
    return !text.empty() && (std::isalpha(text[0]) || text[0] == '@') && text != "true" && text != "false";
  }

  static Calls::Call ReadCall(std::string_view text, json::General& general) {
    // The head ends before the bracket, so a dot in an argument such as 0.5 is not taken for the
    // one before the method. In "@Title.SetActive(true)" the head is "@Title.SetActive" and its
    // last dot is at 6: the path is "@Title", the method "SetActive". Without a bracket the head
    // is the whole text.
    std::string_view head = text.substr(0, text.find('('));
    size_t dot = head.rfind('.');
    if (!general.settings.content || !text.starts_with('@') || dot == head.npos) {
      general.Fail("'" + std::string(text) + "' is no call, as \"@Title.SetActive(true)\" is one");
    }
    Calls::Call call{.method = std::string(head.substr(dot + 1))};
    Ref<Object> found = general.settings.content->Find(head.substr(0, dot), TypeOf<Ref<SceneObject>>());
    auto object = As<SceneObject>(found);
    if (!object) general.Fail("there is no '" + std::string(head.substr(0, dot)) + "'");
    // The scene object's own methods come first, then those of its components in their order. The
    // first match wins, so a later component with a method of the same name is not reached.
    const MethodInfo* method = TypeOf<SceneObject>().Method(call.method);
    if (method) call.target = object;
    for (const Ref<Component>& component : object->Components()) {
      if (method) break;
      method = TypeOf(*component).Method(call.method);
      if (method) call.target = component;
    }
    if (!method) general.Fail("'" + object->Name() + "' has no method " + call.method);
    ReadArgument(text.substr(head.size()), *method, call, general);
    return call;
  }

  static void ReadArgument(std::string_view text, const MethodInfo& method, Calls::Call& call,
                           json::General& general) {
    if (text == "()") text = {};
    // The right side is 0 or 1, so a method with two parameters is refused whatever the text
    // holds.
    if (method.parameters.size() != size_t(!text.empty())) {
      general.Fail(call.method + " takes " + std::to_string(method.parameters.size()) +
                   " arguments, and a call one at most");
    }
    if (text.empty()) return;
    if (!text.ends_with(')')) general.Fail("a bracket is missing in the call of " + call.method);
    Box value(method.parameters.front()());
    // Cuts off both brackets: "(true)" has 6 characters, and the 4 from index 1 are "true". IsWord
    // turns that down, so it is parsed as a boolean.
    text = text.substr(1, text.size() - 2);
    general.Read(IsWord(text) ? json::Value(text) : json::Parse(text), value.place());
    if (value.place().type->kind == TypeKind::Reference) {
      call.object = value.place().type->reference->get(value.place().address);
    } else {
      call.value = value;
    }
  }
};

// Registers the two members that refer to objects, so that code which walks over references can
// find them. The text form doesn't depend on these fields: it goes through the converter below.
REFLECT(Calls::Call) { FIELD(target), FIELD(object); }
REFLECT(Calls) {
  static const CallsConverter converter;
  FIELD(calls_);
  type.With(converter);
}

}  // namespace engine
