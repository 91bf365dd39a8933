// What windows show of a word and its prizes.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash::LiveOpsEvents {

enum class EWordRallyRewardType : int;
struct WordRallyRewardData;

/// A tile for each letter. A long word shrinks.
class WordRallyWord : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> unlockedLetter, lockedLetter;  // templates
  void SetText(const std::string& unlockedLetters, const std::string& lockedLetters);
  REFLECTED(WordRallyWord);
};

/// The place of one kind of prize.
class WordRallyRewardItem : public engine::Component {
 public:
  EWordRallyRewardType wordRallyRewardType{};
  engine::Ref<engine::Text> countText;

  /// Hides those places that have nothing to show.
  static void Show(const std::vector<engine::Ref<WordRallyRewardItem>>& places,
                   const std::vector<WordRallyRewardData>& rewards);
  REFLECTED(WordRallyRewardItem);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
