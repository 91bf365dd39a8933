#include "engine/host/Window.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>
#include <epoxy/gl.h>
#include <sys/utsname.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <map>

#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/host/Input.h"
#include "engine/host/Screen.h"

namespace engine {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool shown = false, drawnBySoftware = false;
int swapInterval = -1;
std::atomic<bool> calledToFront = false;
std::map<SDL_FingerID, int> fingers;  // on the screen, with the numbers that the game knows them by

/// As SDL counts: points of the window, from its upper left.
Vec2 ToScreen(Vec2 place) {
  int width, height, pixelWidth, pixelHeight;
  SDL_GetWindowSize(window, &width, &height);
  SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
  Window::Area area = Window::Picture();
  Vec2 pixel = Vec2(place.x, height - place.y) * Vec2(pixelWidth, pixelHeight) / Vec2(width, height);
  return (pixel - Vec2(area.x, area.y)) / Vec2(area.width, area.height) * Screen::Size();
}

bool IsOnScreen(Vec2 place) { return place == glm::clamp(place, Vec2(0), Screen::Size()); }

void PressFinger(const SDL_TouchFingerEvent& event) {
  int width, height;
  SDL_GetWindowSize(window, &width, &height);
  Vec2 place = ToScreen(Vec2(event.x * width, event.y * height));
  if (event.type == SDL_FINGERMOTION) {
    if (fingers.contains(event.fingerId)) Input::Move(place, fingers[event.fingerId]);
  } else if (event.type == SDL_FINGERUP) {
    if (auto finger = fingers.extract(event.fingerId)) Input::Release(finger.mapped());
  } else if (IsOnScreen(place)) {
    int id = 0;
    auto isTaken = [&](const auto& finger) { return finger.second == id; };
    while (std::ranges::any_of(fingers, isTaken)) ++id;
    fingers[event.fingerId] = id;
    Input::Press(place, id);
  }
}

std::optional<Key> KeyOf(const SDL_KeyboardEvent& event) {
  static const std::map<SDL_Keycode, Key> keys = {
      {SDLK_ESCAPE, Key::Back},         {SDLK_AC_BACK, Key::Back},   {SDLK_SPACE, Key::Space},
      {SDLK_RETURN, Key::Enter},        {SDLK_KP_ENTER, Key::Enter}, {SDLK_TAB, Key::Tab},
      {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete},  {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},         {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},           {SDLK_END, Key::End},
  };
  static const std::map<SDL_Keycode, Key> withControl = {
      {SDLK_a, Key::SelectAll}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}, {SDLK_v, Key::Paste}};
  const auto& known = event.keysym.mod & KMOD_CTRL ? withControl : keys;
  auto key = known.find(event.keysym.sym);
  return key == known.end() ? std::nullopt : std::optional(key->second);
}

void PressKey(const SDL_KeyboardEvent& event) {
  const std::optional<Key> key = KeyOf(event);
  if (!key) return;
  if (event.state == SDL_RELEASED) return Input::ReleaseKey(*key);
  // One press does one thing.
  if (event.repeat && (*key == Key::Back || *key == Key::Space)) return;
  Input::PressKey(*key, event.keysym.mod & KMOD_SHIFT);
}

void HandleWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Application::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      fingers.clear();
      Input::CancelTouches();
      return Application::SetFocused(false);
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      return Application::SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      return Application::SetPaused(false);
    default:
      return;
  }
}

void Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:  // the phone's way: first the background, then the end
      Application::SetPaused(true);
      return Application::Quit();
    case SDL_WINDOWEVENT:
      return HandleWindow(event.window);
    case SDL_MOUSEBUTTONDOWN: {
      Vec2 place = ToScreen(Vec2(event.button.x, event.button.y));
      if (event.button.button == SDL_BUTTON_LEFT && IsOnScreen(place)) Input::Press(place);
      if (event.button.button == SDL_BUTTON_RIGHT) Input::PressKey(Key::Space);
      return;
    }
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Input::Release();
      if (event.button.button == SDL_BUTTON_RIGHT) Input::ReleaseKey(Key::Space);
      return;
    case SDL_MOUSEMOTION:
      return Input::Move(ToScreen(Vec2(event.motion.x, event.motion.y)));
    case SDL_MOUSEWHEEL:
      return Input::Turn(event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return PressFinger(event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return PressKey(event.key);
    case SDL_TEXTINPUT:
      return Input::Type(event.text.text);
    default:
      return;
  }
}

