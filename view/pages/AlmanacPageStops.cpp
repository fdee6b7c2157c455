/*
 * Draws the trail map with a sheet of notes beside it about the selected stop. AddTrail chooses
 * the stop, builds the map and hands the sheet to AddStopNotes, which fills it from top to bottom.
 * The helpers share one Notes cursor, whose y says where the next thing goes, so they have to run
 * in the order in which their parts appear. A pick on the map stores the new stop and calls
 * Rebuild, so selectedStop carries the choice from one build to the next. What the record does not
 * show as met or won is drawn dark, locked or as a question mark.
 */
#include <algorithm>

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Marks.h"
#include "view/base/Snd.h"
#include "view/pages/AlmanacPage.h"
#include "view/pages/Killers.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Height = 740, Margin = 34, NotesWidth = 556;
constexpr Color UnseenColor{0.2f, 0.14f, 0.1f, 0.5f};

// A sheet of paper that is filled from top to bottom.
struct Notes {
  Node& paper;
  float width;   // between the margins
  float y = 22;  // where the next line goes

  Text& AddLine(std::string text, const Lettering& type, float h, Align align = Align::MiddleCentre) {
    Text& line = WritePlain(paper, std::move(text), type, At(Margin, y, width, h), align);
    // Small lettering keeps its own size as the minimum: size 30 gets 14, size 12 would get 12.
    line.minSize = std::min(type.size, 14);
    y += h;
    return line;
  }
  void AddHeading(const char* text) {
    WritePlain(paper, text, Label(20, InkRed), At(Margin, y, width, 28), Align::MiddleLeft);
    Box(paper, At(Margin, y + 29, width, 2), InkRed.Fade(0.55f));
    y += 38;
  }
};

void AddFigure(Node& parent, const Sprite* who, const Spot& spot, bool seen) {
  // Without a sprite the spot stays empty. The text beside it does not move, as its place does not
  // depend on the figure.
  if (!who) return;
  Picture& figure = Box(AddAt(parent, "Figure", spot), Centred(0, 0), seen ? Color{} : UnseenColor);
  figure.sprite = who;
  FitFigure(figure, spot.size);
}

void AddEnemiesOf(Notes& notes, const BiomeDef& stop, const Progress& progress) {
  if (stop.enemies.empty()) return;
  constexpr int columns = 2;
  // A touch device gets taller rows, and the figures grow with them because their height is pitch
  // - 6.
  const float column = notes.width / columns, pitch = Engine::IsTouchDevice() ? 68 : 54;
  notes.AddHeading("WHO RIDES HERE");
  for (int i = 0; i < int(stop.enemies.size()); i++) {
    const EnemyDef& enemy = Content::Enemy(stop.enemies[size_t(i)]);
    const bool seen = HasSeen(progress, "enemy:" + enemy.id);
    // Filled row by row: enemy 3 goes to column 1 of row 1. notes.y has to stay put during the
    // loop, since each place is reckoned from it.
    const float x = Margin + column * float(i % columns), y = notes.y + pitch * float(i / columns);
    AddFigure(notes.paper, FrontView(enemy.sprite), At(x, y, 44, pitch - 6), seen);
    WritePlain(notes.paper, seen ? enemy.name : "?", Body(19, seen ? Ink : InkFaded),
               At(x + 52, y, column - 56, pitch - 8), Align::MiddleLeft);
  }
  // Rounded up, so that an odd last enemy gets a full row: 5 enemies make 3 rows, 166 units with a
  // pitch of 54.
  notes.y += pitch * float((int(stop.enemies.size()) + columns - 1) / columns) + 4;
}

