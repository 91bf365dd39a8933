// Where pictures are drawn. The game reads Screen instead.
#pragma once

#include <string>

namespace engine {

struct DeviceProfile;

class Window {
 public:
  /// False when the application runs without a picture: then nothing may call OpenGL.
  static bool HasPicture();
  /// False off-screen: nobody sees the frames, so only screenshots need drawing.
  static bool IsShown();
  /// No graphics card helps, the processor draws every pixel.
  static bool IsDrawnBySoftware();

  /// The part of the window that shows the game, in its own pixels from the lower left; black around it.
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Area&) const = default;
  };
  static Area Picture();

  /// A display is there and answers.
  static bool CanBeShown();
  /// In a box of the desk's own, until the player closes it. For moments when the game can show nothing.
  static void Say(const std::string& text);
  /// Of another game, by its process. False when it doesn't hear.
  static bool CallToFront(int process);

  // For the application and its loop alone.
  /// The height counts off-screen only, in pixels. Throws an Error when it can't draw.
  static void Open(bool show, int height);
  /// The built-in phone gets the strength and the language of the machine that shows it.
  static void DescribeMachine(DeviceProfile& profile);
  static void Close();
  static void ReadEvents(double waitSeconds = 0);
  static void Present();
};

}  // namespace engine
