#pragma once

// What happens by itself after a fight. Each exists only while it is under way.
namespace Dravo::Sim {

// The prizes of a beaten boss, coming out one by one.
struct Reveal {
  int room = 0;
  float t = -2.3f;                        // seconds; the first prize comes soon after 0
  bool prizes = false, flawless = false;  // flawless: the boss never wounded the rider, who gets more
};

// The coins that still lie in a cleared room.
struct GoldPull {
  int room = 0;
  float wait = 0;  // until they fly to the rider
};

}  // namespace Dravo::Sim
