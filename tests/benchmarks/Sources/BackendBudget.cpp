/*
 * Measures what the game's own back end costs: the time its start takes, and the resident memory
 * it adds once it has answered a request. Both run in an application without a window, on a fresh
 * temporary folder each turn, and keep the least of five turns.
 */
#include "Sources/Common/Network/OwnBackend.h"

#include <malloc.h>

#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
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

static const Benchmark start([] {
  CheckBudget("the game's own back end starts", 0.4, "ms", BestOf(5, [] {
                TemporaryFolder folder;
                Application::Start({.window = false, .dataFolder = folder.path / "data"});
                // Only this call is timed; starting and ending the application stay outside.
                const double seconds = SecondsOf(&Ortavia::OwnBackend::Start);
                Application::End();
                return seconds;
              }));
});

static const Benchmark memory([] {
  CheckBudget("the game's own back end has its data open", 0.4, "MB", BestOf(5, [] {
                TemporaryFolder folder;
                Application::Start({.window = false, .dataFolder = folder.path / "data"});
                // Asked before the first reading, so that what the first request itself brings in
                // isn't counted as the back end's.
                Ask("/nowhere");  // the game's side of the network is there anyway
                malloc_trim(0);   // what is free would be used first
                const long before = ResidentMemory();
                Ortavia::OwnBackend::Start();
                Ask("/manifests/manifest_1.json");
                const long after = ResidentMemory();
                Application::End();
                // A difference of 512 gives 0.5, which is over the bound of 0.4.
                return double(after - before) / 1024;
              }));
});
