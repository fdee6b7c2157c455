#include "engine/App.h"

#include <SDL.h>
#include <epoxy/gl.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <cmath>
#include <csignal>
#include <cstdlib>

#include "engine/Devices.h"
#include "engine/Glyphs.h"
#include "engine/Gpu.h"
#include "engine/Mixer.h"
#include "engine/Scene.h"
#include "engine/Subsystems.h"
#include "engine/Ui.h"

namespace Engine {

namespace {

// Pixels at each side that cannot be seen or reached.
struct Notch {
  int left = 0, bottom = 0, right = 0, top = 0;
};

struct AppState {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  Screen screen;
  Vec2 scale{1, 1};  // from the window's points to pixels
  Notch notch;
  bool quit = false, touchDevice = false, headless = false;
  double now = 0;
  double lastEventAt = 0;
  float delta = 0;
  uint64_t frame = 0;
  uint64_t frameStart = 0;  // of SDL's performance counter
  int frameRate = 120;
  int failures = 0;  // frames in a row that the game did not get through
  std::string failure;
};
AppState m;

// One bad moment must not cost a ride. A game that gets through no frame at all is over.
constexpr int MostFailures = 60;

// SDL turns the other signals that ask a program to end into an event.
volatile std::sig_atomic_t hangUpReceived = 0;
void OnHangUp(int) {
  hangUpReceived = 1;
}

// Phones and tablets; a laptop with a touch screen is none.
bool IsHandheld() {
  const std::string_view platform = SDL_GetPlatform();
  if (platform == "Android" || platform == "iOS") return true;
  // What a Linux machine says of its case: in words, or by its maker's number for it.
  const std::string words = ReadFile("/etc/machine-info").value_or("");
  const std::string number = ReadFile("/sys/class/dmi/id/chassis_type").value_or("");
  return words.find("CHASSIS=handset") != std::string::npos || words.find("CHASSIS=tablet") != std::string::npos ||
         number == "11\n" || number == "30\n";
}

std::string Start(const Options& options) {
  // A run without a window must not depend on a display being there.
  if (options.headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  const char* touch = std::getenv("CINDERWAKE_TOUCH");
  m.touchDevice = touch ? std::string_view(touch) == "1" : IsHandheld();
  if (const char* notch = std::getenv("CINDERWAKE_NOTCH")) {
    Notch& n = m.notch;
    if (std::sscanf(notch, "%d,%d,%d,%d", &n.left, &n.bottom, &n.right, &n.top) != 4) n = {};
  }
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, m.touchDevice ? "0" : "1");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // buttons count by their place
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0) return SDL_GetError();
  // Without a display SDL goes on with drivers that show nothing.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (!options.headless && (driver == "offscreen" || driver == "dummy")) return "no display was found";
  if (!options.headless) SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // the game also runs without

  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  // Computers have the first, phones the second.
  const struct {
    int profile, major, minor;
  } kinds[] = {{SDL_GL_CONTEXT_PROFILE_CORE, 3, 3}, {SDL_GL_CONTEXT_PROFILE_ES, 3, 0}};
  for (const auto& kind : kinds) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, kind.profile);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, kind.major);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, kind.minor);
    m.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                options.height, flags);
    m.context = m.window ? SDL_GL_CreateContext(m.window) : nullptr;
    if (m.context) break;
    if (m.window) SDL_DestroyWindow(m.window);
    m.window = nullptr;
  }
  if (!m.context) return SDL_GetError();
  SDL_StopTextInput();  // or an input method would swallow the keys
  if (!options.headless && SDL_GL_SetSwapInterval(-1) != 0) SDL_GL_SetSwapInterval(1);
  return {};
}

