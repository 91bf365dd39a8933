// The groups of sounds. Each adds pieces of work that can run side by side.
#pragma once
#include <functional>
#include <vector>

using Work = std::vector<std::function<void()>>;

void AddEngines(Work& work);
void AddRoad(Work& work);       // tyres, wind, nitro, shield, magnet, coins, hits, crash, respawn
void AddMissions(Work& work);   // zombies, guns, targets
void AddInterface(Work& work);  // countdown, fanfares, clicks, counters, rewards, popups
void AddMusic(Work& work);
