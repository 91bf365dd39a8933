// How finely the world is drawn where no graphics card helps.
#pragma once

namespace engine {

/// Software draws 540 × 960 pixels in time on eight cores. Where it is slower, it draws fewer of them, until
/// it can do more again.
class Fineness {
 public:
  /// The most rows of pixels.
  int Rows() const;
  /// What a picture took, as a share of the time that it may take.
  void Note(double share);

 private:
  int step_ = 0;
  int late_ = 0, early_ = 0;  // pictures in a row, more or less
};

}  // namespace engine
