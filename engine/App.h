#pragma once
#include <cstdint>
#include <string>

#include "engine/Image.h"
#include "engine/Vec.h"

// The 2D engine under the game: window, devices, drawing, interface, letters, sound, stored settings and the pack. It
// knows nothing of what is played. A program hands Run a Game; from then on the engine calls.
//
// A frame, as OneFrame in App.cpp has it: the devices are read (Input.h), the pointer clicks on the interface (Ui.h),
// Game::Frame runs, what the interface does by itself follows, and then the picture is made: the world under its lights
// (Scene.h), graded, with the interface on top.
//
// What must hold:
// - Everything here is called from the thread that called Run. What works in the background, the mixer and the disk, is
//   the engine's own business.
// - What is drawn into the scene counts for one frame. The interface stays until the game destroys it.
// - What the pack does not have is returned as null. Scene and voices skip null, so a missing picture stops no frame.
// - y grows upward. A point on the screen is counted in pixels from the lower left corner.
namespace Engine {

// The program that the engine runs.
struct Game {
  virtual ~Game() = default;
  virtual void Start() = 0;     // once, when window, sound and resources are ready
  virtual void Frame() = 0;     // once for each picture, after the pointer's clicks
  virtual void Quitting() = 0;  // once, on every way out: Quit, closed window, signal of the system
};

struct Options {
  std::string title;               // of the window
  std::string pack;                // path of the resource pack; empty: there is none, and nothing is found
  std::string packAdvice;          // tells the player what to do when the pack cannot be used
  std::string alreadyOpen;         // shown instead of the game while another one uses the same store; empty: both run
  std::string unsaved;             // shown at the end when the disk has refused to save; empty: no notice
  int width = 1280, height = 720;  // of the window at the start, or of the picture when headless
  bool headless = false;           // no window and no loudspeaker, but real pictures
  float frameTime = 0;             // seconds; above 0: the clock moves on by this in each frame, however long it took
  uint64_t frames = 0;             // above 0: the game quits after so many
  int drawEvery = 1;               // 3: only every third frame is drawn; the game plays them all
};

// Runs the game to its end. An exception from a frame is reported, and the game goes on with the next one; when frame
// after frame throws, the game ends. Returns the exit code for the process: 0, or 1 after an error, or when the game
// could not start or could not save. In the last two cases the player reads why, in the window.
int Run(Game& game, const Options& options);

// Leaves after the current frame.
void Quit();

// Hands memory that was freed back to the system. It takes a few milliseconds: call it only between two floors.
void TidyMemory();

// Seconds from the first frame to this one; never scaled or stopped.
double Now();
// Seconds from the frame before to this one. Now is the exact sum of them all.
float Delta();
uint64_t FrameNumber();

void SetFrameRate(int perSecond);
void SetKeepAwake(bool on);
void SetCursor(bool shown);

// A phone or tablet, or a desktop started with CINDERWAKE_TOUCH=1, where the mouse is a finger. For tests,
// CINDERWAKE_NOTCH=left,bottom,right,top takes so many pixels off the screen's safe part.
bool IsTouchDevice();

struct Screen {
  int w = 0, h = 0;              // pixels of the picture; 0 while minimised
  float dpi = 0;                 // 0 when the screen does not tell
  Rect safe;                     // without the notches of CINDERWAKE_NOTCH; pixels from the lower left
  float refreshRate = 60;        // pictures a second
  int nativeW = 0, nativeH = 0;  // the whole display
  bool full = false;
};
const Screen& TheScreen();

// A window of that size, or the whole screen without a border.
void SetWindow(int w, int h, bool full);

// The finished picture of the last frame, interface included. Only a run without a window keeps it.
Image Capture();

}  // namespace Engine
