/*
 * Opens the pages around a run: splash, title, loading, the gallop between stops, the end and the
 * thanks. Pages get data and callbacks, so what follows a choice or an arrival is decided here.
 * Rides share one path: the options are filled first, then OpenGallopPage closes all pages,
 * restarts the gallop's clock and adds the picture from GallopOf. The end pages take the same
 * picture but leave the clock alone, so that the landscape goes on.
 */
#include <algorithm>
#include <functional>

#include "engine/App.h"
#include "engine/Scene.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/enemies/Voss.h"
#include "sim/progress/Growth.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"
#include "view/pages/GallopPage.h"
#include "view/pages/QuestionPage.h"
#include "view/pages/RunEndedPage.h"
#include "view/pages/SplashPage.h"
#include "view/pages/ThanksPage.h"
#include "view/pages/TitlePage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

// === The title

void GameRoot::OpenSplash() {
  // runUnreadable is read when the splash calls back, not when it opens.
  pages->Open<SplashPage>([this] { ToTitle(runUnreadable ? Unreadable : ""); });
}

void GameRoot::OpenTitle(const std::string& notice) {
  TitlePage::Options options;
  options.savedRide = savedRun.has_value();
  options.inTown = progress.tutorialDone && progress.place;
  options.longOpening = std::exchange(longOpening, false);
  options.play = [this] {
    // The order matters: a saved ride goes before everything, then the tutorial while it is not
    // done, and only then the town. savedRun is looked up at the click, not when the title opened.
    if (savedRun) return OpenLoading("Back on the Trail", {}, 2, [this] { ContinueRun(); });
    if (!progress.tutorialDone) return OpenTutorialLoading();
    OpenLoading("Dusty Hollow", {}, 2, [this] { EnterTown(); });
  };
  options.toTown = [this] { OpenLoading("Dusty Hollow", {}, 2, [this] { ForfeitSavedToTown(); }); };
  options.settings = [this] { OpenSettings(); };
  options.almanac = [this] { OpenAlmanac(); };
  options.deeds = [this] { OpenDeeds(); };
  options.quit = [] { Engine::Quit(); };
  pages->Open<TitlePage>(options);
  // Opened after the title, so that the notice lies on top of it.
  if (!notice.empty()) pages->Open<QuestionPage>(QuestionPage::Question{.title = "SAVED RIDE", .body = notice});
}

// === Rides

// The rider's picture: with his second hat he wears other clothes, too.
static std::string PictureOf(const HeroDef& hero, const std::function<bool(const std::string&)>& wears) {
  // The size is tested first, as a hero may have fewer than two hats. With hats A and B, wearing B
  // adds "H2" to the sprite's name, and wearing A adds nothing.
  return hero.sprite + (hero.hatOpts.size() > 1 && wears(hero.hatOpts[1]) ? "H2" : "");
}

// The rider of this ride, of the saved one, or of the next, on his horse; into the last sunset his posse rides along.
static GallopScene GallopOf(const GameRoot& game, std::string stop) {
  const World* world = game.world.get();
  GallopScene scene{.stop = std::move(stop), .startedAt = game.gallopBegan};
  // A world that is the town is no ride; it falls through to the saved run or, without one, to the
  // rider and horse in the progress.
  if (world && !world->run.town) {
    scene.coat = Town::Coat(world->run.services);
    const auto& worn = world->player.relics;
    scene.riders = {PictureOf(*world->player.hero, [&](const std::string& hat) {
      return std::any_of(worn.begin(), worn.end(), [&](const RelicDef* relic) { return relic->id == hat; });
    })};
    scene.evening = world->Final();
    if (scene.evening && world->voss) {
      for (const Ally* friendly : world->voss->posse) scene.riders.push_back(Content::Hero(friendly->heroId).sprite);
    }
  } else if (game.savedRun) {
    scene.coat = Town::Coat({game.savedRun->services.begin(), game.savedRun->services.end()});
    const auto& worn = game.savedRun->relics;
    scene.riders = {PictureOf(Content::Hero(game.savedRun->hero), [&](const std::string& hat) {
      return std::find(worn.begin(), worn.end(), hat) != worn.end();
    })};
  } else {
    scene.coat = Town::Coat(game.progress.bought);
    const HeroDef& hero = Content::Hero(game.progress.rider);
    // No ride has begun, so no relics can be searched. The loadout tells instead: its entry 1 is
    // the hat, and the value 1 there is the second one.
    scene.riders = {PictureOf(hero, [&](const std::string&) { return game.progress.LoadoutOf(hero)[1] == 1; })};
  }
  return scene;
}

