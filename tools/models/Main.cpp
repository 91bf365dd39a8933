// Makes the game's models: make-models content/Models
#include <cstdio>
#include <functional>
#include <thread>

#include "tools/models/CarContent.h"
#include "tools/models/Content.h"
#include "tools/models/Effects.h"
#include "tools/models/EventPickUps.h"
#include "tools/models/MissionContent.h"
#include "tools/models/Portal.h"
#include "tools/models/Stages.h"
#include "tools/models/Tokens.h"
#include "tools/models/TrackContent.h"
#include "tools/models/Traffic.h"

// Starts one thread for each job and waits for all of them. The exit code is 0 when every job
// succeeds, 1 when at least one throws, and 2 when the call does not have exactly one argument.
int main(int count, char** arguments) {
  using namespace models;
  if (count != 2) {
    std::fprintf(stderr, "make-models FOLDER\n");
    return 2;
  }
  Content content(arguments[1]);
  // Runs alone, before there is a thread that could be saving through the same content.
  content.RemoveRemains();
  // The jobs share one content by reference and run in no fixed order, so none may count on what
  // another has saved.
  const std::function<void()> works[] = {
      [&] { SaveTrack(content, Coast()); },
      [&] { SaveTrack(content, CoastNight()); },
      [&] { SaveTrack(content, City()); },
      [&] { SaveTrack(content, CityRain()); },
      [&] { SaveTrack(content, Snow()); },
      [&] { SaveTrack(content, SnowSun()); },
      [&] { SaveTrack(content, Canyon()); },
      [&] { SaveTrack(content, CanyonStorm()); },
      [&] { SaveTrack(content, Forest()); },
      [&] { SaveTrack(content, ForestMist()); },
      [&] { SaveTrack(content, Harbour()); },
      [&] { SaveTrack(content, DeadTown()); },
      [&] { SaveTrack(content, DustBase()); },
      [&] { SaveMissions(content); },
      [&] { SaveEventPickUps(content); },
      [&] { SaveTraffic(content); },
      [&] { SaveTrack(content, HarbourDusk()); },
      [&] { SaveCars(content); },
      [&] { SaveStages(content); },
      [&] { SaveTokens(content); },
      [&] {
        SaveTires(content);
        content.Save("Effects/NeonGlow", *NeonGlow());
        content.Save("Effects/AirStreaks", *AirStreaks());
        content.Save("Effects/Flakes", *Flakes());
        content.Save("Effects/Shield", *Shield());
        content.Save("Effects/Arch", *Arch());
        content.Save("Effects/Boost", *MakeBoost());
        content.Save("Effects/Shard", *Shard());
        for (int part = 0; part < 3; ++part)
          content.Save("Effects/Whirl" + std::to_string(part), *Whirl(part));
        content.Save("Coin", *Coin());
        content.Save("MysteryBox", *MysteryBox());
        content.Save("TreasureChest", *TreasureChest());
        content.Save("ChestBox", *ChestBox());
        content.Save("ChestLid", *ChestLid());
      },
  };
  std::atomic<int> failed = 0;
  std::vector<std::thread> threads;
  for (const auto& work : works) {
    // The reference leads to an element of works, not to a loop variable, so it stays good after
    // the loop has moved on.
    threads.emplace_back([&] {
      // An exception that left a thread's function would end the process through std::terminate.
      // Caught here, it ends its own job and the others go on.
      try {
        work();
      } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        ++failed;
      }
    });
  }
  // Destroying a std::thread that is still joinable terminates the process, and the threads use
  // content, works and failed from this stack frame.
  for (std::thread& thread : threads) thread.join();
  return failed > 0;
}
