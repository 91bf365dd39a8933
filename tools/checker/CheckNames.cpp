/*
 * Checks that what code names is there: files for the types of configs and banks, assets, layers,
 * windows, and the parameters of analytics reports. The types come from lists in the program, the
 * other names from regex searches through the sources. A search sees names written out as
 * literals, not those put together while the game runs. Problems are logged and the checks go on,
 * so one run shows them together.
 */
#include <set>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Track/RaceLayers.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"
#include "packages/analytics/Runtime/EventsContainer.h"
#include "tools/checker/Checks.h"

using engine::Assets;

// Expects a file for each type, under the type's own name. A file that loads as a Template holds
// something else than the wanted config, so it is reported as well.
static void CheckTypes(const std::string& folder, const std::vector<std::string_view>& types) {
  for (std::string_view type : types) {
    std::string address = folder + std::string(type);
    if (!Assets::Exists(address)) {
      engine::LogError(address + ".json: there is no such file");
    } else if (engine::As<engine::Template>(Assets::Get<engine::Asset>(address))) {
      engine::LogError(address + ".json: there is no " + std::string(type) + " in it");
    }
  }
}

void CheckNames() {
  using namespace Ortavia::Velodash;
  CheckTypes("Parameters/", ParametersConfigsHolder::ParametersConfigTypes());
  CheckTypes("DataBanks/", DataBanksHolder::DataBankTypes());

  auto check = [](const std::string& folder) {
    // The folder is captured by value: this lambda is used after the call that made it has
    // returned, when a reference to the parameter would dangle.
    return [folder](const std::string& where, const std::string& name) {
      if (!Assets::Exists(folder + name)) engine::LogError(where + ": there is no '" + folder + name + "'");
    };
  };
  // Assets::Get<Mesh>("Cars/Body"), and constants.
  FindInSources(R"re((?:Assets::\w+(?:<[\w:]+>)?|FileOf)\(\s*"([^"]+)"\s*[,)])re", check(""));
  FindInSources(R"re(Address = "([^"]+)")re", check(""));

  // A KeyError ends just the one search that threw it. Without the catch the first unknown layer
  // would stop all checks that follow.
  auto checkLayers = [](const std::function<void()>& find) {
    try {
      find();
    } catch (const engine::KeyError& error) {
      engine::LogError("Layers.json: " + error.Message());
    }
  };
  checkLayers(&SeparateRaceLayers);
  FindInSources(R"re(LayerByName\("(\w+)"\))re", [&](const std::string&, const std::string& name) {
    checkLayers([&] { engine::LayerByName(name); });
  });

  // A report isn't sent if it shall tell what code doesn't know.
  std::set<std::string> words;
  // Takes strings that are one whole word, so a parameter inside a longer string doesn't count as
  // given.
  FindInSources(R"re("(\w+)")re", [&](const std::string&, const std::string& word) { words.insert(word); });
  if (auto reports =
          Assets::Get<RiruzuraVozav::AnalyticService::EventsContainer>("Analytics/EventsContainer")) {
    for (const auto& report : reports->eventProfiles) {
      for (const std::string& parameter : report->Parameters()) {
        if (!words.contains(parameter))
          engine::LogError("Analytics: " + report->eventId + ": nothing gives '" + parameter + "'");
      }
    }
  }

  // Windows go by the names of their classes.
  std::set<std::string_view> windows;
  for (const engine::TypeInfo* type : engine::AllTypes()) {
    if (type->Is<UIWindowBase>()) windows.insert(type->name);
  }
  FindInSources(R"re((?:PreloadScreen|ChangeScreenUITo|ShowPopup\w*)<(\w+)>\()re",
                [&](const std::string& where, const std::string& name) {
                  // What stands between the brackets may also be a template's own parameter. Names
                  // that aren't registered windows are passed over.
                  if (windows.contains(name)) check("UI/Screen/")(where, name);
                });
}
