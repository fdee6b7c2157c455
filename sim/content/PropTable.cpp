/*
 * Reads props from text, one to a line, and keeps them for lookup by name or in the order of
 * reading. LoadProps splits the text, ReadLine turns a line into a PropDef or rejects it, and Keep
 * stores the result. `props` owns the definitions, while the map and the list point into it.
 * FillPools runs last and hands the scenery to the biomes.
 */
#include <algorithm>
#include <charconv>
#include <map>
#include <optional>

#include "sim/base/Strings.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/PropDef.h"
#include "sim/content/Tables.h"

namespace Dravo::Sim::Content {
namespace {

// A deque, because adding at its end leaves the earlier elements in place. In a vector they would
// move, and the pointers below would dangle.
std::deque<PropDef> props;
std::map<std::string, PropDef*, std::less<>> propByName;
std::vector<const PropDef*> propList;

// A biome uses the kinds listed here only if its own row in Biomes.cpp names them: FillPools adds none of them.
PropKind KindOf(std::string_view name) {
  static constexpr std::pair<std::string_view, PropKind> kinds[] = {
      {"crate", PropKind::Crate},   {"barrel", PropKind::Barrel}, {"tnt", PropKind::Tnt},
      {"table", PropKind::Table},   {"rock", PropKind::Rock},     {"hay", PropKind::Hay},
      {"stump", PropKind::Stump},   {"bush", PropKind::Bush},     {"wagon", PropKind::Wagon},
      {"cactus", PropKind::Cactus}, {"pine", PropKind::Pine},     {"deadtree", PropKind::DeadTree},
      {"cotton", PropKind::Cotton}, {"lamp", PropKind::Lamp}};
  const auto known =
      std::find_if(std::begin(kinds), std::end(kinds), [&](const auto& row) { return row.first == name; });
  return known == std::end(kinds) ? PropKind::Scenery : known->second;
}

// Gives one part more than there are separators, so "a;;b" makes three and an empty text makes one
// empty part. The parts are views and last as long as the text behind them.
std::vector<std::string_view> Split(std::string_view text, char at) {
  std::vector<std::string_view> parts;
  for (size_t from = 0;;) {
    const size_t to = text.find(at, from);
    parts.push_back(Trim(text.substr(from, to - from)));
    if (to == std::string_view::npos) return parts;
    from = to + 1;
  }
}

// The whole text must be a number: "12px" and an empty field fail, and so does "1.5" for an int.
template <class Number>
bool Read(std::string_view text, Number& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc{} && end == text.data() + text.size();
}

// Reads one word of the column "what it is". False: there is no such word.
bool Read(std::string_view word, PropDef& prop) {
  // For "beside 0.5x0.4" the split at the x gives 0.5 and 0.4.
  if (word.starts_with("beside ")) {
    const auto size = Split(word.substr(7), 'x');
    return size.size() == 2 && Read(size[0], prop.beside.x) && Read(size[1], prop.beside.y);
  }
  static constexpr std::pair<std::string_view, bool PropDef::*> words[] = {
      {"cover", &PropDef::cover},   {"wood", &PropDef::wood},     {"stone", &PropDef::stone},
      {"powder", &PropDef::powder}, {"loot", &PropDef::loot},     {"lamp", &PropDef::lamp},
      {"stays", &PropDef::stays},   {"single", &PropDef::single}, {"twice", &PropDef::twice}};
  const auto known =
      std::find_if(std::begin(words), std::end(words), [&](const auto& row) { return row.first == word; });
  if (known == std::end(words)) return false;
  prop.*known->second = true;
  return true;
}

// One unreadable number or unknown word drops the whole line, so no half-read prop gets through.
// Fields after the eleventh are ignored.
std::optional<PropDef> ReadLine(std::string_view line) {
  const auto field = Split(line, ';');
  if (field.size() < 11) return {};
  PropDef prop;
  prop.name = field[0];
  prop.kind = KindOf(prop.name);
  for (const std::string_view biome : Split(field[1], ',')) {
    if (!biome.empty()) prop.biomes.emplace_back(biome);
  }
  if (!Read(field[2], prop.variants) || !Read(field[3], prop.frames) || !Read(field[4], prop.half.x) ||
      !Read(field[5], prop.half.y) || !Read(field[9], prop.hp)) {
    return {};
  }
  // Has to come before the words are read, or it would overwrite the size from a "beside" word.
  prop.beside = prop.half;
  prop.blocksMove = field[6] == "1";
  prop.blocksShots = field[7] == "1";
  prop.destructible = field[8] == "1";
  for (const std::string_view word : Split(field[10], ',')) {
    // An empty column still arrives as one empty word, which must not count as unknown.
    if (!word.empty() && !Read(word, prop)) return {};
  }
  return prop;
}

// A name that is known already is overwritten in place, so pointers to it stay good, show the new
// values, and keep their position in the list.
void Keep(PropDef prop) {
  if (const auto it = propByName.find(prop.name); it != propByName.end()) {
    *it->second = std::move(prop);
    return;
  }
  PropDef& kept = props.emplace_back(std::move(prop));
  propByName.emplace(kept.name, &kept);
  propList.push_back(&kept);
}

bool LivesIn(const PropDef& prop, const BiomeDef& biome) {
  return std::any_of(prop.biomes.begin(), prop.biomes.end(),
                     [&](const std::string& name) { return name == "all" || name == biome.key; });
}

// Appends without looking for duplicates, so a second pass over the same biome would list its
// props twice. A cover prop that lets shots through goes to the decoration.
void FillPools(BiomeDef& biome) {
  for (const PropDef* prop : propList) {
    if (prop->kind != PropKind::Scenery || !LivesIn(*prop, biome)) continue;
    (prop->cover && prop->blocksShots ? biome.cover : biome.decor).push_back(prop->name);
  }
}

}  // namespace

void LoadProps(std::string_view text, std::deque<BiomeDef>* stops) {
  if (stops) {
    // The pointers go before the props that they point to. Those that Prop handed out earlier are
    // invalid from here on.
    propByName.clear();
    propList.clear();
    props.clear();
  }
  for (const std::string_view line : Split(text, '\n')) {
    if (line.empty() || line.front() == '#') continue;
    if (auto prop = ReadLine(line)) Keep(*std::move(prop));
  }
  // Waits for the last line, since a later line may replace an earlier one and change where the
  // prop belongs.
  if (stops) {
    for (BiomeDef& biome : *stops) FillPools(biome);
  }
}

// Null for an unknown name.
const PropDef* Prop(std::string_view name) {
  const auto it = propByName.find(name);
  return it == propByName.end() ? nullptr : it->second;
}

const std::vector<const PropDef*>& PropDefs() {
  return propList;
}

}  // namespace Dravo::Sim::Content
