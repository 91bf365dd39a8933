#include "Sources/Common/Network/OwnBackend.h"

#include <malloc.h>

#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/net/HttpRequest.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WhatIsLeft.h"

using namespace engine;

static void Ask(const std::string& path) {
  auto request = New<HttpRequest>("GET", Ortavia::OwnBackend::Address() + path);
  request->Start();
  while (!request->Done()) FrameLoop::RunFrame();
}

static Budget start("the game's own back end starts", 20, "ms of the start", [](benchmark::State& state) {
  for (auto _ : state) {
    TemporaryFolder folder;
    Application::Start({.window = false, .dataFolder = folder.path / "data"});
    const double before = Time::Real();
    Ortavia::OwnBackend::Start();
    const double after = Time::Real();
    Application::End();
    Budget::Measured(state, (after - before) * 1000);
  }
});

static Budget memory("the game's own back end has its data open", 10, "MB", [](benchmark::State& state) {
  for (auto _ : state) {
    TemporaryFolder folder;
    Application::Start({.window = false, .dataFolder = folder.path / "data"});
    Ask("/nowhere");  // the game's side of the network is there anyway
    malloc_trim(0);   // what is free would be used first
    const long before = ResidentMemory();
    Ortavia::OwnBackend::Start();
    Ask("/manifests/manifest_1.json");
    Budget::Measured(state, double(ResidentMemory() - before) / 1024);
    Application::End();
  }
});
