/*
 * Answers when the player uses someone in town. UseTownNpc sends graves to the graveyard menu,
 * riders to MeetRider and the rest to MeetOwner, which may give directions, news or a greeting
 * before it opens the menu of the house by an event. News to be told once is struck from Progress
 * as it is spoken. The talked flag silences repeated greetings and turns an owner's prompt into
 * the action of the house.
 */
#include "sim/town/Owners.h"

#include <algorithm>

#include "sim/content/HeroDef.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Scenes.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLife.h"
#include "sim/town/TownLines.h"
#include "sim/world/World.h"

// Talking to owners and riders in town, and reading the gravestones.
namespace Dravo::Sim::Town {
namespace {

// A rider first introduces himself. Later he has a remark about the last run, or says one of his three lines in turn.
void MeetRider(World& w, Npc& n) {
  Progress& p = *w.progress;
  const std::string key = "hero:" + std::string(n.of);
  const RiderWords* words = WordsOfRider(n.of);
  // insert comes first in the condition, so a rider without words of his own counts as met too.
  if (p.met.insert(key).second && words) {
    w.Talk(n, n.name, words->meet);
  } else if (const std::string_view remark = Remark(p, key); !remark.empty()) {
    w.Talk(n, n.name, remark);
  } else {
    w.Talk(n, n.name, words ? words->bar[size_t(n.uses) % words->bar.size()] : "Let's ride.");
    ++n.uses;
  }
  n.talked = true;
  if (!n.roam) return;
  n.waitT = 5;
  n.to = n.pos;
  n.face = Normalized(w.player.pos - n.pos);
}

void PayPending(World& w, const Npc& n) {
  Progress& p = *w.progress;
  // Sum and name are copied before the fields are cleared, as the speech needs both.
  const int owed = p.pendingPapers;
  const std::string boss(PosterName(p.pendingBoss));
  p.papers += owed;
  p.pendingPapers = 0;
  p.pendingBoss.clear();
  w.Talk(n, n.name,
         "Well, I'll be. " + boss + " won't trouble decent folk again. The county owes you, and the county pays: " +
             std::to_string(owed) + " paper dollar" + (owed == 1 ? "" : "s") + ", as promised.");
}

void SpeakOfMissed(World& w, const Npc& n) {
  Progress& p = *w.progress;
  p.missedWarn = false;
  p.remarks.erase(std::string(House::Sheriff));
  w.Talk(n, n.name, OnMissed(p, p.stillOpen));
}

// What the sheriff has to say before he shows his board. Returns whether a scene has begun instead.
bool SheriffFirst(World& w, Npc& n) {
  const Progress& p = *w.progress;
  // Both are read before PayPending sets the debt to 0. If both hold, the payment is spoken of now
  // and the warning stays set for a later talk.
  const bool owes = p.pendingPapers > 0, missed = p.missedWarn && !p.stillOpen.empty();
  if (owes) {
    PayPending(w, n);
  } else if (missed) {
    SpeakOfMissed(w, n);
  }
  const bool leads = SheriffNews(w);
  n.talked |= owes || missed || leads;
  return leads;
}

void MeetOwner(World& w, Npc& n) {
  Progress& p = *w.progress;
  const Building* house = Find(n.of);
  if (!house) return;
  const bool sheriff = house->id == House::Sheriff;
  // While this quest lasts, an owner who has directions gives only those: no greeting and no menu.
  if (SheriffQuest(p)) {
    if (sheriff && !w.town->escort) {
      n.talked = true;
      return StartSheriffWelcome(w);
    }
    if (const Id way = WordsOfOwner(house->id)->wayToSheriff; !way.empty()) return w.Talk(n, n.name, way);
  }
  if (sheriff && SheriffFirst(w, n)) return;

  // For the sheriff && stops before erase, so his entry stays. For others it is struck even if
  // TierNews has nothing to say, and the usual greeting may follow.
  const bool grown = !sheriff && p.newTier.erase(std::string(house->id)) > 0;
  const std::string_view news = grown ? TierNews(p, house->id) : Id{};
  if (!news.empty()) {
    p.met.emplace(house->id);
    w.Talk(n, n.name, news);
  } else if (!n.talked) {
    w.Talk(n, n.name, Greeting(p, *house, w.player.hero->id));
  }
  n.talked = true;
  w.Emit(TownMenuEvent{TownMenuEvent::House, std::string(house->id)});
}

}  // namespace

std::string TownPrompt(const Npc& n) {
  if (n.kind == Interact::Graves) return "[E] Read the stones: see your old adventures";
  const Building* house = n.kind == Interact::Town && n.talked ? Find(n.of) : nullptr;
  return "[E] " + (house ? std::string(house->action) : "Talk to " + n.name);
}

void UseTownNpc(World& w, Npc& n) {
  if (n.kind == Interact::Graves) return w.Emit(TownMenuEvent{TownMenuEvent::Graveyard});
  if (n.kind == Interact::Hero) return MeetRider(w, n);
  MeetOwner(w, n);
}

}  // namespace Dravo::Sim::Town
