/*
 * Opens the pages that lie over the game and the title, and ties their buttons back to the flow of
 * the game. The lambdas handed to the pages capture this, so they read progress, savedRun and
 * world when a button is pressed, not when its page was opened. Loading screens and rides between
 * stops both pass through OpenGallopPage, which closes the other pages and builds the scene with
 * GallopOf; the next step waits in onArrival. OpenRoute needs session.stopsToPick to be filled
 * beforehand. What people say over the game goes through the one talk object.
 */
#include "view/shell/GameRoot.h"

#include <algorithm>
#include <functional>

#include "engine/App.h"
#include "engine/Scene.h"
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/enemies/Voss.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Marks.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/town/Sites.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLines.h"
#include "sim/world/World.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"
#include "view/pages/AlmanacPage.h"
#include "view/pages/DeedsPage.h"
#include "view/pages/GallopPage.h"
#include "view/pages/GraveyardPage.h"
#include "view/pages/HousePage.h"
#include "view/pages/PausePage.h"
#include "view/pages/QuestionPage.h"
#include "view/pages/RidersPage.h"
#include "view/pages/RoutePage.h"
#include "view/pages/RunEndedPage.h"
#include "view/pages/SettingsPage.h"
#include "view/pages/SplashPage.h"
#include "view/pages/ThanksPage.h"
#include "view/pages/TitlePage.h"
#include "view/pages/TownLedgerPage.h"
#include "view/pages/TownMapPage.h"

