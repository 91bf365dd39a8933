// Lets the picture show between two physics steps what moves in them.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

/// For an object that moves in physics steps only, which are rarer than pictures or come unevenly among them.
/// The picture shows it, and all below it, on the way between the last two steps. Everybody else finds it
/// where the last one left it.
class SmoothMotion final : public Component {
 public:
  /// While it lives, all of them stand where they are seen.
  class Seen {
   public:
    Seen() { ForAll(&SmoothMotion::Show); }
    ~Seen() { ForAll(&SmoothMotion::PutBack); }
    Seen(const Seen&) = delete;
  };

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class Updates;
  struct Place {
    Vec3 position{0};
    Quat rotation = noTurn;
    bool operator==(const Place&) const = default;
  };
  static void ForAll(void (SmoothMotion::*call)());
  Place Now() const;
  void BeginStep() { before_ = Now(); }
  void EndStep() { after_ = Now(); }
  void Show();
  void PutBack();

  Place before_, after_;  // the last step, to the parent
  bool isShown_ = false;
  static const bool hooked_;
  REFLECTED(SmoothMotion);
};

}  // namespace engine
