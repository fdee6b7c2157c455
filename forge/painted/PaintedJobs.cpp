// The large pictures of the pages.
#include "forge/Jobs.h"
#include "forge/interface/Interface.h"
#include "forge/painted/Boards.h"
#include "forge/painted/Emblem.h"
#include "forge/painted/GallopBackground.h"
#include "forge/painted/Papers.h"
#include "forge/painted/Pencil.h"
#include "forge/painted/Portraits.h"
#include "forge/painted/Riding.h"

namespace Forge {

namespace {

void AddTopLeft(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image,
                const std::string& group) {
  Add(writer, name, image, 0, 0, group);
}

void Lands(Jobs& jobs) {
  for (const GallopPainter& painter : GallopPainters()) {
    const std::string name = "ride_" + painter.place, group = "painted/" + name;
    jobs.push_back({group, [=](Engine::PackWriter& writer) {
                      GallopBackground ride;
                      painter.paint(ride);
                      AddCentred(writer, name + "_sky", ride.sky.Image(), group);
                      AddStanding(writer, name + "_far", ride.far.Image(), group);
                      AddStanding(writer, name + "_mid", ride.mid.Image(), group);
                      AddStanding(writer, name + "_near", ride.near.Image(), group);
                    }});
  }
}

// The scarf by which each rider is recognised at a gallop.
std::string_view ScarfOf(std::string_view rider) {
  constexpr std::pair<std::string_view, std::string_view> scarves[] = {
      {"PONCHO", "teal"}, {"GAMBLER", "mustard"}, {"WIDOW", "linen"}, {"HOLIDAY", "wine"},
      {"BURT", "denim"},  {"CRANE", "brick"},     {"MIKE", "moss"},   {"TRACKER", "ash"},
  };
  for (const auto& [who, scarf] : scarves) {
    if (who == rider) return scarf;
  }
  return "teal";
}

void Horses(Jobs& jobs) {
  const auto gallop = [&](const std::string& name, const std::string& coat, const Person& rider) {
    jobs.push_back({"painted/" + name, [=](Engine::PackWriter& writer) {
                      for (int i = 0; i < GallopFrames; i++)
                        AddStanding(writer, Numbered(name, i), Galloper(coat, i, rider), "painted/" + name);
                    }});
  };
  for (const std::string coat : {"dapple", "chestnut", "appaloosa", "thoroughbred"}) {
    gallop("horse_m_" + coat, coat, Anybody());
    for (Person rider : Riders()) {
      const std::string who = rider.id.substr(0, rider.id.size() - 2);
      rider.scarfMat = Ramp(ScarfOf(who));
      gallop("horse_m_" + coat + "_" + (rider.id.ends_with("H1") ? who : rider.id), coat, rider);
    }
  }
}

// Portraits: of bosses as prints for their posters, of riders and the owners of houses in full colour.
void Faces(Jobs& jobs) {
  const auto face = [&](const std::string& name, const Person& who, int size, bool printed) {
    jobs.push_back({"painted/" + name, [=](Engine::PackWriter& writer) {
                      const Engine::Image portrait = Portrait(who, size);
                      AddCentred(writer, name, printed ? Printed(portrait) : portrait, "painted/faces");
                    }});
  };
  for (const Person& boss : Bosses()) face("pt_" + boss.id, boss, 96, true);
  for (const Person& rider : Riders()) {
    if (rider.id.ends_with("H1")) face("ui_head_" + rider.id, rider, 64, false);
  }
  for (const Person& rider : Riders()) {
    jobs.push_back({"painted/rider_" + rider.id, [=](Engine::PackWriter& writer) {
                      const std::string name = "rider_" + rider.id;
                      if (rider.id.ends_with("H1")) {
                        AddCentred(writer, name + "_0", FullLength(rider, 210), "painted/riders");
                        AddCentred(writer, name + "_1", FullLength(rider, 210, {.breath = 0.014f}), "painted/riders");
                      }
                      for (int i = 0; i < WalkFrames; i++) {
                        const Pose step{.walk = true, .phase = WalkPhase(i)};
                        AddCentred(writer, Numbered(name + "_walk", i), FullLength(rider, 210, step), "painted/riders");
                      }
                    }});
  }
  // Enemies, for the page that shows who killed the player.
  for (const Person& enemy : EnemyPeople()) {
    jobs.push_back({"painted/killer_" + enemy.id, [=](Engine::PackWriter& writer) {
                      AddCentred(writer, "killer_" + enemy.id, FullLength(enemy, 140), "painted/killers");
                    }});
  }
  for (const Owner& owner : Owners()) face("owner_" + owner.house, owner.person, 96, false);
}

// Nine-slice pictures.
void Materials(Engine::PackWriter& writer) {
  const auto add = [&](const char* name, const Engine::Image& image, Engine::Border border) {
    writer.AddPicture(std::string("Art/") + name, image, {{float(image.w) / 2, float(image.h) / 2}, 32, border},
                      "painted/materials");
  };
  const auto even = [](int border) { return Engine::Border{border, border, border, border}; };
  add("ui_wall", Wall(), {});
  add("ui_sign9", Sign(), even(BoardsBorder));
  add("ui_chain", Chain(), {});
  add("ui_tack", Tack(), {});
  add("ui_sheet9", LooseSheet(), even(SheetBorder));
  add("ui_cover9", Cover(), even(CoverBorder));
  add("ui_leaf9", Leaf(), {SheetBorder, SheetBorder, FoldBorder, SheetBorder});
}

void Papers(Engine::PackWriter& writer) {
  const std::string group = "painted/papers";
  AddCentred(writer, "ui_poster", Poster(true), group);
  AddCentred(writer, "ui_poster_dark", Poster(false), group);
  AddCentred(writer, "ui_unknown", Unknown(), group);
  AddCentred(writer, "ui_ledger", Ledger(), "painted/ledger");
  AddTopLeft(writer, "map_sheet", Notepaper(), "painted/ledger");
}

// Pencil sketches for the map and the account book.
void Drawings(Engine::PackWriter& writer) {
  for (const std::string id : {"stable", "store", "saloon", "doctor", "bank", "gunsmith", "sheriff", "church"}) {
    const Drawing drawing = BuildingSketch(id);
    AddTopLeft(writer, "sk_" + id, Upscaled(drawing.lines, 2), "painted/ledger");
    AddTopLeft(writer, "skw_" + id, Upscaled(drawing.wash, 2), "painted/ledger");
  }
  AddTopLeft(writer, "sk_street", Upscaled(StreetSketch(), 2), "painted/ledger");
  // The sheriff's office is drawn larger, since it fills its page.
  const Drawing office = BuildingSketch("sheriff", 2.2f);
  AddTopLeft(writer, "sk_large", Upscaled(office.lines, 2), "painted/ledger");
  AddTopLeft(writer, "skw_large", Upscaled(office.wash, 2), "painted/ledger");
  for (const std::string place :
       {"home", "desert", "town", "forest", "plantation", "city", "mine", "canyon", "bayou", "fort", "outskirts"}) {
    AddCentred(writer, "map_bio_" + place, Upscaled(StopSketch(place), 2), "map");
  }
}

void Maker(Engine::PackWriter& writer) {
  const std::string group = "painted/maker";
  AddCentred(writer, "studio_sky", EmblemSky(), group);
  AddCentred(writer, "studio_emblem", Upscaled(Emblem(), 3), group);
  AddCentred(writer, "studio_ground", EmblemGround(), group);
}

void Title(Engine::PackWriter& writer) {
  AddCentred(writer, "title_sun", TitleSun(), "painted/title");
  AddStanding(writer, "title_land", TitleLand(), "painted/title");
}

}  // namespace

void PaintedJobs(Jobs& jobs) {
  Lands(jobs);
  Horses(jobs);
  Faces(jobs);
  jobs.push_back({"painted/materials", Materials});
  jobs.push_back({"painted/papers", Papers});
  jobs.push_back({"painted/drawings", Drawings});
  jobs.push_back({"painted/maker", Maker});
  jobs.push_back({"painted/title", Title});
}

}  // namespace Forge