[[noreturn]] void Fail(const std::string& what) {
  std::string reason = SDL_GetError();
  Window::Close();
  throw Error(what + ": " + reason);
}

/// As high as the desk allows, in the shape of the game's screen.
Vec2 SizeOnDesk() {
  SDL_Rect desk{0, 0, 1280, 1067};
  SDL_GetDisplayUsableBounds(0, &desk);
  Vec2 screen = Screen::Size();
  float scale = std::min(0.9f * desk.h / screen.y, 0.9f * desk.w / screen.x);
  return glm::round(screen * std::min(scale, 1.0f));
}

bool Connect(bool show) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) {
    if (show) return true;  // by CanBeShown
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  if (show) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");  // not the bare console; the environment's choice wins
  } else {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  }
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, show ? "0" : "1");  // off-screen nobody reads its quit event
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");               // a finger is not a mouse as well
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

/// Where no driver for OpenGL is there, an X server refuses what is asked while a window opens. SDL tells it
/// in the end, but by then Xlib would have ended the program with words of its own.
class XErrorsPassedOver {
 public:
  XErrorsPassedOver() : xlib_(dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD)) {  // SDL has loaded it, or not
    if (xlib_) setHandler_ = reinterpret_cast<SetHandler>(dlsym(xlib_, "XSetErrorHandler"));
    if (setHandler_) before_ = setHandler_([](void*, void*) { return 0; });
  }
  ~XErrorsPassedOver() {
    if (setHandler_) setHandler_(before_);
    if (xlib_) dlclose(xlib_);
  }

 private:
  using Handler = int (*)(void* display, void* error);
  using SetHandler = Handler (*)(Handler);
  void* const xlib_;
  SetHandler setHandler_ = nullptr;
  Handler before_ = nullptr;
};

/// Leaves the window black, so that nothing old is seen beside the picture.
void Clear() {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

}  // namespace

bool Window::CanBeShown() {
  if (window) return shown;
  if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
  if (!Connect(true)) return false;
  std::string driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

void Window::Say(const std::string& text) {
  if (!CanBeShown()) return;
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, Device::Profile().applicationName.c_str(),
                           text.c_str(), window);
}

// A process that doesn't listen yet ignores this signal, and one that was stopped goes on.
bool Window::CallToFront(int process) { return process > 0 && kill(process, SIGCONT) == 0; }

/// As its driver names it.
static std::string NameOf(GLenum part) { return reinterpret_cast<const char*>(glGetString(part)); }

void Window::Open(bool show, int height) {
  if (!Connect(show)) Fail("no display can be used");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the world has a depth of its own, where it is drawn

  Vec2 size = show ? SizeOnDesk() : glm::round(Screen::Size() * (float(height) / Screen::Size().y));
  uint32_t kind = show ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
  XErrorsPassedOver passedOver;
  window = SDL_CreateWindow(Device::Profile().applicationName.c_str(), SDL_WINDOWPOS_CENTERED,
                            SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), SDL_WINDOW_OPENGL | kind);
  if (!window) Fail("no window can be opened");
  context = SDL_GL_CreateContext(window);
  if (!context) Fail("this machine draws no OpenGL 3.3");
  shown = show;
  std::string card = NameOf(GL_RENDERER);  // behind a layer its name may stand anywhere: "Layer (llvmpipe)"
  std::ranges::transform(card, card.begin(), [](unsigned char c) { return std::tolower(c); });
  drawnBySoftware =
      std::ranges::any_of(std::initializer_list<const char*>{"llvmpipe", "softpipe", "software"},
                          [&](const char* word) { return card.find(word) != card.npos; });
  if (show) std::signal(SIGCONT, [](int) { calledToFront = true; });
  Clear();
}

