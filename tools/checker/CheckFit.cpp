// Windows in all languages, on a phone, a tall phone and a tablet.
#include <regex>
#include <set>

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/Localizer.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/UI/Utils/SimpleTooltip.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextFit.h"
#include "tools/checker/Checks.h"

using namespace engine;
using namespace Ortavia::Localization;

namespace {

/// In units of the canvas: 9:16, 9:21, 3:4.
constexpr Vec2 shapes[] = {{1080, 1920}, {1080, 2520}, {1440, 1920}};
// Read with the same index as shapes, so both need the same order.
constexpr const char* shapeNames[] = {"9:16", "9:21", "3:4"};

using Texts = std::map<std::string, std::string>;

/// "CHEST 2" is "Chest {0}" with a 2.
struct Wording {
  std::string key;
  std::vector<std::string> values;
};

// Drops tags, places such as {0}, and whatever isn't a letter from a to z: "Chest {0}" and "CHEST
// 2" both become "chest". Tags and places stand first in the pattern, so that letters inside them
// go too.
std::string LettersOf(const std::string& text) {
  static const std::regex others(R"(<[^>]*>|\{[^}]*\}|[^a-z])");
  return std::regex_replace(Lower(text), others, "");
}

// Leads from the words on a label back to their key, then to the same words in another language.
// Besides the texts by language it keeps an index from the letters of the English texts to their
// keys.
class Languages {
 public:
  explicit Languages(const LocalizationDataConfig& config) {
    for (const LanguageLocalizationData& one : config.localizedStringsData) {
      Texts& texts = texts_[one.language];
      for (const auto& [key, text] : one.localizedStringsData) texts.emplace(key, text);
    }
    // If two English texts have the same letters, emplace() keeps the first, which is the key that
    // sorts first.
    for (const auto& [key, text] : texts_[ELocaleLanguage::English]) keys_.emplace(LettersOf(text), key);
  }
  // Tries the localizer's key, or one made from the words if it has none, and then the letters of
  // the words. Fewer than two letters are no evidence: "x3" leaves only "x" and finds nothing this
  // way.
  std::optional<Wording> Find(std::string key, const std::string& words) const {
    if (key.empty()) key = Localizer::TextToLocalizationKey(words);
    if (!texts_.at(ELocaleLanguage::English).contains(key)) {
      auto found = keys_.find(LettersOf(words));
      if (found == keys_.end() || found->first.size() < 2) return {};
      key = found->second;
    }
    Wording wording{key, {}};
    // Takes the numbers in the order they appear: "1,250 / 3,000" gives "1,250" and "3,000", which
    // later fill {0} and {1}.
    static const std::regex number(R"([0-9][0-9.,:]*)");
    for (std::sregex_iterator found(words.begin(), words.end(), number), end; found != end; ++found)
      wording.values.push_back(found->str());
    return wording;
  }
  // A text that the language lacks comes out empty, and Collect() passes over empty labels.
  std::string Say(ELocaleLanguage language, const Wording& wording, bool capitals) const {
    const auto& texts = texts_.at(language);
    auto found = texts.find(wording.key);
    std::string text = found == texts.end() ? "" : found->second;
    static const std::regex place(R"(\{([0-9])[^}]*\})");
    std::smatch match;
    // Replaces the first place and searches again until none is left. This ends because the values
    // consist of digits and ".,:" and can't bring in a new place. With the single value "2", {0}
    // becomes "2" and {1} becomes the filler "12".
    while (std::regex_search(text, match, place)) {
      const size_t index = size_t(std::stoi(match[1]));
      text = match.prefix().str() + (index < wording.values.size() ? wording.values[index] : "12") +
             match.suffix().str();
    }
    return capitals ? Upper(text) : text;
  }
  std::vector<ELocaleLanguage> All() const {
    std::vector<ELocaleLanguage> all;
    for (const auto& [language, texts] : texts_) all.push_back(language);
    return all;
  }

