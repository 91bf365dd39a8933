/*
 * Turns shader texts into Shader objects, whether they are built in, read from a file or loaded as
 * assets. All ways meet in FromText, which gives the lines before the first '---' to ReadHead and
 * collects the rest as vertex and pixel text. Nothing is compiled here. Built-in shaders are
 * parsed when first asked for and shared from then on.
 */
#include "engine/render/Shader.h"

#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/render/gl/Gpu.h"

namespace engine {

namespace {

// The included file holds a string literal. Four built-in shaders share this text and differ only
// in the head lines put before it.
const char* const unlit =
#include "engine/render/shaders/Unlit.glsl"
    ;

// Each text with the lines that go before it.
const std::map<std::string, std::pair<const char*, const char*>, std::less<>> builtIn = {
    {"World",
     {
         "",
#include "engine/render/shaders/World.glsl"
     }},
    {"Wall",
     {
         "",
#include "engine/render/shaders/Wall.glsl"
     }},
    {"Road",
     {
         "",
#include "engine/render/shaders/Road.glsl"
     }},
    {"Car",
     {
         "",
#include "engine/render/shaders/Car.glsl"
     }},
    {"Water",
     {
         "",
#include "engine/render/shaders/Water.glsl"
     }},
    {"Sky",
     {
         "",
#include "engine/render/shaders/Sky.glsl"
     }},
    {"Depth",
     {
         "",
#include "engine/render/shaders/Depth.glsl"
     }},
    {"Unlit", {"order 1600", unlit}},
    {"Transparent", {"order 3000\nblend alpha\ncull none", unlit}},
    {"Additive", {"order 3100\nblend add\ncull none", unlit}},
    {"Glowing", {"order 3050\nblend glow\ncull none", unlit}},
};

// The message has neither a line number nor a full stop, because FromText adds both.
template <class T>
T OneOf(const std::string& word, std::initializer_list<std::pair<const char*, T>> choices) {
  for (auto& [name, value] : choices)
    if (word == name) return value;
  throw Error("'" + word + "' is not one of its words");
}

}  // namespace

REFLECT(Shader) { BASE(Asset); }

// Both are defined here because the header only declares GpuShader, and the unique_ptr needs the
// whole type to destroy it.
Shader::Shader() = default;
Shader::~Shader() = default;

Ref<Shader> Shader::FromText(std::string name, const std::string& text) {
  auto shader = New<Shader>();
  shader->name_ = std::move(name);
  // Null while the head is being read; afterwards it points to the half that takes the lines.
  std::string* body = nullptr;
  std::istringstream lines(text);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    try {
      if (line.starts_with("--- ")) {
        // The rest of the line must be exactly the word, without a space after it. A half that is
        // opened twice goes on where it stopped.
        body =
            OneOf<std::string*>(line.substr(4), {{"vertex", &shader->vertex_}, {"pixel", &shader->pixel_}});
      } else if (body) {
        *body += line + "\n";
      } else {
        shader->ReadHead(line);
      }
    } catch (const Error& error) {
      throw Error("The shader " + shader->name_ + ", line " + std::to_string(number) + ": " +
                  error.Message() + ".");
    }
  }
  if (shader->vertex_.empty() || shader->pixel_.empty()) {
    throw Error("The shader " + shader->name_ + " needs a part '--- vertex' and a part '--- pixel'.");
  }
  return shader;
}

// Reads one line of the head. Empty lines and those whose first word begins with // are skipped.
void Shader::ReadHead(const std::string& line) {
  std::istringstream words(line);
  std::string key, word;
  if (!(words >> key) || key.starts_with("//")) return;
  // Comes before the check for a value, as a keyword line may hold any number of words, even none.
  if (key == "keyword") {
    while (words >> word) keywords_.push_back(word);
    return;
  }
  if (!(words >> word)) throw Error("'" + key + "' needs a value");
  if (key == "property") {
    Property property;
    property.kind = OneOf<Kind>(word, {{"float", Kind::Float},
                                       {"vector", Kind::Vector},
                                       {"color", Kind::Color},
                                       {"light", Kind::Light},
                                       {"texture", Kind::Texture},
                                       {"matrix", Kind::Matrix}});
    if (!(words >> word)) throw Error("the property has no name");
    property.id = PropertyId(word);
    // Stops at the first thing that isn't a number, and the rest stays 0: "property float _Wet 2"
    // starts as 2, 0, 0, 0.
    for (int i = 0; i < 4 && words >> property.initial[i]; ++i) {
    }
    // Compares the raw line, so 'repeat' must be its very end; a space after it would undo it.
    if (property.kind == Kind::Texture) property.repeats = line.ends_with(" repeat");
    properties_.push_back(property);
  } else if (key == "order") {
    order_ = std::stoi(word);
  } else if (key == "detail") {
    detail_ = std::stoi(word);
  } else if (key == "blend") {
    blend_ = OneOf<Blend>(
        word, {{"none", Blend::None}, {"alpha", Blend::Alpha}, {"add", Blend::Add}, {"glow", Blend::Glow}});
  } else if (key == "cull") {
    cullsBack_ = OneOf<bool>(word, {{"back", true}, {"none", false}});
  } else if (key == "shadow") {
    castsShadow_ = OneOf<bool>(word, {{"yes", true}, {"no", false}});
  } else {
    throw Error("'" + key + "' is unknown");
  }
}

Ref<Shader> Shader::FromFile(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw Error("The shader " + path + " can't be read.");
  std::stringstream text;
  text << file.rdbuf();
  // The name is the file's without folder and ending: Shaders/Rain.glsl becomes Rain.
  return FromText(std::filesystem::path(path).stem(), text.str());
}

// Callers share one object for each name, so a change to it would reach all of them.
Ref<Shader> Shader::BuiltIn(std::string_view name) {
  static Static<std::map<std::string, Ref<Shader>, std::less<>>> made;
  auto known = made->find(name);
  if (known != made->end()) return known->second;
  auto text = builtIn.find(name);
  if (text == builtIn.end()) throw KeyError("There is no built-in shader '" + std::string(name) + "'.");
  auto& [head, body] = text->second;
  // Head and text are joined with no line break between them, so whatever opens the text lands on
  // the head's last line. When parsing throws, nothing is stored and the next call tries again.
  return made->emplace(name, FromText(std::string(name), std::string(head) + body)).first->second;
}

std::vector<std::string> Shader::BuiltInNames() {
  std::vector<std::string> names;
  for (const auto& [name, text] : builtIn) names.push_back(name);
  return names;
}

Ref<Shader> Shader::BuiltInOrContent(const std::string& name) {
  // The engine's own come first: content of the same name is never reached through here.
  if (builtIn.contains(name)) return BuiltIn(name);
  if (auto shader = Assets::Get<Shader>("Shaders/" + name)) return shader;
  throw KeyError("There is no shader '" + name + "'.");
}

// Setting this constant is what registers the loader, before any code asks for it by name.
static const bool loads = Assets::AddLoader<Shader>(
    {".glsl"},
    [](const std::filesystem::path& file) -> Ref<Asset> { return Shader::FromFile(file.string()); });

// The pointer leads into the shader's own list and lives no longer than the shader.
const Shader::Property* Shader::Find(PropertyId id) const {
  for (const Property& property : properties_)
    if (property.id == id) return &property;
  return nullptr;
}

}  // namespace engine
