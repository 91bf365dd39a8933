// A player as ladders and account cards show him.
#pragma once

#include "Sources/NetClient/PlayerProfileModel.h"
#include "Sources/game/Data/Account/CarInfo.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

/// How much of one kind of item somebody has.
struct ContentProgressItem {
  int Current = 0, Max = 0;
  float Progress = 0;  // 0 to 1

  /// Of another player, whose share of the whole the server tells.
  static ContentProgressItem OfShare(float progress, EUnlockableItemType contentType);
  static ContentProgressItem OfOwn(EUnlockableItemType contentType);
};
struct ContentProgressData {
  ContentProgressItem Cars, Tires, Skins, Neon;
};

class IDisplayablePlayerAccountInfo {
 public:
  virtual std::string Id() const = 0;
  virtual std::string Nickname() const = 0;
  virtual int AvatarId() const = 0;
  virtual int ProfileFrameId() const = 0;
  virtual std::string Country() const = 0;
  virtual uint32_t Score() const = 0;
  virtual uint32_t BestScore() const = 0;
  /// Avatars and frames that he hasn't looked at yet.
  virtual uint32_t NewItemsCount() const = 0;
  virtual Velodash::CarInfo CarInfo() const = 0;
  virtual bool IsOwnAccount() const = 0;
  virtual ContentProgressData ContentProgress() const = 0;
  virtual uint32_t GetAchievementCount(EAchievementType achievementType) const = 0;

 protected:
  ~IDisplayablePlayerAccountInfo() = default;
};

/// Anybody, as the server tells of him.
class DisplayablePlayerInfo final : public engine::Object, public IDisplayablePlayerAccountInfo {
 public:
  explicit DisplayablePlayerInfo(VQ::Remote::PlayerInfoModel playerInfoModel);

  std::string Id() const override { return player_.Id; }
  std::string Nickname() const override { return player_.Name; }
  int AvatarId() const override { return avatarId_; }
  int ProfileFrameId() const override { return frameId_; }
  std::string Country() const override { return player_.Country; }
  uint32_t Score() const override { return uint32_t(std::max(player_.Record, 0)); }
  uint32_t BestScore() const override { return uint32_t(std::max(player_.RecordTop, 0)); }
  uint32_t NewItemsCount() const override { return 0; }
  Velodash::CarInfo CarInfo() const override;
  bool IsOwnAccount() const override { return false; }
  ContentProgressData ContentProgress() const override;
  /// RangeError for what is no place on a ladder.
  uint32_t GetAchievementCount(EAchievementType achievementType) const override;

 private:
  const VQ::Remote::PlayerInfoModel player_;
  const int avatarId_, frameId_;
};

/// The player himself. Everything is read from his profile in the moment when it is asked.
class OwnPlayerInfo final : public engine::Object, public IDisplayablePlayerAccountInfo {
 public:
  std::string Id() const override;
  std::string Nickname() const override;
  int AvatarId() const override;
  int ProfileFrameId() const override;
  std::string Country() const override;
  uint32_t Score() const override;
  uint32_t BestScore() const override;
  uint32_t NewItemsCount() const override;
  Velodash::CarInfo CarInfo() const override;
  bool IsOwnAccount() const override { return true; }
  ContentProgressData ContentProgress() const override;
  uint32_t GetAchievementCount(EAchievementType achievementType) const override;
};

// As the server writes them. What is no id is logged, and the first one is taken.
int ParseAvatarId(const std::string& id);
int ParseFrameId(const std::string& id);

}  // namespace Ortavia::Velodash
