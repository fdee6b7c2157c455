#pragma once

// What happens by itself after a fight. Each exists only while it is under way.
namespace Dravo::Sim {

// The prizes of a beaten boss, coming out one by one.
struct Reveal {
  int room = 0;
  float t = -2.3f;
  bool prizes = false, flawless = false;
};

// The coins that still lie in a cleared room.
struct GoldPull {
  int room = 0;
  float wait = 0;
};

}  // namespace Dravo::Sim
