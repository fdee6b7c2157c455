// The pictures of the town: houses, furniture, tools in hands, and litter.
#include <algorithm>

#include "forge/Jobs.h"
#include "forge/town/Barn.h"
#include "forge/town/Earth.h"
#include "forge/town/Floors.h"
#include "forge/town/Furniture.h"
#include "forge/town/HeldThings.h"
#include "forge/town/HouseYards.h"
#include "forge/town/Houses.h"
#include "forge/town/Strays.h"

namespace Forge {

namespace Town = Dravo::Sim::Town;

namespace {

struct Built {
  std::string name, glow;  // glow: the name of its light map
  Relief front;
};

std::vector<Built> AllHouses() {
  std::vector<Built> all;
  for (const House& house : Houses) {
    for (const bool rich : {false, true}) {
      const std::string look = std::string("_") + house.id + (rich ? "_2" : "_1");
      all.push_back({"fc" + look, "fcg" + look, house.build(rich)});
    }
  }
  for (int i = 0; i < 4; i++) all.push_back({"home_" + std::to_string(i), "homeg_" + std::to_string(i), Home(i)});
  return all;
}

void Fronts(Engine::PackWriter& writer) {
  std::string lights;
  for (const Built& house : AllHouses()) {
    AddStanding(writer, house.name, house.front.ToImage(), "town/fronts");
    AddStanding(writer, house.glow, house.front.Glow(), "town/fronts");
    lights += house.front.LightList(house.name);
  }
  writer.AddBytes("facade_lights", lights);
  AddStanding(writer, "sc_hut", TrailStore().ToImage(), "fixtures");
}

void AddSite(Engine::PackWriter& writer, const Town::Lot& lot) {
  AddStanding(writer, std::string("site_").append(lot.id), Site(lot), "town/sites");
  AddStanding(writer, std::string("lot_").append(lot.id), Staked(lot), "town/sites");
}

void Rooms(Engine::PackWriter& writer) {
  const std::string group = "town/rooms";
  for (const std::span<const Furniture> some : {Halls(), Trades(), Surgery(), Barn()}) {
    for (const Furniture& piece : some) {
      const Engine::Image image = piece.build().ToImage();
      Add(writer, std::string("prop_") + piece.name + "_v" + std::to_string(piece.look), image, float(image.w) / 2,
          float(image.h - piece.below), group);
    }
  }
  AddStanding(writer, "prop_rug_red_v0", Carpet().ToImage(), group);
  AddStanding(writer, "prop_rug_brown_v0", Blanket().ToImage(), group);
  AddStanding(writer, "prop_rug_stablefloor_v0", StableFloor().ToImage(), "town/stable");
  AddStanding(writer, "prop_trailsign", TrailSign().ToImage(), "town/fronts");
}

void Held(Engine::PackWriter& writer, const std::string& art) {
  const std::string group = "town/hands";
  for (const auto& [name, thing] : HandThings(art))
    Add(writer, name, thing.canvas.ToOutlinedImage(), thing.pivotX + 1, thing.pivotY + 1, group);
  for (const int low : {0, 1}) {
    const Engine::Image doctor = Tending(low);
    Add(writer, "in_tend_DOC_" + std::to_string(low), doctor, float(doctor.w) / 2, float(doctor.h - TendingFoot),
        group);
  }
}

void Litter(Engine::PackWriter& writer, const std::string& art) {
  for (const auto& [name, stray] : Strays(art)) {
    const bool lies = name.starts_with("lit_") || name.starts_with("jk_");
    const std::string look = name.find("_v") == name.npos ? "_v0" : "";  // variant 0, unless the name says another
    Add(writer, lies ? "prop_" + name + look : name, stray.image, stray.pivotX, stray.pivotY, "town/litter");
  }
}

}  // namespace

void TownJobs(Jobs& jobs, const std::string& resources) {
  jobs.push_back({"town/fronts", Fronts});
  for (const Town::Lot& lot : Town::Lots) {
    if (std::count(Town::Founding.begin(), Town::Founding.end(), lot.id)) continue;  // it stands from the beginning
    jobs.push_back(
        {std::string("town/site_").append(lot.id), [&](Engine::PackWriter& writer) { AddSite(writer, lot); }});
  }
  jobs.push_back({"town/rooms", Rooms});
  jobs.push_back({"town/floors", HouseFloors});
  jobs.push_back({"town/earth", TownEarth});
  jobs.push_back({"town/yards", Yards});
  const auto add = [&](const std::string& file, void (*make)(Engine::PackWriter&, const std::string&)) {
    jobs.push_back(
        {"town/" + file, [make, art = ArtFile(resources, file)](Engine::PackWriter& writer) { make(writer, art); }});
  };
  add("hands", Held);
  add("street", Litter);
}

}  // namespace Forge
