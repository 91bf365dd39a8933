// show-config NAME > NAME.json: a config of the game as the file that a designer changes for the server.
// Without a name it lists them.
#include <cstdio>
#include <filesystem>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RemoteConfigs/ConfigFilesCrc32Parameters.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/storage/Folders.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using namespace engine;
using namespace Ortavia::Velodash;

// Prints one config, or the list of names, and returns the exit code. The holders are set before
// anything asks for them.
static int Show(const std::string& name) {
  const auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Configs]", "");
  The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger));
  The::SetDataBanksHolder(New<DataBanksHolder>(logger));
  // Both tasks start before the wait, so they load side by side. Nothing else runs frames here, so
  // the loop has to do it until both are done.
  const Task<> parameters = The::ParametersConfigsHolder()->PreloadAsync();
  const Task<> banks = The::DataBanksHolder()->PreloadAsync();
  while (!parameters.Done() || !banks.Done()) FrameLoop::RunFrame();

  const auto configs = New<ProjectConfigsService>(true, logger, Device::Profile().version);
  if (configs->TryGetConfigInfo(name)) {
    std::fputs(ConfigFilesCrc32Parameters::BuiltinText(name, *configs).c_str(), stdout);
    return 0;
  }
  if (!name.empty()) std::fprintf(stderr, "There is no config %s. There are:\n", name.c_str());
  // A list that was asked for goes to stdout. After a wrong name it goes to stderr, so that it
  // doesn't land in the file that stdout is redirected to.
  for (const FileKey& key : configs->ConfigKeys())
    std::fprintf(name.empty() ? stdout : stderr, "%s\n", key.c_str());
  return name.empty() ? 0 : 1;
}

int main(int count, char** arguments) {
  PrintLogFrom(LogLevel::Assertion);
  const std::filesystem::path folder = Folders::Cache() / "show-config";  // the player's data stay his own
  Application::Start({.window = false, .picture = false, .dataFolder = folder});
  // Show has returned by the time the application ends, so its logger and configs are released
  // first.
  const int exitCode = Show(count > 1 ? arguments[1] : "");
  Application::End();
  return exitCode;
}