void ReadScreen() {
  Screen& s = m.screen;
  int w = 0, h = 0;
  SDL_GetWindowSize(m.window, &w, &h);
  SDL_GL_GetDrawableSize(m.window, &s.w, &s.h);
  const Uint32 flags = SDL_GetWindowFlags(m.window);
  if (flags & SDL_WINDOW_MINIMIZED) s.w = s.h = 0;
  m.scale = {w > 0 ? float(s.w) / float(w) : 1, h > 0 ? float(s.h) / float(h) : 1};
  s.full = flags & SDL_WINDOW_FULLSCREEN_DESKTOP;
  const Notch& n = m.notch;
  s.safe = {float(n.left), float(n.bottom), float(std::max(s.w - n.left - n.right, 0)),
            float(std::max(s.h - n.bottom - n.top, 0))};
  const int display = std::max(SDL_GetWindowDisplayIndex(m.window), 0);
  SDL_DisplayMode mode = {};
  if (SDL_GetDesktopDisplayMode(display, &mode) == 0) {
    s.nativeW = mode.w, s.nativeH = mode.h;
    s.refreshRate = mode.refresh_rate > 0 ? float(mode.refresh_rate) : 60;
  }
  if (SDL_GetDisplayDPI(display, nullptr, &s.dpi, nullptr) != 0) s.dpi = 0;
}

void ReadEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    m.lastEventAt = m.now;
    if (event.type == SDL_QUIT) m.quit = true;  // also what a signal of the system becomes
    SendEvent(event, m.scale, m.screen.h);
  }
  if (hangUpReceived) m.quit = true;
}

// The clock is the sum of the frames' lengths, so that a moment can never fall between two frames or count twice.
void AdvanceClock(float fixedDelta) {
  const uint64_t counter = SDL_GetPerformanceCounter();
  const double passed = double(counter - m.frameStart) / double(SDL_GetPerformanceFrequency());
  m.delta = m.frame == 0 ? 0 : fixedDelta > 0 ? fixedDelta : float(passed);
  m.frameStart = counter;
  m.now += double(m.delta);
}

// Screens without a fixed rhythm, or a hidden window, would otherwise run as fast as the processor can.
void WaitForNextFrame() {
  // A calm picture waits until somebody touches something, and stays awake for what that has set in motion.
  const bool resting = TheStage().calm && m.now - m.lastEventAt > 0.5;
  const double rate = resting ? CalmRate : m.screen.w > 0 ? m.frameRate : 20;
  const double left =
      1 / rate - double(SDL_GetPerformanceCounter() - m.frameStart) / double(SDL_GetPerformanceFrequency());
  if (left <= 0.0015) return;
  if (resting) {
    SDL_WaitEventTimeout(nullptr, int(left * 1000));
  } else {
    SDL_Delay(Uint32(left * 1000));
  }
}

void PlayFrame(Game& game) {
  try {
    BeginUiFrame();
    TheStage().calm = false;
    game.Frame();
    UpdateUi();
    m.failures = 0;
  } catch (const std::exception& error) {
    if (m.failure != error.what()) Warn("The game stumbled: " + (m.failure = error.what()));
    if (++m.failures == MostFailures) throw;
  }
}

void OneFrame(Game& game, const Options& options) {
  ReadEvents();
  ReadScreen();
  AdvanceClock(options.frameTime);
  BeginInputFrame();
  PlayFrame(game);
  if (m.screen.w > 0 && m.screen.h > 0 && m.frame % uint64_t(options.drawEvery) == 0) {
    DrawStage({0, m.screen.w, m.screen.h});
    DrawUi({0, m.screen.w, m.screen.h});
    EndPass();
    TidyGlyphs();
  } else {  // drawing would have emptied them
    TheStage().world.Forget();
    TheStage().lights.Forget();
  }
  EndUiFrame();
  // Without a window the picture stays where Capture finds it.
  if (!m.headless) SDL_GL_SwapWindow(m.window);
  m.frame++;
  if (options.frames > 0 && m.frame >= options.frames) m.quit = true;
  if (options.frameTime <= 0) WaitForNextFrame();
}

// Played instead of a game that cannot start: says why, until somebody has read it.
struct Notice : Game {
  std::string words;
  bool headless = false;