 private:
  std::map<ELocaleLanguage, Texts> texts_;
  std::map<std::string, std::string> keys_;
};

struct Box {
  // Starts inside out, so that the first point added sets both ends.
  Vec2 min{1e9f}, max{-1e9f};
  void Add(Vec2 point) { min = glm::min(min, point), max = glm::max(max, point); }
  // Neighbours meet once they reach more than 30 units into each other across and more than 10 in
  // height. Across, 0 to 100 meets 60 to 200, but not 80 to 200, as 80 + 30 is past 100.
  bool Meets(const Box& other) const {
    const Vec2 margin{30, 10};  // a sticker may lean over its neighbour's corner
    return glm::all(glm::lessThan(min + margin, other.max)) &&
           glm::all(glm::lessThan(other.min + margin, max));
  }
};

// Takes all four corners, because two opposite ones don't span a rectangle that is turned.
Box BoxOf(const RectTransform& place, Rect rect) {
  Box box;
  for (Vec2 corner : {rect.Min(), rect.Max(), Vec2(rect.x, rect.Max().y), Vec2(rect.Max().x, rect.y)})
    box.Add(Vec2(place.PointToWorld(Vec3(corner, 0))));
  return box;
}

// Puts a copy of a template on a canvas of its own, strips it to what matters for layout, and
// looks at it in every shape and language. Faults are gathered by their text with the places where
// they occur, so that each is logged once for the window.
class Window {
 public:
  Window(std::string address, SceneObject& source, const Languages& languages)
      : address_(std::move(address)), languages_(languages), canvas_(SceneObject::MakeRect("Canvas")) {
    // The canvas stays inactive until the other components are gone, so they don't come to life
    // with the copy.
    canvas_->SetActive(false);
    Ref<SceneObject> copy = Instantiate(Ref<SceneObject>(&source), &canvas_->transform());
    copy->SetActive(true);
    // Labels are gathered first: the pass after this one destroys the localizers they are read
    // from.
    ForEachObject(*copy, [&](SceneObject& object) {
      for (const auto& localizer : object.GetAll<TMProUITextLocalizer>()) AddLabel(*localizer);
    });
    ForEachObject(*copy, [&](SceneObject& object) { KeepOnlyTheLayout(object); });
    canvas_->SetActive(true);
    root_ = copy;
  }
  ~Window() { DestroyNow(canvas_); }

  void Check() {
    for (size_t shape = 0; shape < std::size(shapes); ++shape) {
      static_cast<RectTransform&>(canvas_->transform()).SetSize(shapes[shape]);
      for (ELocaleLanguage language : languages_.All()) {
        // Indexed by the value of ELocaleLanguage, so the order must follow that enum, and a new
        // language needs its code here.
        static const char* const codes[] = {"en", "ru", "de",    "fr", "es", "it",
                                            "pt", "ja", "zh-cn", "ko", "uk"};
        Text::SetLanguage(codes[int(language)]);
        for (const Label& label : labels_)
          label.text->SetValue(languages_.Say(language, label.wording, label.capitals));
        // The new words change sizes, so the layout is rebuilt before Look() measures it.
        Layout::RebuildNow(canvas_->transform());
        Look(Format("{0} at {1}", NameOf(language), shapeNames[shape]), shapes[shape]);
      }
    }
    for (const auto& [fault, where] : faults_) {
      std::string places;
      for (const std::string& place : where)
        if (places.size() < 100) places += (places.empty() ? "" : ", ") + place;
      LogError(Format("{0}: {1} ({2}{3})", address_, fault, places, where.size() > 5 ? ", ..." : ""));
    }
  }

 private:
  struct Label {
    Ref<Text> text;
    Wording wording;
    bool capitals;
  };
  struct Thing {
    SceneObject* object;
    Box box;
    std::string name;
    bool isText;
    const SceneObject* view;  // what scrolls or is cut with it
  };

  void AddLabel(const TMProUITextLocalizer& localizer) {
    // The field is read by its name; if it is empty, the Text on the localizer's own object is
    // taken.
    auto text = Get<Ref<Text>>(localizer, "textComponent");
    if (!text) text = localizer.Get<Text>();
    if (!text || !localizer.Enabled()) return;
    // Without a key, words that stand in capitals are taken to be meant so, and translations are
    // raised too. Labels whose words can't be traced keep their text in every language.
    if (auto wording = languages_.Find(localizer.LocalizationKey(), text->text))
      labels_.push_back(
          {text, *wording, text->text == Upper(text->text) && localizer.LocalizationKey().empty()});
  }
  void KeepOnlyTheLayout(SceneObject& object) {
    // Collect() skips inactive objects, so hints are switched on here to have their texts checked
    // as well.
    if (object.Get<Ortavia::UI::SimpleTooltip>()) {
      hints_.insert(&object);
      object.SetActive(true);
    }
    // Remembered now, as the components that tell a button or a mask may be destroyed below.
    if (object.Get<IPointerClick>()) buttons_.insert(&object);
    if (object.Get<ScrollView>() || object.Get<Mask>()) views_.insert(&object);
    const auto components = object.Components();
    // Runs from the last component down to index 1 and leaves the first alone: of three, it visits
    // 2 and 1.
    for (size_t i = components.size(); i-- > 1;) {
      const Ref<Component>& part = components[i];
      if (!As<Graphic>(part) && !As<LayoutController>(part) && !As<LayoutElement>(part) &&
          !As<CanvasGroup>(part))
        DestroyNow(part);
    }
  }

