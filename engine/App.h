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
// - What the pack does not have is found as null. Scene and voices skip null, so a missing picture stops no frame.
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
  std::string pack;                // the resource pack; without a name nothing is found
  std::string packAdvice;          // what a player can do when the pack cannot be used
  std::string alreadyOpen;         // said in place of a second program on the same store; without words both run
  std::string unsaved;             // said when it ends and the disk has refused what the player did
  int width = 1280, height = 720;  // of the first window, or of the picture without one
  bool headless = false;           // no window and no loudspeaker, but real pictures
  float frameTime = 0;             // above 0: every frame takes exactly this long, however long it took
  uint64_t frames = 0;             // above 0: quits after so many
  int drawEvery = 1;               // 3: only every third frame is drawn; the game plays them all
};

// Runs the game to its end. An error that it throws in a frame is reported and the next frame goes on; one in every
// frame ends it. Returns what the process should return: 0, or 1 when there were errors, or it could not start or store
// something, which a notice in the window says, too.
int Run(Game& game, const Options& options);

// Leaves after the current frame.
void Quit();

// Hands memory that was freed back to the system. It takes a few milliseconds: call it only between two floors.
void TidyMemory();

// Seconds from the start to the start of this frame. Never scaled or stopped; the exact sum of all Delta.
double Now();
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
  Rect safe;                     // free of notches and rounded corners; pixels from the lower left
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
