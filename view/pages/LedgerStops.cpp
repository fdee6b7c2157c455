/*
 * Shows the trail map on the left and, on a sheet beside it, what the player knows of the picked
 * stop. Trail builds the map, keeps the picked key in the static place and calls StopNotes to fill
 * the sheet. Sheet carries the pen position y, which Line and Head move down as they write, so the
 * order of the calls is the order on paper. Picking another stop changes place and calls Again.
 */
#include <algorithm>

#include "engine/App.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Marks.h"
#include "view/base/Snd.h"
#include "view/pages/Faces.h"
#include "view/pages/Ledger.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Width = 1800, Height = 740, Margin = 34, Notes = 556;
constexpr Color Unseen{0.2f, 0.14f, 0.1f, 0.5f};

// A sheet that is written from top to bottom.
struct Sheet {
  Node& paper;
  float room;  // between the margins
  float y = 22;

  Text& Line(std::string text, const Type& type, float h, Align align = Align::MiddleCentre) {
    Text& line = WritePlain(paper, std::move(text), type, At(Margin, y, room, h), align);
    line.minSize = std::min(type.size, 14);
    y += h;
    return line;
  }
  void Head(const char* text) {
    WritePlain(paper, text, Title(20, InkRed), At(Margin, y, room, 28), Align::MiddleLeft);
    Box(paper, At(Margin, y + 29, room, 2), InkRed.Fade(0.55f));
    y += 38;
  }
};

void Figure(Node& parent, const Sprite* who, const Spot& spot, bool seen) {
  if (!who) return;
  Picture& figure = Box(AddAt(parent, "Figure", spot), Centred(0, 0), seen ? Color{} : Unseen);
  figure.sprite = who;
  FitFigure(figure, spot.size);
}

void Riders(Sheet& sheet, const BiomeDef& stop, const Progress& progress) {
  if (stop.enemies.empty()) return;
  constexpr int columns = 2;  // as wide as names are written
  const float column = sheet.room / columns, pitch = Engine::IsTouchDevice() ? 68 : 54;
  sheet.Head("WHO RIDES HERE");
  for (int i = 0; i < int(stop.enemies.size()); i++) {
    const EnemyDef& enemy = Content::Enemy(stop.enemies[size_t(i)]);
    const bool seen = HasSeen(progress, "enemy:" + enemy.id);
    const float x = Margin + column * float(i % columns), y = sheet.y + pitch * float(i / columns);
    Figure(sheet.paper, FrontView(enemy.sprite), At(x, y, 44, pitch - 6), seen);
    WritePlain(sheet.paper, seen ? enemy.name : "?", Body(19, seen ? Ink : InkFaded),
               At(x + 52, y, column - 56, pitch - 8), Align::MiddleLeft);
  }
  // An odd rider still needs a row: 5 take 3 rows, or 3 * 54 + 4 = 166 when not on a touch device.
  sheet.y += pitch * float((int(stop.enemies.size()) + columns - 1) / columns) + 4;
}

// Leaves sheet.y alone, because two bills stand side by side; StopNotes moves it once after both.
void Bill(Sheet& sheet, const EnemyDef& boss, float x, float w, const Progress& progress) {
  const bool beaten = progress.beaten.contains(boss.id), seen = HasSeen(progress, "boss:" + boss.id);
  const float high = Engine::IsTouchDevice() ? 166 : 114;
  Picture& bill = Box(sheet.paper, At(x, sheet.y, w, high), {0.95f, 0.9f, 0.78f, 1});
  bill.effects.push_back({Ink.Fade(0.8f), {1.5f, -1.5f}});
  Figure(bill, FrontView(boss.sprite), At(8, 10, 70, 94), seen);
  if (beaten) Stamp(bill, "PAID", 24, At(44, 78, 84, 32));
  WritePlain(bill, seen ? NameOnPaper(boss) : "? ? ?", Title(18, Ink), At(86, 10, w - 98, high - 58), Align::UpperLeft)
      .translates = false;
  WritePlain(bill,
             beaten ? "Brought in"
             : seen ? "Still at large"
                    : "Not met yet",
             Body(18, beaten ? InkGreen
                      : seen ? InkRed
                             : InkFaded),
             At(86, high - 42, w - 98, 34), Align::LowerLeft);
}

void Prize(Sheet& sheet, const Sprite* icon, const std::string& name, bool open, const char* how) {
  Picture& picture = Box(AddAt(sheet.paper, "Prize", At(Margin + 2, sheet.y, 44, 32)), Centred(0, 0),
                         open ? Color{} : Color{0.3f, 0.22f, 0.15f, 0.9f});
  picture.sprite = open ? icon : Art::TryGet("ui_lock");
  // Without a sprite the picture is switched off, and the text stands alone.
  picture.enabled = picture.sprite != nullptr;
  FitFigure(picture, {44, 32});
  WritePlain(sheet.paper, open ? name : how, Body(18, open ? Ink : InkFaded),
             At(Margin + 56, sheet.y, sheet.room - 56, 32), Align::MiddleLeft);
  sheet.y += 38;
}

