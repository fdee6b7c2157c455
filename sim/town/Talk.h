#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "sim/base/Rng.h"
#include "sim/content/Town.h"
#include "sim/progress/Progress.h"

// What the town asks of the player, and what its people say to him.
namespace Dravo::Sim::Town {

struct Quest {
  std::string key;  // tells quests apart
  std::string title, subtitle;
};
std::optional<Quest> NextQuest(const Progress& p);  // none: nothing is left to do

// What an owner says when he is spoken to. TierNews is about the last extension of his house; empty: there was none.
// Greeting may use up a remark, so store the progress afterwards.
std::string_view Greeting(Progress& p, const Building& house, std::string_view hero);
std::string_view TierNews(const Progress& p, std::string_view building);

// Remarks about the last run. DrawRemarks chooses, when the run ends, who has one. Remark returns it once. The key is
// an owner's building, or "hero:" and a rider's id.
void DrawRemarks(Progress& p, RideEnd how, Rng& rng);
std::string_view Remark(Progress& p, std::string_view key);

// What the sheriff says about a boss whom the last run missed.
std::string OnMissed(const Progress& p, std::string_view boss);
std::string_view PosterName(std::string_view boss);  // "That one" for an unknown id

}  // namespace Dravo::Sim::Town
