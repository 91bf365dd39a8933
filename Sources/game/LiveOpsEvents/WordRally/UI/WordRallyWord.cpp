/*
 * Turns a word into a row of letter tiles and a list of rewards into amounts per kind. Both work
 * on what the scene already holds: templates for the tiles, fixed places for the prizes.
 */
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyWord.h"

#include "Sources/game/LiveOpsEvents/WordRally/WordRallyStep.h"
#include "engine/core/Strings.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(WordRallyWord) {
  BASE(Component);
  FIELD(unlockedLetter);
  FIELD(lockedLetter);
}
REFLECT(WordRallyRewardItem) {
  BASE(Component);
  FIELD(wordRallyRewardType);
  FIELD(countText);
}

void WordRallyWord::SetText(const std::string& unlockedLetters, const std::string& lockedLetters) {
  // Loops over a copy, as destroying tiles changes the children. Everything under this object
  // goes, so the templates must live elsewhere.
  for (const auto& tile : std::vector(transform().Children())) DestroyNow(tile);
  const auto add = [this](const Ref<SceneObject>& tile, const std::string& letters) {
    for (char letter : Upper(letters))
      Instantiate(tile, &transform())->GetInChildren<Text>()->SetValue(std::string(1, letter));
  };
  add(unlockedLetter, unlockedLetters);
  add(lockedLetter, lockedLetters);
  const float room = static_cast<RectTransform&>(transform()).Size().x;
  // Measured once all tiles are in. Room 300 and preferred width 400 give a scale of 0.75; a short
  // word stays at 1.
  transform().SetLocalScale(Vec3(std::min(1.f, room / Layout::PreferredWidth(sceneObject()))));
}

void WordRallyRewardItem::Show(const std::vector<Ref<WordRallyRewardItem>>& places,
                               const std::vector<WordRallyRewardData>& rewards) {
  for (const auto& place : places) {
    int amount = 0;
    for (const WordRallyRewardData& reward : rewards) {
      // Rewards of one kind add up: 100 and 50 show as 150.
      if (reward.rewardType == place->wordRallyRewardType) amount += reward.amount;
    }
    place->countText->SetValue(std::to_string(amount));
    place->sceneObject().SetActive(amount > 0);
  }
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