// Leaves notes.y alone, so that two cards can stand side by side. The caller moves it past them.
void AddBoss(Notes& notes, const EnemyDef& boss, float x, float w, const Progress& progress) {
  // The two records use different keys: beaten holds the bare id, while the seen marks carry the
  // prefix "boss:".
  const bool beaten = progress.beaten.contains(boss.id), seen = HasSeen(progress, "boss:" + boss.id);
  const float height = Engine::IsTouchDevice() ? 166 : 114;
  Picture& card = Box(notes.paper, At(x, notes.y, w, height), {0.95f, 0.9f, 0.78f, 1});
  card.effects.push_back({Ink.Fade(0.8f), {1.5f, -1.5f}});
  AddFigure(card, FrontView(boss.sprite), At(8, 10, 70, 94), seen);
  if (beaten) Draw(card, "map_here", At(10, 24, 66, 66), {1, 1, 1, 0.9f});
  WritePlain(card, seen ? PosterName(boss) : "? ? ?", Label(18, Ink), At(86, 10, w - 98, height - 58), Align::UpperLeft)
      .translates = false;
  // Beaten is tested before seen, here and in the colour below, so a boss who was brought in is
  // not called "Still at large".
  WritePlain(card,
             beaten ? "Brought in"
             : seen ? "Still at large"
                    : "Not met yet",
             Body(18, beaten ? InkGreen
                      : seen ? InkRed
                             : InkFaded),
             At(86, height - 42, w - 98, 34), Align::LowerLeft);
}

void AddReward(Notes& notes, const Sprite* icon, const std::string& name, bool open, const char* how) {
  Picture& picture = Box(AddAt(notes.paper, "Prize", At(Margin + 2, notes.y, 44, 32)), Centred(0, 0),
                         open ? Color{} : Color{0.3f, 0.22f, 0.15f, 0.9f});
  picture.sprite = open ? icon : Art::TryGet("ui_lock");
  // An icon that could not be found leaves a gap instead of a picture without a sprite; the text
  // is still written.
  picture.enabled = picture.sprite != nullptr;
  FitFigure(picture, {44, 32});
  WritePlain(notes.paper, open ? name : how, Body(18, open ? Ink : InkFaded),
             At(Margin + 56, notes.y, notes.width - 56, 32), Align::MiddleLeft);
  // 32 for the row and 6 of space below it.
  notes.y += 38;
}

void AddRewards(Notes& notes, const BiomeDef& stop, const Progress& progress) {
  notes.AddHeading("WON HERE");
  // An empty id means that the stop has no such prize, and then no row is written and y does not
  // move.
  const auto addItem = [&](const std::string& id, bool open, const char* how) {
    if (!id.empty()) AddReward(notes, Art::TryGet(Content::ItemIcon(id)), Content::ItemName(id), open, how);
  };
  // The weapon and the bonus hang on two different tests, so the first can be open while the
  // second still shows its lock.
  addItem(stop.unlockWeapon, progress.BiomeCleared(stop), "Locked: bring in one of the two.");
  addItem(stop.unlockBonus, progress.BiomeMastered(stop), "Locked: bring in both of them.");
  for (const HeroDef& rider : Content::Heroes) {
    if (rider.stop != stop.key) continue;
    AddReward(notes, Art::Char(rider.sprite, Down, Art::Stand), rider.name + " rides with you.",
              !progress.HeroLocked(rider), "Locked: a rider joins when one of the two is brought in.");
  }
}

}  // namespace

