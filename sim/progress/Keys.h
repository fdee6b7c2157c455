#pragma once
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Progress.h"

// How progress is stored: one row for each key, used for writing, reading and deleting.
namespace Dravo::Sim {

enum class KeyKind {
  Earned,  // not written in developer mode
  Chosen,  // written always
  Lasts,   // written always, and kept when the player deletes all progress
};

// Hands each row to each(key, KeyKind, field). Fields are numbers and flags, stored as whole numbers, or anything else
// that ToText and FromText know.
template <class Each>
void EachKey(Progress& p, const Each& each) {
  using enum KeyKind;
  each("dev.mode", Lasts, p.devMode);
  each("difficulty", Lasts, p.difficulty);
  each("tutorial.done", Chosen, p.tutorialDone);
  each("hero", Chosen, p.rider);
  each("best", Earned, p.best);
  each("bestSeed", Earned, p.bestSeed);
  each("run.settled", Chosen, p.settled);
  each("run.earned", Earned, p.earned);
  each("quest.hailed", Chosen, p.knownQuest);
  for (const HeroDef& rider : Content::Heroes) each("loadout." + rider.id, Chosen, p.loadouts[rider.id]);

  each("meta.beaten", Earned, p.beaten);
  each("meta.herowins", Earned, p.heroWins);
  each("meta.log", Earned, p.log);
  each("meta.deeds", Earned, p.deedsDone);
  each("meta.enemykills", Earned, p.enemyKills);
  each("meta.stats", Earned, p.stats);
  each("meta.fresh", Chosen, p.fresh);
  each("meta.seen", Earned, p.seen);

  each("town.dollars", Earned, p.papers);
  each("town.spent", Earned, p.spent);
  each("town.bought", Earned, p.bought);
  each("town.offers", Earned, p.offers);
  each("town.lastoffers", Earned, p.lastOffers);
  each("town.accepted", Earned, p.accepted);
  each("town.stillopen", Earned, p.stillOpen);
  each("town.missed", Earned, p.missedWarn);
  each("town.pendingboss", Earned, p.pendingBoss);
  each("town.pendingreward", Earned, p.pendingPapers);
  each("town.met", Earned, p.met);
  each("town.krell", Earned, p.krellProof);
  each("town.sheriffmet", Earned, p.sheriffMet);
  each("town.sheriffpaid", Earned, p.sheriffPaid);
  each("town.arrived", Earned, p.arrived);
  each("town.place", Earned, p.place);
  each("town.lastrun", Earned, p.lastRun);
  each("town.remarks", Earned, p.remarks);
  each("town.deaths", Earned, p.deaths);
  each("town.built", Earned, p.built);
  each("town.tier", Earned, p.tier);
  each("town.work", Earned, p.work);
  each("town.newbuilt", Earned, p.newBuilt);
  each("town.newtier", Earned, p.newTier);
  each("town.ledger", Earned, p.ledgerSeen);
  each("town.purse", Earned, p.purseFilled);
  each("town.runs", Earned, p.oldRuns);
}

std::string ToText(const std::string& text);
std::string ToText(const Names& ids);
std::string ToText(const NameSet& ids);
std::string ToText(const Counts& counts);
std::string ToText(const Lines& lines);
std::string ToText(const Loadout& loadout);
std::string ToText(const std::optional<Vec2>& place);
std::string ToText(RideEnd end);
// These replace the whole value. What does not parse is left out.
void FromText(std::string_view text, std::string& value);
void FromText(std::string_view text, Names& ids);
void FromText(std::string_view text, NameSet& ids);
void FromText(std::string_view text, Counts& counts);
void FromText(std::string_view text, Lines& lines);
void FromText(std::string_view text, Loadout& loadout);
void FromText(std::string_view text, std::optional<Vec2>& place);
void FromText(std::string_view text, RideEnd& end);

// Removes ids that the game does not know, and brings numbers back into range: an older or damaged store may hold
// anything. Call it after every reading.
void Repair(Progress& p);

}  // namespace Dravo::Sim
