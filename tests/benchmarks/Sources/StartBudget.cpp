#include "Sources/FirstScene/FirstScene.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

static Budget start("from the start to the first picture of a car that drives", 0.6, "s",
                    [](benchmark::State& state) {
                      for (auto _ : state) {
                        Application::Start({.window = false});
                        FirstScene::Show();
                        FrameLoop::RunFrame();
                        DrawPicture();
                        state.PauseTiming();
                        Application::End();
                        state.ResumeTiming();
                      }
                    });