float AlmanacPage::AddTrail(Node& list) {
  const Vec2 size = TrailMap::Size();
  // The tighter side decides the scale, and the sheet takes the width that is left, at least
  // NotesWidth. A map of 2444 x 1000 gets scale 0.5 and leaves 1800 - 1244 = 556; one of 1000 x
  // 1000 gets 0.74 and leaves 1038.
  const float scale = std::min((Width - NotesWidth - 22) / size.x, Height / size.y), left = size.x * scale + 22;
  TrailMap::Trail trail = currentRide;
  trail.known = [this](const std::string& key) { return HasSeen(progress, "biome:" + key); };
  // Stops that are still unknown can be picked too; AddStopNotes has a text for them.
  trail.pickable = [](const std::string&) { return true; };
  // The first build has to find a stop by itself: the last one on the path of the current ride,
  // else the desert if it has been seen, else home. Later builds keep what was picked.
  if (selectedStop.empty()) {
    selectedStop = !currentRide.path.empty()           ? currentRide.path.back()
                   : HasSeen(progress, "biome:desert") ? "desert"
                                                       : TrailMap::Home;
  }
  Node& page = AddAt(list, "Trail", At(0, 0, Width, Height));
  // The offset counts from the middle of the page and puts the left edge of the map on that of the
  // page: a map 740 wide sits at 370 - 900 = -530.
  map.emplace(page, progress, trail, Vec2{size.x * scale / 2 - Width / 2, 0}, scale);
  map->selected = selectedStop;
  map->onPick = [this](const std::string& key) {
    if (key == selectedStop) return;
    // Must be stored before Rebuild, because AddTrail and AddStopNotes read the choice from here.
    selectedStop = key;
    Snd::Play("UiMove", 0.6f);
    Rebuild();
  };
  Picture& paper = Draw(page, "map_sheet", At(left, 0, Width - left, Height));
  AddStopNotes(paper);
  // Read after AddStopNotes, which may have made the sheet taller.
  return paper.size.y - 10;
}

void AlmanacPage::AddStopNotes(Node& paper) const {
  Notes notes{paper, paper.size.x - 2 * Margin};
  // Home is dealt with before the lookup below, which is for biomes.
  if (selectedStop == TrailMap::Home) {
    notes.AddLine("Dusty Hollow", Label(30, Ink), 44);
    notes.AddLine("Home", Body(19, InkSoft), 40);
    notes
        .AddLine(
            "One street, a chapel at the top of it and the trail at the bottom. Every ride starts at the sign and "
            "ends at the sheriff's desk or in the chapel yard.",
            Hand(16, InkSoft), 190)
        .lineSpacing = 1.15f;
    notes.AddLine("Pick a stop on the map to read what you know about it.", Body(20, InkSoft), 60);
    return;
  }
  const BiomeDef& here = Content::BiomeByKey(selectedStop);
  const bool seen = HasSeen(progress, "biome:" + selectedStop);
  notes.AddLine(StopName(here), Label(30, Ink), 44);
  notes.AddLine(StopNumber(progress, here.stage), Body(19, InkSoft), 26);
  if (!seen) {
    notes
        .AddLine("Nobody has drawn this part of the map for you yet. Ride that way and see for yourself.",
                 Hand(16, InkSoft), 150)
        .lineSpacing = 1.15f;
    return;
  }
  notes.AddLine(here.tagline, Hand(17, InkSoft), 68).lineSpacing = 1.15f;
  const bool plain = here.perk.empty();
  notes.AddLine(plain ? "No bonus on this trail." : here.perk, Body(18, plain ? InkFaded : InkGreen), 50);
  notes.y += 10;
  AddEnemiesOf(notes, here, progress);
  notes.AddHeading("WANTED");
  // Two cards with a gap of 16 fill the width between the margins. A single boss keeps the left
  // half.
  const float half = (notes.width - 16) / 2;
  AddBoss(notes, Content::Enemy(here.boss), Margin, half, progress);
  if (!here.boss2.empty()) AddBoss(notes, Content::Enemy(here.boss2), Margin + half + 16, half, progress);
  // The height of a card in AddBoss plus 14: 166 + 14 on touch devices, 114 + 14 elsewhere. Change
  // both together, or the rewards run into the cards.
  notes.y += Engine::IsTouchDevice() ? 180 : 128;
  AddRewards(notes, here, progress);
  // The sheet only grows: short notes keep the height that AddTrail gave it, long ones get 20 of
  // space below the last row.
  paper.size.y = std::max(paper.size.y, notes.y + 20);
}

}  // namespace Dravo::View
