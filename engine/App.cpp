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
#include "engine/Store.h"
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
AppState app;

constexpr double MinimisedRate = 20;     // frames a second of a window that is not seen
constexpr double RestsAfter = 0.5;       // seconds without input; then a calm stage gets fewer frames
constexpr double ShortestWait = 0.0015;  // seconds: the system's sleep is no more exact than that

// One failed frame must not cost the player his game. So many in a row end it.
constexpr int MostFailures = 60;

// This signal comes when a terminal closes. SDL turns the other signals that ask a program to end into an event.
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
  app.touchDevice = touch ? std::string_view(touch) == "1" : IsHandheld();
  if (const char* notch = std::getenv("CINDERWAKE_NOTCH")) {
    Notch& n = app.notch;
    if (std::sscanf(notch, "%d,%d,%d,%d", &n.left, &n.bottom, &n.right, &n.top) != 4) n = {};
  }
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, app.touchDevice ? "0" : "1");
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
    app.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                  options.height, flags);
    app.context = app.window ? SDL_GL_CreateContext(app.window) : nullptr;
    if (app.context) break;
    if (app.window) SDL_DestroyWindow(app.window);
    app.window = nullptr;
  }
  if (!app.context) return SDL_GetError();
  SDL_StopTextInput();  // or an input method would swallow the keys
  if (!options.headless && SDL_GL_SetSwapInterval(-1) != 0) SDL_GL_SetSwapInterval(1);
  return {};
}

void ReadScreen() {
  Screen& s = app.screen;
  int w = 0, h = 0;
  SDL_GetWindowSize(app.window, &w, &h);
  SDL_GL_GetDrawableSize(app.window, &s.w, &s.h);
  const Uint32 flags = SDL_GetWindowFlags(app.window);
  if (flags & SDL_WINDOW_MINIMIZED) s.w = s.h = 0;
  app.scale = {w > 0 ? float(s.w) / float(w) : 1, h > 0 ? float(s.h) / float(h) : 1};
  s.full = flags & SDL_WINDOW_FULLSCREEN_DESKTOP;
  const Notch& n = app.notch;
  s.safe = {float(n.left), float(n.bottom), float(std::max(s.w - n.left - n.right, 0)),
            float(std::max(s.h - n.bottom - n.top, 0))};
  const int display = std::max(SDL_GetWindowDisplayIndex(app.window), 0);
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
    app.lastEventAt = app.now;
    if (event.type == SDL_QUIT) app.quit = true;  // also what a signal of the system becomes
    TakeEvent(event, app.scale, app.screen.h);
  }
  if (hangUpReceived) app.quit = true;
}

// The clock is the sum of the frames' lengths, so that a moment can never fall between two frames or count twice.
void AdvanceClock(float fixedDelta) {
  const uint64_t counter = SDL_GetPerformanceCounter();
  const double passed = double(counter - app.frameStart) / double(SDL_GetPerformanceFrequency());
  app.delta = app.frame == 0 ? 0 : fixedDelta > 0 ? fixedDelta : float(passed);
  app.frameStart = counter;
  app.now += double(app.delta);
}

// Where the screen does not hold frames back (no vsync, a hidden window), they would come as fast as the processor can.
void WaitForNextFrame() {
  // Where nothing moves, fewer frames are enough. Any input ends the wait, and for a while after it the rate is full
  // again, to show what it has set in motion.
  const bool resting = TheStage().calm && app.now - app.lastEventAt > RestsAfter;
  const double rate = resting ? CalmRate : app.screen.w > 0 ? app.frameRate : MinimisedRate;
  const double left =
      1 / rate - double(SDL_GetPerformanceCounter() - app.frameStart) / double(SDL_GetPerformanceFrequency());
  if (left <= ShortestWait) return;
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
    app.failures = 0;
  } catch (const std::exception& error) {
    if (app.failure != error.what()) {  // one that comes in every frame is reported once
      app.failure = error.what();
      Warn("The game stumbled: " + app.failure);
    }
    if (++app.failures == MostFailures) throw;
  }
}

