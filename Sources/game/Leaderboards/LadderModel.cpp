/*
 * Names the fields that reflection handles and builds a ladder from its parts, parsing both time
 * texts and moving the id and profiles in.
 */
#include "Sources/game/Leaderboards/LadderModel.h"

namespace Ortavia::Velodash {

REFLECT(LadderModel) {
  FIELD(Id);
  FIELD(Start);
  FIELD(End);
  FIELD(Profiles);
}

LadderModel::LadderModel(std::string id, std::string_view start, std::string_view end,
                         std::vector<VQ::Remote::PlayerInfoModel> profiles)
    : Id(std::move(id)),
      Start(engine::DateTime::Parse(start)),
      End(engine::DateTime::Parse(end)),
      Profiles(std::move(profiles)) {}

}  // namespace Ortavia::Velodash