  void Start() override {
    Text& text = MakeCanvas("Notice", 0).root.Add<Text>("Words");
    text.text = words, text.font = FindFont(""), text.fontSize = 36, text.size = {1500, 900};
    if (headless || !text.font) Quit();
  }
  void Frame() override {
    TheStage().grade.on = false;
    bool read = TheMouse().leftPressed || Pressed(PadButton::South) || Pressed(PadButton::East);
    for (Key key : {Key::Escape, Key::Enter, Key::Space}) read |= Pressed(key);
    for (const Touch& touch : Touches()) read |= touch.phase == Phase::Ended;
    if (read) Quit();
  }
  void Quitting() override {}
};

}  // namespace

int Run(Game& wanted, const Options& options) {
#ifdef __GLIBC__
  // Large pieces of memory go back to the system at once, or those of a floor's making would stay for good.
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  mallopt(M_TRIM_THRESHOLD, 1 << 20);
#endif
  m = {};
  m.headless = options.headless;
  const std::string trouble = Start(options);
  if (!trouble.empty()) {
    Warn("There is no screen to draw on: " + trouble);
    SDL_Quit();
    return 1;
  }
  ReadScreen();
  StartInput(m.touchDevice);
  StartGpu();
  const std::string packTrouble = StartTextures(options.pack);
  Notice notice;
  if (!packTrouble.empty()) {
    notice.words = options.title + " cannot start.\n" + packTrouble + "\n" + options.packAdvice;
    notice.headless = options.headless;
    Warn(notice.words);
  }
  Game& game = packTrouble.empty() ? wanted : notice;
  StartFonts();
  StartStage();
  StartSound(options.headless ? SoundOutput::Silent : SoundOutput::Default);
  hangUpReceived = 0;
  // Started to outlive its terminal, the game does.
  if (std::signal(SIGHUP, OnHangUp) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  int result = packTrouble.empty() ? 0 : 1;
  try {
    game.Start();
    while (!m.quit) OneFrame(game, options);
  } catch (const std::exception& error) {
    // Progress is still saved below.
    Warn(std::string("The game stopped: ") + error.what());
    result = 1;
  }
  if (!m.failure.empty()) result = 1;
  game.Quitting();
  CloseStore();
  StopUi();
  StopSound();
  StopStage();
  StopFonts();
  StopTextures();
  StopGpu();
  StopInput();
  SDL_GL_DeleteContext(m.context);
  SDL_DestroyWindow(m.window);
  SDL_Quit();
  m.window = nullptr;
  return result;
}

void Quit() {
  m.quit = true;
}

void TidyMemory() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

double Now() {
  return m.now;
}
float Delta() {
  return m.delta;
}
uint64_t FrameNumber() {
  return m.frame;
}

void SetFrameRate(int perSecond) {
  m.frameRate = std::clamp(perSecond, 10, 1000);
}

void SetKeepAwake(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

void SetCursor(bool shown) {
  SDL_ShowCursor(shown ? SDL_ENABLE : SDL_DISABLE);
}

bool IsTouchDevice() {
  return m.touchDevice;
}

const Screen& TheScreen() {
  return m.screen;
}

void SetWindow(int w, int h, bool full) {
  if (!m.window) return;
  SDL_SetWindowFullscreen(m.window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!full) {
    SDL_SetWindowSize(m.window, w, h);
    SDL_SetWindowPosition(m.window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  }
  ReadScreen();
}

Image Capture() {
  Image image(m.screen.w, m.screen.h);
  if (image.px.empty()) return image;
  // The window may have shrunk since the frame began. Copying respects that; reading from it, some drivers read past
  // its end and die.
  Buffer copy;
  copy.Resize(image.w, image.h, {});
  glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, image.w, image.h, 0, 0, image.w, image.h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.framebuffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, image.w, image.h, GL_RGBA, GL_UNSIGNED_BYTE, image.px.data());
  copy.Free();
  for (int y = 0; y < image.h / 2; y++) {
    std::swap_ranges(&image.At(0, y), &image.At(0, y) + image.w, &image.At(0, image.h - 1 - y));
  }
  for (Rgba& c : image.px) c.a = 255;
  return image;
}

}  // namespace Engine