void OneFrame(Game& game, const Options& options) {
  ReadEvents();
  ReadScreen();
  AdvanceClock(options.frameTime);
  BeginInputFrame();
  UpdateSound();
  PlayFrame(game);
  if (app.screen.w > 0 && app.screen.h > 0 && app.frame % uint64_t(options.drawEvery) == 0) {
    DrawStage({0, app.screen.w, app.screen.h});
    DrawUi({0, app.screen.w, app.screen.h});
    EndPass();
    TidyGlyphs();
  } else {
    // What the game has put into the picture counts for one frame. Drawing takes it out; here nothing was drawn.
    TheStage().world.Forget();
    TheStage().lights.Forget();
  }
  EndUiFrame();
  // Without a window the picture stays where Capture finds it.
  if (!app.headless) SDL_GL_SwapWindow(app.window);
  app.frame++;
  if (options.frames > 0 && app.frame >= options.frames) app.quit = true;
  if (options.frameTime <= 0) WaitForNextFrame();
}

void Play(Game& game, const Options& options) {
  game.Start();
  while (!app.quit) OneFrame(game, options);
}

// In place of a game that cannot start, or after one that could not save: says why, until the player has read it.
struct Notice : Game {
  std::string words;

  explicit Notice(std::string says) : words(std::move(says)) {}
  void Start() override {
    Warn(words);
    Text& text = MakeCanvas("Notice", 0).root.Add<Text>("Words");
    text.text = words, text.font = FindFont(""), text.fontSize = 36, text.size = {1500, 900};
    if (app.headless || !text.font) Quit();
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

// The player may remove the cause while the notice is shown: CloseStore then tries once more to write.
void TellWhatIsUnsaved(const Options& options) {
  StopUi();
  SetInputOwner({});
  app.quit = false;
  Notice notice(options.unsaved + "\n\n" + WriteTrouble());
  Play(notice, options);
}

}  // namespace

int Run(Game& wanted, const Options& options) {
#ifdef __GLIBC__
  // Large pieces of memory go back to the system as soon as they are freed. Otherwise the program would keep for good
  // what it needs only while it makes a floor.
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  mallopt(M_TRIM_THRESHOLD, 1 << 20);
#endif
  app = {};
  app.headless = options.headless;
  const std::string trouble = Start(options);
  if (!trouble.empty()) {
    Warn("There is no screen to draw on: " + trouble);
    SDL_Quit();
    return 1;
  }
  ReadScreen();
  StartInput(app.touchDevice);
  StartGpu();
  std::string obstacle = StartTextures(options.pack);
  if (!obstacle.empty()) obstacle = options.title + " cannot start.\n" + obstacle + "\n" + options.packAdvice;
  if (obstacle.empty() && !options.alreadyOpen.empty() && !LockStore()) obstacle = options.alreadyOpen;
  Notice notice(obstacle);
  Game& game = obstacle.empty() ? wanted : notice;
  StartFonts();
  StartStage();
  StartSound(options.headless ? SoundOutput::Silent : SoundOutput::Default);
  hangUpReceived = 0;
  // nohup, which lets a program outlive its terminal, starts it with this signal ignored. Then it stays ignored.
  if (std::signal(SIGHUP, OnHangUp) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  int result = obstacle.empty() ? 0 : 1;
  try {
    Play(game, options);
  } catch (const std::exception& error) {
    // Progress is still saved below.
    Warn(std::string("The game stopped: ") + error.what());
    result = 1;
  }
  if (!app.failure.empty()) result = 1;
  game.Quitting();
  FlushStore();
  FinishWrites();
  if (!AllWritten() && !options.unsaved.empty()) TellWhatIsUnsaved(options);
  CloseStore();
  if (!AllWritten()) result = 1;
  StopUi();
  StopSound();
  StopStage();
  StopFonts();
  StopTextures();
  StopGpu();
  StopInput();
  SDL_GL_DeleteContext(app.context);
  SDL_DestroyWindow(app.window);
  SDL_Quit();
  app.window = nullptr;
  return result;
}

void Quit() {
  app.quit = true;
}

void TidyMemory() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

double Now() {
  return app.now;
}
float Delta() {
  return app.delta;
}
uint64_t FrameNumber() {
  return app.frame;
}

void SetFrameRate(int perSecond) {
  app.frameRate = std::clamp(perSecond, 10, 1000);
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
  return app.touchDevice;
}

const Screen& TheScreen() {
  return app.screen;
}

void SetWindow(int w, int h, bool full) {
  if (!app.window) return;
  SDL_SetWindowFullscreen(app.window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!full) {
    SDL_SetWindowSize(app.window, w, h);
    SDL_SetWindowPosition(app.window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  }
  ReadScreen();
}

Image Capture() {
  Image image(app.screen.w, app.screen.h);
  if (image.px.empty()) return image;
  // The window may have shrunk since the frame began. Copying its picture first is safe; some drivers that read pixels
  // straight from the window read past its end and crash.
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
