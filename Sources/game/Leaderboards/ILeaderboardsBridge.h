// What the ladders ask of the game server.
#pragma once

#include <optional>
#include <string>

#include "Sources/game/Data/Account/CarInfo.h"
#include "Sources/game/Leaderboards/LadderModel.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

template <class T = void>
struct OperationResult;
template <>
struct OperationResult<void> {
  bool Success = false;
  std::string Message;     // the server's word, or what went wrong before it had one
  bool IsAnswered = true;  // else it may have been done all the same

  static OperationResult Succeeded(std::string message) { return {true, std::move(message)}; }
  static OperationResult Failed(std::string message) { return {false, std::move(message)}; }
  static OperationResult Unanswered(std::string message) { return {false, std::move(message), false}; }
};
template <class T>
struct OperationResult : OperationResult<> {
  std::optional<T> Data = {};
};

/// Each request ends, also when the connection is lost. Only "ok" counts as a success, in small letters.
class ILeaderboardsBridge {
 public:
  virtual engine::Task<OperationResult<>> ChangeName(std::string name) = 0;
  virtual engine::Task<OperationResult<>> ChangeAvatar(std::string avatar, std::string frame) = 0;
  virtual engine::Task<OperationResult<>> ChangeCar(CarInfo car) = 0;
  /// How much of everything the player has, from 0 to 1.
  virtual engine::Task<OperationResult<>> ChangeProgress(float cars, float wheels, float paints,
                                                         float lights) = 0;
  /// Points with the same key count once.
  virtual engine::Task<OperationResult<>> SendLadderScore(int score, std::string key) = 0;
  /// Of a completed season.
  virtual engine::Task<OperationResult<>> MarkRewardsAsClaimed(std::string season,
                                                               engine::CancelToken token) = 0;
  virtual engine::Task<OperationResult<LadderModel>> GetLadderData() = 0;
  /// As the server knows the player; unset while he isn't logged in.
  virtual engine::Ref<VQ::Remote::PlayerProfileModel> PlayerProfileModel() const = 0;
  virtual bool HasCompletedLogin() const = 0;

 protected:
  ~ILeaderboardsBridge() = default;
};

}  // namespace Ortavia::Velodash