void Prizes(Sheet& sheet, const BiomeDef& stop, const Progress& progress) {
  if (stop.key == Content::FinalKey) return;
  sheet.Head("WON HERE");
  const auto item = [&](const std::string& id, bool open, const char* how) {
    // An empty id means the stop has no such prize, and its row is left out.
    if (!id.empty()) Prize(sheet, Art::TryGet(Content::ItemIcon(id)), Content::ItemName(id), open, how);
  };
  item(stop.unlockWeapon, progress.BiomeCleared(stop), "Locked: bring in one of the two.");
  item(stop.unlockBonus, progress.BiomeMastered(stop), "Locked: bring in both of them.");
  for (const HeroDef& rider : Content::Heroes) {
    if (rider.stop != stop.key) continue;
    Prize(sheet, Art::Char(rider.sprite, Down, Art::Stand), rider.name + " rides with you.",
          !progress.HeroLocked(rider), "Locked: a rider joins when one of the two is brought in.");
  }
}

}  // namespace

float LedgerPage::Trail(Node& list) {
  const Engine::Vec2 size = TrailMap::Size();
  // The map takes what the notes leave, 1800 - 556 - 22 = 1222 by 740, and keeps its shape by
  // using the smaller ratio. A map of 1000 by 1000 is held by its height: scale 0.74, left 762,
  // and the sheet gets the other 1038.
  const float scale = std::min((Width - Notes - 22) / size.x, Height / size.y), left = size.x * scale + 22;
  // A copy, so ridden keeps its own callbacks while the almanac lets every stop be picked, even
  // one not yet seen.
  TrailMap::Trail where = ridden;
  where.known = [this](const std::string& key) { return HasSeen(progress, "biome:" + key); };
  where.pickable = [](const std::string&) { return true; };
  if (place.empty()) {
    // Only while nothing was picked: the end of the ridden path, else the desert once it was seen,
    // else home. The static place then outlives this page.
    place = !ridden.path.empty() ? ridden.path.back() : HasSeen(progress, "biome:desert") ? "desert" : TrailMap::Home;
  }
  Node& page = AddAt(list, "Trail", At(0, 0, Width, Height));
  map.emplace(page, progress, where, Engine::Vec2{size.x * scale / 2 - Width / 2, 0}, scale);
  map->selected = place;
  map->onPick = [this](const std::string& key) {
    // Picking the open stop again changes nothing, so it makes no sound and no rebuild.
    if (key == place) return;
    place = key;
    Snd::Play("UiMove", 0.6f);
    Again();
  };
  Picture& paper = Draw(page, "map_sheet", At(left, 0, Width - left, Height));
  StopNotes(paper);
  // Read after StopNotes, which may have lengthened the paper; Build adds the 10 again.
  return paper.size.y - 10;
}

void LedgerPage::StopNotes(Node& paper) const {
  Sheet notes{paper, paper.size.x - 2 * Margin};
  // Home is handled before BiomeByKey, which is only asked for the other places.
  if (place == TrailMap::Home) {
    notes.Line("Dusty Hollow", Title(30, Ink), 44);
    notes.Line("Home", Body(19, InkSoft), 40);
    notes
        .Line(
            "One street, a chapel at the top of it and the trail at the bottom. Every ride starts at the sign and "
            "ends at the sheriff's desk or in the chapel yard.",
            Hand(16, InkSoft), 190)
        .lineSpacing = 1.15f;
    notes.Line("Pick a stop on the map to read what you know about it.", Body(20, InkSoft), 60);
    return;
  }
  const BiomeDef& here = Content::BiomeByKey(place);
  const bool seen = HasSeen(progress, "biome:" + place);
  notes.Line(NameOf(here), Title(30, Ink), 44);
  notes.Line("Stop " + std::to_string(here.stage + 1) + " of " + std::to_string(progress.LastStage() + 1),
             Body(19, InkSoft), 26);
  // Returns here so that the riders, bosses and prizes of an unseen stop stay hidden.
  if (!seen) {
    notes
        .Line("Nobody has drawn this part of the map for you yet. Ride that way and see for yourself.",
              Hand(16, InkSoft), 150)
        .lineSpacing = 1.15f;
    return;
  }
  notes.Line(here.tagline, Hand(17, InkSoft), 68).lineSpacing = 1.15f;
  const bool plain = here.perk.empty();
  notes.Line(plain ? "No bonus on this trail." : here.perk, Body(18, plain ? InkFaded : InkGreen), 50);
  notes.y += 10;
  Riders(notes, here, progress);
  notes.Head("WANTED");
  // With a room of 488 each bill is 236 wide; the second starts at 34 + 236 + 16 = 286 and ends at
  // 522, the right margin.
  const float half = (notes.room - 16) / 2;
  Bill(notes, Content::Enemy(here.boss), Margin, half, progress);
  if (!here.boss2.empty()) Bill(notes, Content::Enemy(here.boss2), Margin + half + 16, half, progress);
  // The height of a bill, 166 or 114, and 14 of space; it must change together with high in Bill.
  notes.y += Engine::IsTouchDevice() ? 180 : 128;
  Prizes(notes, here, progress);
  // The sheet only grows, so short notes still leave it at the full height of the page.
  paper.size.y = std::max(paper.size.y, notes.y + 30);
}

}  // namespace Dravo::View