namespace Dravo::View {

// === The title

void GameRoot::OpenSplash() {
  pages->Open<SplashPage>([this] { ToTitle(runUnreadable ? Unreadable : ""); });
}

// The title page gets a snapshot of savedRun and of the town state for its looks, while its
// callbacks check again when they are pressed. An empty notice opens nothing on top.
void GameRoot::OpenTitle(const std::string& notice) {
  TitlePage::Options options;
  options.savedRun = savedRun.has_value();
  options.inTown = progress.tutorialDone && progress.place;
  // The flag is used up by the first title page; one that is opened later gets false.
  options.longOpening = std::exchange(longOpening, false);
  options.play = [this] {
    // The saved run comes first, then the tutorial, then the town. A rider with a camp goes on
    // from there even while tutorialDone is false.
    if (savedRun) return OpenLoading("Back on the Trail", {}, 2, [this] { ContinueRun(); });
    if (!progress.tutorialDone) return OpenTutorialLoading();
    OpenLoading("Dusty Hollow", {}, 2, [this] { EnterTown(); });
  };
  // The saved run is given up on arrival, not on the click, so it is still there while the page
  // rides.
  options.toTown = [this] { OpenLoading("Dusty Hollow", {}, 2, [this] { ForfeitSavedToTown(); }); };
  options.settings = [this] { OpenSettings(); };
  options.almanac = [this] { OpenAlmanac(); };
  options.deeds = [this] { OpenDeeds(); };
  options.quit = [] { Engine::Quit(); };
  pages->Open<TitlePage>(options);
  // Opened after the title page, so that the message lies on top of it.
  if (!notice.empty()) pages->Open<QuestionPage>(QuestionPage::Question{.title = "SAVED RIDE", .body = notice});
}

// === Runs

// The rider's picture: with his second hat he wears other clothes, too.
static std::string PictureOf(const HeroDef& hero, const std::function<bool(const std::string&)>& wears) {
  // The size is checked before hatOpts[1] is touched, so a hero with a single hat keeps his plain
  // sprite and wears is not called for him.
  return hero.sprite + (hero.hatOpts.size() > 1 && wears(hero.hatOpts[1]) ? "H2" : "");
}

// The rider of this run, of the saved one, or of the next, on his horse; into the last sunset his posse rides along.
static GallopScene GallopOf(const GameRoot& game, std::string stop) {
  // A world that is a town does not count as a run here: it falls through to the saved run and,
  // without one, to the rider chosen in progress.
  const World* world = game.world.get();
  GallopScene scene{.stop = std::move(stop), .startedAt = game.gallopBegan};
  if (world && !world->run.town) {
    scene.coat = Town::Coat(world->run.services);
    const auto& worn = world->player.relics;
    scene.riders = {PictureOf(*world->player.hero, [&](const std::string& hat) {
      return std::any_of(worn.begin(), worn.end(), [&](const RelicDef* relic) { return relic->id == hat; });
    })};
    scene.evening = world->Final();
    if (scene.evening && world->voss) {
      // The posse is added after the player, so riders holds more than one picture only on this
      // last ride. OpenThanks relies on that.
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
    // Before a run there are no relics to search, so the test ignores the hat it is given and
    // looks at the loadout: a 1 in slot 1 stands for the second hat.
    scene.riders = {PictureOf(hero, [&](const std::string&) { return game.progress.LoadoutOf(hero)[1] == 1; })};
  }
  return scene;
}

static void OpenGallopPage(GameRoot& game, GallopPage::Options options, std::string stop) {
  game.pages->CloseAll();
  // Must be set before GallopOf, which copies it into the scene as startedAt. Later scenes, such
  // as the one behind the end page, reuse the same start time.
  game.gallopBegan = Engine::Now();
  options.scene = GallopOf(game, std::move(stop));
  game.pages->Open<GallopPage>(std::move(options));
}

// One at a time: a second click on a button must not load twice.
static void OpenLoadingPage(GameRoot& game, GallopPage::Options options) {
  const GallopPage* before = game.pages->Find<GallopPage>();
  // A request that comes during a ride is dropped together with its onArrival. Once the ride has
  // arrived a new one may start. OpenGallop does not pass through this check.
  if (before && !before->Arrived()) return;
  Snd::Play("UiMove", 0.7f);
  OpenGallopPage(game, std::move(options), "desert");
}

// Nothing is loaded here: then runs on arrival. The callbacks given to it in these files end in
// StartWorld or ToTitle, which close the loading page.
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
  // With tutorialDone still false and no seed given, NewRun makes this run the tutorial.
  options.onArrival = [this] { NewRun({}); };
  OpenLoadingPage(*this, std::move(options));
}

static std::string LastWords(const World& world) {
  if (world.Final()) return "And so our riders rode off into the sunset...";
  return "Five bounties paid. The frontier is a little quieter tonight.";
}

// The ride to the next stop or, when to is null, the ride into the sunset after a victory. On
// arrival FinishGallop either advances the floor or shows the end, and it does nothing if the
// state is no longer Gallop.
void GameRoot::OpenGallop(const BiomeDef* to, float seconds) {
  GallopPage::Options options{.seconds = seconds, .canSkip = true, .onArrival = [this] { FinishGallop(); }};
  if (to) {
    options.title = to->name;
    for (const std::string& stop : world->run.path) options.stops.push_back(Content::BiomeByKey(stop).name);
    // Exactly one name for each floor up to the present one, counted from 0, before the
    // destination is added. On floor 2 that makes three names, and to becomes the fourth.
    options.stops.resize(size_t(world->run.floor) + 1);
    options.stops.push_back(to->name);
    options.stopCount = progress.LastStage() + 1;
  } else {
    options.title = "Into the sunset", options.subtitle = LastWords(*world);
  }
  OpenGallopPage(*this, std::move(options), to ? to->key : "");
}

// === After a run

void GameRoot::OpenEnd(bool victory) {
  // Needs EndRun to have gone before, as ShowEnd sees to, because Settle works out the lastPapers
  // shown here.
  pages->Open<RunEndedPage>(
      RunResult(*world, victory, progress.LastStage() + 1, lastPapers), GallopOf(*this, world->run.biomeKey),
      [this] { LeaveEnd(); },
      [this] {
        if (!endLeaving) ToTitle();  // else the player is on his way to town, and unlocks are announced over this page
      });
}

void GameRoot::OpenThanks() {
  GallopScene scene = GallopOf(*this, {});  // the landscape, which goes on behind the words
  // Without a posse the landscape stays that of the last stop. With one, stop remains empty, as it
  // was during the ride into the sunset.
  if (scene.riders.size() < 2) scene.stop = world->run.biomeKey;
  const ThanksPage::Background last{"Into the sunset", LastWords(*world), std::move(scene)};
  pages->Open<ThanksPage>(last, [this] { LeaveEnd(); });
}

// === The hole in the black screen

void GameRoot::Iris(float target, float seconds, std::optional<Vec2> middle, std::optional<float> from) {
  iris->Start(target, seconds, middle, from);
}

// === To choose a rider and the next stop

void GameRoot::OpenHeroSelect() {
  // The trail start can be reported again while the page is open; a second page must not be
  // stacked on the first.
  if (pages->Find<RidersPage>()) return;
  RidersPage::Actions actions;
  actions.save = [this] { SaveProgress(progress); };
  actions.rideOut = [this] { NewRun({}); };
  actions.switchRider = [this] {
    // The rider is read from progress at the moment of the call, so the choice has to be written
    // there first. SwitchTownHero then builds the town anew, which closes this page too, and puts
    // the new rider where the old one stood.
    const HeroDef& rider = Content::Hero(progress.rider);
    SwitchTownHero(rider, progress.LoadoutOf(rider));
  };
  pages->Open<RidersPage>(progress, actions);
}

// The trail is empty without a world and in the tutorial. In town the path stays empty, so here
// becomes Home, yet a bounty is still marked. On a run, here is the last key of the path.
TrailMap::Trail GameRoot::CurrentTrail() const {
  TrailMap::Trail trail;
  if (!world || ConstWorld().run.tutorial) return trail;
  if (!ConstWorld().run.town) trail.path = ConstWorld().run.path;
  if (const BiomeDef* stop = BountyBiome(ConstWorld())) trail.bounty = stop->key;
  trail.here = trail.path.empty() ? std::string(TrailMap::Home) : trail.path.back();
  return trail;
}

void GameRoot::OpenRoute() {
  RoutePage::Offer offer{.stops = session.stopsToPick, .trail = CurrentTrail()};
  for (const BiomeDef* stop : session.stopsToPick) offer.trail.options.push_back(stop->key);
  // A separate copy for the pickable test, since offer is moved into the page below and the test
  // has to outlive it.
  const std::vector<std::string> offered = offer.trail.options;
  offer.trail.pickable = [offered](const std::string& key) { return Has(offered, key); };
  offer.trail.known = [this](const std::string& key) { return HasSeen(progress, "biome:" + key); };
  offer.bountyStop = BountyBiome(ConstWorld());
  if (offer.bountyStop) offer.bounty = Content::FindEnemy(ConstWorld().run.bounty);
  offer.leadsToBounty = [this](const BiomeDef& stop) { return LeadsToBounty(ConstWorld(), stop); };
  // The number is an index into session.stopsToPick, whose order the options share. PickRoute
  // ignores it when it is out of range or the state is no longer Route.
  pages->Open<RoutePage>(progress, std::move(offer), [this](int stop) { PickRoute(stop); });
}

// === In town

namespace {

// Where the sheriff stands, who comments on a bounty that was taken.
Vec2 SheriffOf(const WorldState& world) {
  for (const Npc* n : world.npcs) {
    if (n->kind == Interact::Town && n->of == Town::House::Sheriff) return n->pos;
  }
  // Without a sheriff among the townspeople the words appear at the player instead.
  return world.player.pos;
}

}  // namespace

// The argument house matters for the House page only. The actions go to the ledger and the house;
// the graveyard and the map get nothing but progress.
void GameRoot::OpenTownPage(TownMenuEvent::Page page, const std::string& house) {
  const TownActions actions{
      .save = [this] { SaveProgress(progress); },
      .onBountyTaken =
          [this](const std::string& boss) {
            // Talk text has the form "speaker|words", so the owner's name and the bar come before
            // the line.
            const std::string words = std::string(Town::Get(Town::House::Sheriff).owner) + "|";
            OpenTalk(words + std::string(Town::OnBounty(boss)), SheriffOf(ConstWorld()));
          },
      .onWorkStarted = [this] { Town::WorkStarted(*world); },
  };
  switch (page) {
    case TownMenuEvent::Graveyard:
      pages->Open<GraveyardPage>(progress);
      break;
    case TownMenuEvent::Map:
      pages->Open<TownMapPage>(progress);
      break;
    case TownMenuEvent::Ledger:
      pages->Open<TownLedgerPage>(progress, actions);
      break;
    case TownMenuEvent::House:
      pages->Open<HousePage>(progress, Town::Get(house), actions);
      break;
  }
}

// === Menus that open over the game and over the title

bool GameRoot::Paused() const {
  return pages->Find<PausePage>() != nullptr;
}

void GameRoot::OpenPause() {
  hud->mapPinned = false;
  const RunState& run = ConstWorld().run;
  PausePage::Options options{.town = run.town, .tutorial = run.tutorial, .devMode = progress.devMode};
  // The camp comes from the saved run, not from the present floor, because a continued ride starts
  // there. A saved floor of 2 is shown as camp 3.
  if (savedRun) {
    options.camp = Content::BiomeByKey(savedRun->biomeKey).name;
    options.campNumber = savedRun->floor + 1;
  }
  options.settings = [this] { OpenSettings(); };
  options.almanac = [this] { OpenAlmanac(); };
  options.deeds = [this] { OpenDeeds(); };
  options.forfeit = [this] { Forfeit(); };
  options.title = [this] { ToTitle(); };
  pages->Open<PausePage>(options);
}

// The mode must change before ApplyCheatRules reads it. Switching it on during a run marks that
// run as cheated for good; switching it off leaves the mark and lets the run write into a copy of
// the progress.
void GameRoot::ToggleDevMode() {
  SetDevMode(progress, !progress.devMode);
  ApplyCheatRules();
  if (!progress.devMode) god = oneShot = autoplay = false;  // the cheats end with it
  Snd::Play(progress.devMode ? "StingLevel" : "UiBack", 0.9f, 1, 0);
}

void GameRoot::DeleteProgress() {
  ResetProgress(progress);
  ClearRun();
  // Otherwise unlocks of the deleted progress would still be announced.
  unlockQueue.clear();
  Snd::Play("UiConfirm", 0.8f);
  state = State::Title;  // so that ToTitle does not store the progress of this town
  ToTitle();
  // Opened after ToTitle, which closes all pages and would take this message with them.
  pages->Open<QuestionPage>(QuestionPage::Question{
      .title = "Save file deleted", .body = "The trail is new again. Start Game begins with the tutorial."});
}

void GameRoot::OpenAlmanac() {
  pages->Open<AlmanacPage>(
      progress, [this](const std::string& key) { RemoveBadge(key); }, CurrentTrail());
}

void GameRoot::OpenDeeds() {
  pages->Open<DeedsPage>(progress, [this](const std::string& key) { RemoveBadge(key); });
}

// Removes the "new" badge of something that was unlocked.
void GameRoot::RemoveBadge(const std::string& key) {
  // Saves only if there was a badge to erase, so looking at the same entry again writes nothing.
  if (progress.fresh.erase(key)) SaveMarks(progress);
}

void GameRoot::OpenSettings() {
  SettingsPage::Actions actions{.toggleDevMode = [this] { ToggleDevMode(); },
                                .deleteSave = [this] { DeleteProgress(); }};
  // Without a touch pad the action stays unset.
  if (touchPad) {
    actions.editTouchControls = [this] {
      // The pages are hidden, not closed, so the settings are back as they were when editing ends.
      pages->Show(false);
      touchPad->BeginEdit([this] { pages->Show(true); });
    };
  }
  pages->Open<SettingsPage>(actions);
}

// === What is said over the game

namespace {

constexpr Vec2 HeadOffset{0, 0.8f};  // from the feet of a speaker

}  // namespace

// Returns true if a talk was open when its update began, even if that update closes it. Animate
// runs in either case.
bool GameRoot::UpdateTalk() {
  talk->Hide(hud->mapOpen);
  talk->Animate();
  if (!talk->open) return false;
  talk->Update();
  return true;
}

void GameRoot::OpenTalk(std::string_view words, Vec2 at) {
  // A speaker at (3, 2) gets his words at (3, 2.8).
  talk->Show(words, at + HeadOffset);
}

// Empty while nobody talks, which callers also use as the test for an open talk.
std::optional<Vec2> GameRoot::TalkFocus() const {
  return talk->open ? std::optional(talk->focus) : std::nullopt;
}

void GameRoot::Narrate(std::string_view line) {
  // An empty line is the signal that the narration is over.
  line.empty() ? talk->EndNarration() : talk->Narrate(line);
}

}  // namespace Dravo::View
