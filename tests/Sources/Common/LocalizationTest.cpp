#include "Sources/Common/Localization/Localizer.h"

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/assets/Content.h"

using namespace engine;
using namespace Ortavia::Localization;

class LocalizationTest : public Running {
 protected:
  LocalizationTest() {
    data->localizedStringsData = {
        {ELocaleLanguage::English, {{"garage", "Garage"}, {"laps", "{0} of {1} laps"}}},
        {ELocaleLanguage::German, {{"garage", "Werkstatt"}, {"laps", "Runde {0} von {7}"}}}};
  }
  void Speak(ELocaleLanguage language) {
    provider = New<DefaultLocalizationProvider>(data, RiruzuraVozav::Base::MakeAreaLogger("[Texts]", "", ""),
                                                language);
    Localizer::SetProvider(provider);
    TextComponentLocalizerBase::ForceUpdateAll();
  }
  Ref<TMProUITextLocalizer> Label(std::string key, std::string text) {
    Ref<SceneObject> object = SceneObject::MakeRect("Label");
    object->SetActive(false);
    object->Add<Text>();
    Ref<TMProUITextLocalizer> label = object->Add<TMProUITextLocalizer>();
    label->SetLocalizedText({std::move(key), std::move(text)});
    object->SetActive(true);
    return label;
  }
  Ref<LocalizationDataConfig> data = New<LocalizationDataConfig>();
  Ref<DefaultLocalizationProvider> provider;
};

TEST_F(LocalizationTest, LabelsFollowTheLanguageAndMissingOnesEndInEnglish) {
  Ref<TMProUITextLocalizer> label = Label("garage", "The garage");
  EXPECT_EQ(label->TextComponent()->text, "The garage");
  Speak(ELocaleLanguage::German);
  EXPECT_EQ(label->TextComponent()->text, "Werkstatt");
  TakeLog();
  provider->ChangeLanguage(ELocaleLanguage::Korean);
  EXPECT_EQ(provider->CurrentLanguage(), ELocaleLanguage::English);
  EXPECT_EQ(label->TextComponent()->text, "Garage");
  EXPECT_NE(TakeLog().find("Can't find localization for Korean fallback to default English"),
            std::string::npos);
  provider->ChangeLanguage(ELocaleLanguage::English);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(LocalizationTest, ATranslationWithAWrongPlaceIsShownAsItIs) {
  Speak(ELocaleLanguage::English);
  Ref<TMProUITextLocalizer> label = Label("laps", "");
  label->SetTextFormatArguments({1, 3});
  EXPECT_EQ(label->TextComponent()->text, "1 of 3 laps");
  TakeLog();
  provider->ChangeLanguage(ELocaleLanguage::German);
  EXPECT_EQ(label->TextComponent()->text, "Runde {0} von {7}");
  EXPECT_NE(TakeLog().find("can't be filled"), std::string::npos);
}

TEST_F(LocalizationTest, ALabelWithoutAKeyTranslatesItsOwnWords) {
  auto make = [](const char* words) {
    Ref<SceneObject> object = SceneObject::MakeRect("Label");
    Ref<Text> label = object->Add<Text>();
    label->text = words;
    object->Add<TMProUITextLocalizer>();
    return label;
  };
  Speak(ELocaleLanguage::German);
  Ref<Text> loud = make("GARAGE"), unknown = make("Vireo GT"), written = make("Garage");
  EXPECT_EQ(loud->text, "WERKSTATT");
  EXPECT_EQ(unknown->text, "Vireo GT");
  written->text = "Otis";
  provider->ChangeLanguage(ELocaleLanguage::English);
  EXPECT_EQ(loud->text, "GARAGE");
  EXPECT_EQ(written->text, "Otis");
  TakeLog();
}

TEST_F(LocalizationTest, ABrokenLabelLeavesTheOthersTheirLanguage) {
  Ref<TMProUITextLocalizer> broken = Label("garage", ""), label = Label("garage", "");
  Destroy(broken->TextComponent());
  Frames(1);
  Speak(ELocaleLanguage::German);
  EXPECT_EQ(label->TextComponent()->text, "Werkstatt");
  EXPECT_NE(TakeLog().find("NullReferenceError"), std::string::npos);
}

TEST_F(LocalizationTest, ParametersAndColours) {
  EXPECT_EQ(Localizer::Localize("none", "{0} and {1}", "a"), "a and {1}");
  EXPECT_EQ(Localizer::TextToLocalizationKey("  Play Now! "), "play_now");
  EXPECT_EQ(Localizer::TextToLocalizationKey("You_2 @ 100%"), "you2_@_100");
  LocalizedText text("{0} {1}");
  text.colorTags = {"", "red"};
  EXPECT_EQ(text.GetLocalizedText(), "{0} <color=red>{1}</color>");
  text.defaultText = "{1}";
  text.colorTags = {"red", "red"};
  EXPECT_EQ(text.GetLocalizedText(), "{1}");
  EXPECT_NE(TakeLog().find("Can't find format key by index 0 to use color tag"), std::string::npos);
  EXPECT_EQ(LocaleLanguageExtensions::ToLocaleLanguage("ChineseTraditional"), ELocaleLanguage::Chinese);
  EXPECT_EQ(LocaleLanguageExtensions::ToLocaleLanguage("Polish"), ELocaleLanguage::English);
}

struct MissingLanguageTest : Content {
  MissingLanguageTest()
      : Content(
            {{"English.json", R"({"LanguageTexts": {"texts": {"garage": "Garage"}}})"},
             {"German.json", R"({"LanguageTexts": )"},
             {"Texts.json", R"({"LocalizationDataConfig": {"files": ["French", "German", "English"]}})"}}) {}
};

TEST_F(MissingLanguageTest, LeavesTheOthersTheirTexts) {
  Ref<LocalizationDataConfig> config = Assets::Get<LocalizationDataConfig>("Texts");
  ASSERT_TRUE(config);
  EXPECT_TRUE(config->TryGetLocalizedString(ELocaleLanguage::English));
  EXPECT_FALSE(config->TryGetLocalizedString(ELocaleLanguage::German));
  const std::string log = TakeLog();
  EXPECT_NE(log.find("French"), log.npos) << log;
  EXPECT_NE(log.find("files[1]: German.json: line 1"), log.npos) << log;
}
