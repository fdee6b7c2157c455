#include "sim/content/WeaponDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"
#include "tests/view/Peek.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

TEST(WorldView, PlatesAreAsWideAsTheLettersOfAName) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    Pickup* ware = SpawnPickup(w, PickupKind::Item, w.player.pos + Vec2{1.9f, 0});
    ware->itemKind = ItemKind::Weapon;
    ware->itemId = "twins";
    ware->price = 9;
    p.view->Sync(0);
    const auto& actor = Peek{*p.view}.Of(*ware);
    EXPECT_EQ(actor.label.text, "El Escorpión's\nTwins");
    EXPECT_FLOAT_EQ(Vec2(actor.labelPlate.scale).x, 0.34f + 14 * 0.166f);
  };
  play.Run({.w = 480, .h = 1080, .frames = 2});  // in a small one they are larger
}

// Also the ware at which the player stands: it is the one that he would buy.
TEST(WorldView, EachWareNearTheRiderHasItsNameAndItsPrice) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    w.player.gold = 10;
    w.prompt = "[E] Buy Key for $9";
    for (const auto& [off, price] : {std::pair{Vec2{0, 0.7f}, 9}, {Vec2{1.3f, 0}, 40}, {Vec2{0, 2.2f}, 9}}) {
      Pickup* ware = SpawnPickup(w, PickupKind::Key, w.player.pos + off);
      ware->price = price;
      p.view->Sync(0);
      const Figure& plates = Peek{*p.view}.Of(*ware);
      const bool near = off.y < 2.1f;
      EXPECT_EQ(plates.label.on, near);
      EXPECT_EQ(plates.signText.on, near);
      if (!near) continue;
      EXPECT_EQ(plates.label.text, "Key");
      EXPECT_EQ(plates.signText.text, "$" + std::to_string(Price(w, *ware)));
      EXPECT_EQ(plates.signText.color, price > 10 ? (Color{1, 0.38f, 0.3f, 1}) : (Color{1, 0.86f, 0.36f, 1}));
    }
  };
  play.Run({.frames = 2});
}

// They come out one by one, and may be taken in any order.
TEST(WorldView, ChooseOneStandsOverTheWholeRowWhicheverIsLeft) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Vec2 middle = w.map->rooms[size_t(w.curRoom)].center;
    std::vector<Pickup*> row;
    const auto written = [&] {
      p.view->Sync(0);
      std::vector<Vec2> places;
      for (const Pickup* k : row) {
        const Figure& a = Peek{*p.view}.Of(*k);
        if (a.label.on) places.push_back(a.label.pos);
      }
      EXPECT_EQ(places.size(), 1u);
      return places.empty() ? Vec2{} : places[0];
    };
    Vec2 first;
    for (int slot = 0; slot < 3; slot++) {
      row.push_back(SpawnPickup(w, PickupKind::Item, middle + Vec2{2.6f * float(slot - 1), 0}));
      row.back()->itemKind = ItemKind::Weapon, row.back()->itemId = "twins";
      row.back()->choice = Pickup::BossPrizes, row.back()->choiceSlot = slot, row.back()->age = 2;
      w.nearItem = row.back();  // the player stands at it
      if (slot == 0) first = written();
      EXPECT_EQ(written(), first);
    }
    EXPECT_EQ(first.x, middle.x);
    row[0]->choice = 0;  // as if it were taken
    EXPECT_EQ(written(), first);
  };
  play.Run({.frames = 2});
}
