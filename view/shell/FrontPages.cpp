#include <algorithm>
#include <functional>

#include "engine/App.h"
#include "engine/Scene.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/progress/Growth.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"
#include "view/pages/Menus.h"
#include "view/pages/RunEnded.h"
#include "view/pages/Splash.h"
#include "view/pages/Thanks.h"
#include "view/pages/TitlePage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

// === The title, and the ways from it

void GameRoot::OpenSplash() {
  pages->Open<SplashPage>([this] { ToTitle(runSpoiled ? Unreadable : ""); });
}

void GameRoot::OpenTitle(const std::string& notice) {
  TitlePage::Ways ways;
  ways.savedRide = savedRun.has_value();
  ways.beenHere = progress.tutorialDone;
  ways.night = std::exchange(longOpening, false);
  ways.play = [this] {
    if (savedRun) return OpenLoading("Back on the Trail", {}, 2, [this] { ContinueRun(); });
    if (!progress.tutorialDone) return OpenTutorialLoading();
    OpenLoading("Dusty Hollow", {}, 2, [this] { EnterTown(); });
  };
  ways.toTown = [this] { OpenLoading("Dusty Hollow", {}, 2, [this] { ForfeitSavedToTown(); }); };
  ways.settings = [this] { OpenSettings(); };
  ways.ledger = [this] { OpenLedger(); };
  ways.deeds = [this] { OpenDeeds(); };
  ways.quit = [] { Engine::Quit(); };
  pages->Open<TitlePage>(ways);
  if (!notice.empty()) pages->Open<QuestionPage>(QuestionPage::Words{.title = "SAVED RIDE", .body = notice});
}

// === Rides

// By his picture: the second hat is worn with an outfit of its own.
static std::string Dressed(const HeroDef& hero, const std::function<bool(const std::string&)>& wears) {
  return hero.sprite + (hero.hatOpts.size() > 1 && wears(hero.hatOpts[1]) ? "H2" : "");
}

// The hero's horse, and who rides with him into the last evening.
static Crossing CrossingOf(const GameRoot& game, std::string land) {
  const World* world = game.world.get();
  Crossing how{.land = std::move(land), .since = game.rideBegan};
  if (world && !world->run.town) {
    how.coat = Town::Coat(world->run.services);
    const auto& worn = world->player.relics;
    how.riders = {Dressed(*world->player.hero, [&](const std::string& hat) {
      return std::any_of(worn.begin(), worn.end(), [&](const RelicDef* relic) { return relic->id == hat; });
    })};
    how.evening = world->Final();
    if (how.evening && world->voss) {
      for (const Ally* friendly : world->voss->posse) how.riders.push_back(Content::Hero(friendly->heroId).sprite);
    }
  } else if (game.savedRun) {
    how.coat = Town::Coat({game.savedRun->services.begin(), game.savedRun->services.end()});
    const auto& worn = game.savedRun->relics;
    how.riders = {Dressed(Content::Hero(game.savedRun->hero), [&](const std::string& hat) {
      return std::find(worn.begin(), worn.end(), hat) != worn.end();
    })};
  } else {
    how.coat = Town::Coat(game.progress.bought);
    const HeroDef& hero = Content::Hero(game.progress.rider);
    how.riders = {Dressed(hero, [&](const std::string&) { return game.progress.LoadoutOf(hero)[1] == 1; })};
  }
  return how;
}

static void SetOut(GameRoot& game, RidePage::Way way, std::string land) {
  game.pages->CloseAll();
  game.rideBegan = Engine::Now();
  way.land = CrossingOf(game, std::move(land));
  game.pages->Open<RidePage>(std::move(way));
}

// One at a time: a second click on a button finds the first one on its way.
static void Load(GameRoot& game, RidePage::Way way) {
  const RidePage* before = game.pages->Find<RidePage>();
  if (before && !before->Arrived()) return;
  Snd::Play("UiMove", 0.7f);
  SetOut(game, std::move(way), "desert");
}

void GameRoot::OpenLoading(const std::string& place, const std::string& sub, float seconds,
                           std::function<void()> then) {
  Load(*this, {.title = place, .sub = sub, .seconds = seconds, .arrive = std::move(then)});
}

void GameRoot::OpenTutorialLoading() {
  RidePage::Way way{.title = "Learning the Ropes", .sub = "A day's ride short of Dusty Hollow", .seconds = 12};
  way.story =
      "They say Two-Bit Krell robs every rider on this road. You have been tracking him for a while, and at last you "
      "have come upon his camp. You have a feeling your paths will cross soon...";
  way.canCut = true;
  way.arrive = [this] { NewRun({}); };
  Load(*this, std::move(way));
}

// Whoever rides home does so in the last light, wherever he comes from.
static constexpr char EveningLand[] = "outskirts";

static std::string LastWords(const World& world) {
  if (world.Final()) return "And so our riders rode off into the sunset...";
  return "Five bounties paid. The frontier is a little quieter tonight.";
}

void GameRoot::OpenRide(const BiomeDef* to, float seconds) {
  RidePage::Way way{.seconds = seconds, .canCut = true, .arrive = [this] { FinishRide(); }};
  if (to) {
    way.title = to->name;
    for (const std::string& stop : world->run.path) way.stops.push_back(Content::BiomeByKey(stop).name);
    way.stops.resize(size_t(world->run.floor) + 1);
    way.stops.push_back(to->name);
    way.stopCount = progress.LastStage() + 1;
  } else {
    way.title = "Into the sunset", way.sub = LastWords(*world);
    way.intoDark = false;  // the land goes on behind the next page
  }
  SetOut(*this, std::move(way), to ? to->key : EveningLand);
}

// === The end of a run

void GameRoot::OpenEnd(bool victory) {
  pages->Open<RunEndedPage>(
      RunResult(*world, victory, progress.LastStage() + 1, lastPapers), CrossingOf(*this, EveningLand),
      [this] { LeaveEnd(); },
      [this] {
        if (!endLeaving) ToTitle();  // on the way to town, with cards over this page
      });
}

void GameRoot::OpenThanks() {
  const ThanksPage::Ride last{"Into the sunset", LastWords(*world), CrossingOf(*this, EveningLand)};
  pages->Open<ThanksPage>(last, [this] { LeaveEnd(); });
}

// === Over the game

// The fight waits until the player has seen enough of the card.
bool GameRoot::CardWaits() const {
  return introT > 0 && introT < 1.6f && ConstWorld().introWait;
}

void GameRoot::BossEntrance(float dt) {
  bool waits = false;
  if (introT > 0) {
    introT -= dt;
    if (world->introWait) {
      introT = std::max(introT, 0.4f);
      feel.focusT = std::max(feel.focusT, 0.45f);
      waits = CardWaits();
      const bool gone = !world->boss || world->boss->dead;
      if (waits && (gone || (OwnerId() == Card && UiKit::ContinuePressed()))) world->introWait = false;
    }
  }
  if (introT <= 0 || state != State::Play) bossCard->Hide();
  bossCard->Update(waits);
}

void GameRoot::Iris(float target, float seconds, std::optional<Vec2> middle, std::optional<float> from) {
  iris->To(target, seconds, middle, from);
}

}  // namespace Dravo::View
