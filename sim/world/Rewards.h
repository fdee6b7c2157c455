#pragma once

// What comes by itself when a fight is won. There is one of each only while it is on its way.
namespace Dravo::Sim {

// The prizes of a beaten boss, coming out one by one.
struct Reveal {
  int room = 0;
  float t = -2.3f;
  bool prizes = false, flawless = false;
};

// The coins that still lie in a cleared room.
struct GoldSweep {
  int room = 0;
  float wait = 0;
};

}  // namespace Dravo::Sim