  // Compares each pair of things once. Pairs in different views are passed over, and so is what
  // lies inside a button, such as its label; Collect() adds parents first, so the button is the
  // earlier of the two.
  void Look(const std::string& where, Vec2 screen) {
    std::vector<Thing> things;
    Collect(*root_, things, where, screen);
    // Overlaps of the first look, at 9:16 in the first language, are taken as intended and not
    // reported later either. Other faults count from the first look on.
    const bool isFirst = !hasLooked_;
    for (size_t i = 0; i < things.size(); ++i) {
      for (size_t k = i + 1; k < things.size(); ++k) {
        const Thing &a = things[i], &b = things[k];
        if (a.view != b.view || !a.box.Meets(b.box) ||
            (!a.isText && b.object->transform().IsChildOf(a.object->transform())))
          continue;
        const std::string fault = Format("{0} and {1} overlap", a.name, b.name);
        if (isFirst) {
          known_.insert(fault);  // what takes turns in one place
        } else if (!known_.contains(fault)) {
          Tell(fault, where);
        }
      }
    }
    hasLooked_ = true;
  }
  void Tell(const std::string& fault, const std::string& where) { faults_[fault].push_back(where); }

  void Collect(SceneObject& object, std::vector<Thing>& things, const std::string& where, Vec2 screen,
               const SceneObject* view = nullptr) {
    if (!object.ActiveSelf()) return;
    auto group = object.Get<CanvasGroup>();
    if (group && group->alpha <= 0 && &object != &*root_) return;  // the window itself fades in
    auto& place = static_cast<RectTransform&>(object.transform());
    if (views_.contains(&object)) view = &object;
    auto add = [&](Box box, std::string name, bool isText) {
      // The canvas has its origin in the middle, so half the screen is the limit, with 12 units to
      // spare: 1080 by 1920 allows 552 across and 972 up. What lies in a view may reach further.
      const Vec2 edge = screen / 2.f + 12.f;
      if (!view && (box.min.x < -edge.x || box.max.x > edge.x || box.min.y < -edge.y || box.max.y > edge.y))
        Tell(name + " leaves the screen", where);
      things.push_back({&object, box, std::move(name), isText, view});
    };
    if (buttons_.contains(&object)) add(BoxOf(place, place.Rect()), NameOfPlace(object), false);
    if (auto text = object.Get<Text>(); text && !text->text.empty() && text->color.a > 0) {
      // Texts are measured by their ink, not by their rectangle, which may be much larger than the
      // words.
      const TextFit fit = TextFit::Of(*text);
      const std::string name = NameOfPlace(object), fault = fit.Fault(*text);
      if (!fault.empty()) Tell(name + " " + fault, where + " \"" + text->text + "\"");
      add(BoxOf(place, fit.ink), name, true);
    }
    for (const Ref<SceneObject>& child : object.transform().Children()) {
      // The list is dropped after the call, so a hint's things are not compared for overlaps. As
      // its own view it isn't held to the screen either, but faults of its texts are still told.
      std::vector<Thing> own;  // a hint opens anywhere, over all others
      const bool isHint = hints_.contains(&*child);
      Collect(*child, isHint ? own : things, where, screen, isHint ? &*child : view);
    }
  }
  // Cuts the first two parts off: "Canvas/Shop/Panel/Buy" becomes "Panel/Buy". A path with fewer
  // than two slashes stays whole.
  std::string NameOfPlace(const SceneObject& object) const {
    const std::string path = object.Path();
    const size_t top = path.find('/', path.find('/') + 1);
    return top == path.npos ? path : path.substr(top + 1);
  }

  const std::string address_;
  const Languages& languages_;
  Ref<SceneObject> canvas_, root_;
  std::vector<Label> labels_;
  // Pointers into the copy, compared by address; the canvas keeps their objects until the
  // destructor.
  std::set<const SceneObject*> buttons_, views_, hints_;
  std::set<std::string> known_;
  bool hasLooked_ = false;
  std::map<std::string, std::vector<std::string>> faults_;
};

}  // namespace

void CheckFit() {
  auto config = Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig");
  // Without English texts the words of a label couldn't be traced to a key.
  if (!config || !config->TryGetLocalizedString(ELocaleLanguage::English)) return;
  const Languages languages(*config);
  ForEachTemplate([&](const std::string& address, SceneObject& root) {
    if (address.starts_with("UI/Parts/") || address.starts_with("UI/Art/") ||
        address.starts_with("UI/Rewards/"))
      return;
    // Collect() casts transforms to RectTransform without asking, so a root with another kind is
    // passed over.
    if (!As<RectTransform>(Ref<Transform>(&root.transform()))) return;
    // The window lives for this statement only, so its canvas is gone before the next template is
    // looked at.
    Window(address, root, languages).Check();
  });
}
