#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "sim/base/Rng.h"
#include "sim/progress/Progress.h"
#include "sim/town/Town.h"

// What the town asks of the player, and what its people say to him.
namespace Dravo::Sim::Town {

struct Quest {
  std::string key;  // another one is a new quest
  std::string title, subtitle;
};
std::optional<Quest> NextQuest(const Progress& p);  // none: nothing is left to do

// An owner's words when nothing is more urgent, and what he says once about each step that his house has grown.
// Saying something may use it up, so store the progress afterwards.
std::string_view Greeting(Progress& p, const Building& house, std::string_view hero);
std::string_view TierNews(const Progress& p, std::string_view building);

// About the last ride. Who has something to say, an owner by his building or a rider by "hero:" and his id, is drawn
// when it ends; each says it once.
void DrawRemarks(Progress& p, RideEnd how, Rng& rng);
std::string_view Remark(Progress& p, std::string_view key);

// The sheriff about posters.
std::string OnMissed(const Progress& p, std::string_view boss);
std::string_view OnBounty(std::string_view boss);
std::string_view PosterName(std::string_view boss);  // "That one": nobody knows him

}  // namespace Dravo::Sim::Town