static void OpenGallopPage(GameRoot& game, GallopPage::Options options, std::string stop) {
  game.pages->CloseAll();
  // Before GallopOf, which copies this time into the scene; set later, the new page would go on
  // from the previous gallop's start.
  game.gallopBegan = Engine::Now();
  options.scene = GallopOf(game, std::move(stop));
  game.pages->Open<GallopPage>(std::move(options));
}

// One at a time: a second click on a button must not load twice.
static void OpenLoadingPage(GameRoot& game, GallopPage::Options options) {
  // A page that has arrived no longer blocks: its callback may lead to another loading page.
  const GallopPage* before = game.pages->Find<GallopPage>();
  if (before && !before->Arrived()) return;
  Snd::Play("UiMove", 0.7f);
  OpenGallopPage(game, std::move(options), "desert");
}

void GameRoot::OpenLoading(const std::string& place, const std::string& sub, float seconds,
                           std::function<void()> then) {
  OpenLoadingPage(*this, {.title = place, .subtitle = sub, .seconds = seconds, .onArrival = std::move(then)});
}

void GameRoot::OpenTutorialLoading() {
  GallopPage::Options options{
      .title = "Learning the Ropes", .subtitle = "A day's ride short of Dusty Hollow", .seconds = 12};
  options.story =
      "They say Two-Bit Krell robs every rider on this road. You have been tracking him for a while, and at last you "
      "have come upon his camp. You have a feeling your paths will cross soon...";
  options.canSkip = true;
  options.onArrival = [this] { NewRun({}); };
  OpenLoadingPage(*this, std::move(options));
}

static std::string LastWords(const World& world) {
  if (world.Final()) return "And so our riders rode off into the sunset...";
  return "Five bounties paid. The frontier is a little quieter tonight.";
}

void GameRoot::OpenGallop(const BiomeDef* to, float seconds) {
  GallopPage::Options options{.seconds = seconds, .canSkip = true, .onArrival = [this] { FinishGallop(); }};
  if (to) {
    options.title = to->name;
    for (const std::string& stop : world->run.path) options.stops.push_back(Content::BiomeByKey(stop).name);
    // Exactly floor + 1 names stay before the next stop is added. On floor 2 that makes three, and
    // the new stop is the fourth; a longer path is cut, a shorter one filled with empty names.
    options.stops.resize(size_t(world->run.floor) + 1);
    options.stops.push_back(to->name);
    options.stopCount = progress.LastStage() + 1;
  } else {
    options.title = "Into the sunset", options.subtitle = LastWords(*world);
  }
  OpenGallopPage(*this, std::move(options), to ? to->key : "");
}

// === The end of a run

void GameRoot::OpenEnd(bool victory) {
  pages->Open<RunEndedPage>(
      RunResult(*world, victory, progress.LastStage() + 1, lastPapers), GallopOf(*this, world->run.biomeKey),
      [this] { LeaveEnd(); },
      [this] {
        if (!endLeaving) ToTitle();  // else the rider is on his way to town, and unlocks are announced over this page
      });
}

void GameRoot::OpenThanks() {
  GallopScene scene = GallopOf(*this, {});  // the landscape, which goes on behind the words
  // A lone rider gets the landscape of the floor where the run ended; with a posse, the stop stays
  // as it was passed.
  if (scene.riders.size() < 2) scene.stop = world->run.biomeKey;
  const ThanksPage::Background last{"Into the sunset", LastWords(*world), std::move(scene)};
  pages->Open<ThanksPage>(last, [this] { LeaveEnd(); });
}

// === Over the game

void GameRoot::Iris(float target, float seconds, std::optional<Vec2> middle, std::optional<float> from) {
  iris->Start(target, seconds, middle, from);
}

}  // namespace Dravo::View
