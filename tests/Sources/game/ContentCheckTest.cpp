/*
 * Builds a temporary game content folder with mistakes planted in it, runs the check-content
 * program on that folder and looks for a message about each planted mistake in what it prints. The
 * mistakes go in two ways: some files are replaced or left out when the folder is made, and the
 * two text files are edited afterwards. One run of the checker covers them all, so everything has
 * to be in place before Check() is called.
 */
#include <gtest/gtest.h>

#include "tests/Sources/game/GameContent.h"
#include "tests/support/RunProgram.h"

using namespace engine;

/// What the checker says about a folder.
static std::string Check(const std::string& folder) {
  const ProgramResult result = RunProgram("check-content '" + folder + "'");
  // EXPECT rather than ASSERT: a fatal assertion can't stand in a function that returns a value,
  // and the output is still wanted when the status is wrong.
  EXPECT_NE(result.status, 0) << "it fails";
  return result.output;
}

TEST(ContentCheckTest, NamesWhatWouldOnlyBeNoticedInTheGame) {
  TemporaryFolder folder;
  // The entries with {} are the ones expected below as missing, and Layers.json leaves out
  // CarWeapon. Some plants work together: the Mute screen uses the controller Half, whose single
  // state Showing plays a clip with a length and no callback, which gives both the missing Hiding
  // and the missing ShowedCallback. In Tight, High hangs 1500 below the top and Low stands 900
  // above the bottom, so how near they come depends on the height of the screen: the offsets meet
  // at 2400. That is why their overlap is expected at 9:21.
  GameContentWith(folder.path,
                  {{"PlayerCar.json", {}},
                   {"Labels.json", {}},
                   {"Layers.json", R"(["Default", "Road", "Vehicle", "ObstacleTrigger", "TriggerCollector",
                       "PitstopRender", "GarageRender", "OfferRender", "CarTrigger", "Bumper", "Collectable",
                       "Zombie", "ZombieBumper", "Weapon"])"},
                   {"Analytics/Device.json", R"({"ParametersCategory": {"parameters": ["device_gpz"]}})"},
                   {"UI/Screen/CountdownScreenUI.json", {}},
                   {"UI/Motions/Mute.json", R"({"Clip": {"length": 0.2}})"},
                   {"UI/Motions/Half.json",
                    R"({"AnimatorController": {"states": {"Showing": {"clip": "UI/Motions/Mute"}}}})"},
                   {"UI/Screen/Mute.json", R"({"use": "UI/Parts/Screen", "UIPopupWindowBase": {},
                                   "Animator": {"controller": "UI/Motions/Half"}, "children": [
           {"name": "Say", "rect": "stretch", "Text": {"text": "Untold things"}, "TMProUITextLocalizer": {}},
           {"name": "Rows", "rect": "stretch", "ListLayout": {}, "children": [
             {"name": "Flat", "rect": "stretch", "Image": {}}]}]})"},
                   {"UI/Screen/RateAppPopup.json", R"({"use": "UI/Parts/Popup", "RateAppPopup": {}})"},
                   {"UI/Screen/Tight.json", R"({"rect": "stretch", "children": [
           {"name": "Narrow", "rect": {"size": [200, 60]}, "Text": {"text": "Settings", "fontSize": 68},
            "TMProUITextLocalizer": {}},
           {"name": "Lost", "rect": {"anchor": "top", "position": [0, -2000]}, "Image": {}, "Button": {}},
           {"name": "High", "rect": {"anchor": "top", "position": [0, -1500]}, "Image": {}, "Button": {}},
           {"name": "Low", "rect": {"anchor": "bottom", "position": [0, 900]}, "Image": {}, "Button": {}}]})"},
                   {"UI/Parts/Forgotten.json", R"({"rect": "stretch"})"},
                   {"UI/Parts/QuestRow.json", R"({"rect": "stretch"})"},  // the only one that plays its sound
                   {"DataBanks/CarTiresBank.json",
                    R"({"CarTiresBank": {"carTires": [{"tirePrefab": "Models/Tires/Grip",
                                           "data": {"tireName": {"defaultText": "Hexagon"}}},
                                          {"data": {"tireName": {"localizationKey": "untold"}}}]}})"}});
  // Each text file is read before it is removed, and then written anew. If the entry is a link,
  // remove() takes away the link and not its target, so the edit stays in this folder.
  const std::string texts = folder.path / "Texts/German.json";
  std::string german = Files::Read(texts);
  std::filesystem::remove(texts);
  const std::string english = folder.path / "Texts/English.json";
  std::string words = Files::Read(english);
  std::filesystem::remove(english);
  // The new entry goes in front of "shield" and brings its own comma, so the JSON stays valid.
  // Were the key not found, insert() would throw.
  Files::Write(english, words.insert(words.find("\"shield\""), "\"unsaid_words\": \"Nobody says this\", "));
  // The 8 is the length of "shield" with its two quotes. Renaming this one key makes two faults:
  // German has a text that English lacks, and the English "shield" is left without a German one.
  Files::Write(texts, german.replace(german.find("\"shield\""), 8, "\"schild\""));

  const std::string faults = Check(folder.path);
  // These are pieces of messages, searched for in any order. Some stop after the screen's shape,
  // so the rest of the message may change freely, and further faults in the output don't fail the
  // test.
  for (const char* fault : {
           "there is no 'PlayerCar'",
           "there is no 'Labels'",
           "Layers.json: there is no layer CarWeapon",
           "nothing gives 'device_gpz'",
           "there is no 'UI/Screen/CountdownScreenUI'",
           "UI/Screen/Mute: UI/Motions/Half has no state Hiding",
           "UI/Screen/Mute: Showing: UI/Motions/Mute doesn't call ShowedCallback",
           "UI/Screen/RateAppPopup comes by itself, and without a sound",
           "Mute/Say: \"Untold things\" has no translation",
           "Mute/Rows/Flat has no height in its list",
           "UI/Screen/Tight: Narrow is too small (Russian at 9:16",
           "UI/Screen/Tight: Lost leaves the screen (English at 9:16",
           "UI/Screen/Tight: High and Low overlap (English at 9:21",
           "DataBanks/CarTiresBank.json: \"Hexagon\" has no translation",
           "DataBanks/CarTiresBank.json: there is no text 'untold'",
           "UI/Parts/Forgotten.json: nothing shows it",
           "DataBanks/SoundsBank: Quest: nothing plays it",
           "Texts: unsaid_words: nothing says it",
           "Texts/German: schild: there is no such text in English",
           "Texts/German: shield: \"Shield\" has no translation",
       }) {
    EXPECT_NE(faults.find(fault), std::string::npos) << fault << "\nis not in:\n" << faults;
  }
}
