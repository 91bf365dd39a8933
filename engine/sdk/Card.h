// How stand-ins show themselves in a window: a plain card above the game.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace engine {
class SceneObject;
class Text;
}  // namespace engine

namespace engine::sdk {

/// Its English words are translated like those of any label.
class Card {
 public:
  /// Nothing where nobody looks. A button calls `pressed` with its number; the card stays until it is closed.
  /// The back key counts as `backButton`; below 0 it does nothing. The game never hears of it.
  static Ref<SceneObject> Show(const std::string& title, const std::string& message,
                               const std::vector<std::string>& buttons, std::function<void(int)> pressed,
                               int backButton = -1);
  /// Ends when it was read; with false, at once, where nobody looks.
  static Task<bool> Tell(std::string title, std::string message);
  /// An advertisement over everything. It can be left before its count has ended.
  static Ref<SceneObject> ShowAd(bool rewarded, const std::function<void()>& left);
  static void SetCount(const Ref<SceneObject>& ad, int seconds);
  /// A strip along an edge, for banners and notifications.
  static Ref<SceneObject> ShowStrip(const std::string& words, bool atTop);
  static void Close(Ref<SceneObject>& card);
};

}  // namespace engine::sdk