/// The first one that the player reads, by the name that a phone has for it. Empty: none of these.
static std::string LanguageOfDesktop() {
  static const std::map<std::string_view, const char*> names{
      {"de", "German"},  {"en", "English"},   {"es", "Spanish"}, {"fr", "French"},
      {"it", "Italian"}, {"ja", "Japanese"},  {"ko", "Korean"},  {"pt", "Portuguese"},
      {"ru", "Russian"}, {"uk", "Ukrainian"}, {"zh", "Chinese"}};
  std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
  for (const SDL_Locale* locale = locales.get(); locale && locale->language; ++locale) {
    if (auto found = names.find(locale->language); found != names.end()) return found->second;
  }
  return "";
}

/// Empty on machines that don't name it.
static std::string NameOfProcessor() {
  std::ifstream facts("/proc/cpuinfo");
  for (std::string line; std::getline(facts, line);) {
    if (const size_t colon = line.find(": "); line.starts_with("model name") && colon != std::string::npos)
      return line.substr(colon + 2);
  }
  return "";
}

void Window::DescribeMachine(DeviceProfile& profile) {
  profile.model = "PC";
  profile.systemFamily = "Linux";
  if (utsname system; uname(&system) == 0) {
    profile.systemName = std::string(system.sysname) + " " + system.release;
    profile.processor = system.machine;
  }
  if (std::string name = NameOfProcessor(); !name.empty()) profile.processor = std::move(name);
  profile.graphicsApi = "OpenGL 3.3";
  if (std::string language = LanguageOfDesktop(); !language.empty()) profile.language = std::move(language);
  profile.memoryMegabytes = SDL_GetSystemRAM();
  SDL_DisplayMode mode;
  if (SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate > 0) {
    profile.refreshRate = float(mode.refresh_rate);
  }
  // The picture is made so that software can draw it as well as that phone does.
  if (drawnBySoftware) return;
  profile.graphics = NameOf(GL_RENDERER);
  profile.graphicsVendor = NameOf(GL_VENDOR);
}

void Window::Close() {
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  context = nullptr;
  window = nullptr;
  shown = false;
  swapInterval = -1;
  fingers.clear();
}

bool Window::HasPicture() { return context; }
bool Window::IsShown() { return shown; }
bool Window::IsDrawnBySoftware() { return drawnBySoftware; }

Window::Area Window::Picture() {
  int width = 0, height = 0;
  if (window) SDL_GL_GetDrawableSize(window, &width, &height);
  Vec2 screen = Screen::Size();
  float scale = std::min(width / screen.x, height / screen.y);
  Area area{.width = int(std::lround(screen.x * scale)), .height = int(std::lround(screen.y * scale))};
  area.x = (width - area.width) / 2;
  area.y = (height - area.height) / 2;
  return area;
}

void Window::ReadEvents(double waitSeconds) {
  if (!shown) return;
  if (calledToFront.exchange(false)) {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
  }
  SDL_Event event;
  if (waitSeconds > 0 && SDL_WaitEventTimeout(&event, int(waitSeconds * 1000))) Handle(event);
  while (SDL_PollEvent(&event)) Handle(event);
}

void Window::Present() {
  if (!shown) return;
  if (swapInterval != Screen::VSyncCount()) {
    swapInterval = Screen::VSyncCount();
    SDL_GL_SetSwapInterval(swapInterval);
  }
  SDL_GL_SwapWindow(window);
  Clear();
}

}  // namespace engine

#if __has_feature(address_sanitizer)
// Graphics drivers stay loaded, or the leak sanitizer couldn't tell what was theirs.
extern "C" int dlclose(void*) noexcept { return 0; }
extern "C" const char* __lsan_default_suppressions() {
  return "leak:_dri.so\nleak:libgallium\nleak:libLLVM\nleak:libfontconfig";
}
#endif

#if __has_feature(thread_sanitizer)
// It doesn't see how the threads of these libraries wait for each other.
extern "C" const char* __tsan_default_suppressions() {
  return "race:_dri.so\nrace:libgallium\nrace:libLLVM\nrace:libfontconfig\nrace:libpango\nrace:librsvg\n"
         "race:libglib\ndeadlock:libcairo\nrace:tzset_internal";
}
#endif
