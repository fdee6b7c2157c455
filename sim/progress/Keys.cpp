#include "sim/progress/Keys.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "sim/base/List.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Town.h"
#include "sim/progress/Bounties.h"

namespace Dravo::Sim {
namespace {

template <class Each>
void Split(std::string_view text, char mark, const Each& each) {
  while (!text.empty()) {
    const size_t end = std::min(text.find(mark), text.size());
    if (end > 0) each(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

template <class List>
std::string Joined(const List& list, char mark) {
  std::string text;
  for (const std::string& item : list) {
    if (!text.empty()) text += mark;
    text += item;
  }
  return text;
}

template <class Number>
std::optional<Number> Parsed(std::string_view text) {
  text = Trim(text);
  Number value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc{} || end != text.data() + text.size()) return {};
  return value;
}

// Only a boss who guards a floor can be hunted.
bool Hunted(std::string_view boss) {
  return Town::BiomeOfBoss(boss) != nullptr;
}

constexpr std::array<std::string_view, 4> EndWords{"", "lost", "won", "quit"};  // by RideEnd

}  // namespace

std::string ToText(const std::string& text) {
  return text;
}
std::string ToText(const Names& ids) {
  return Joined(ids, ',');
}
std::string ToText(const NameSet& ids) {
  return Joined(ids, ',');
}
std::string ToText(const Lines& lines) {
  return Joined(lines.list, '|');
}
std::string ToText(const Counts& counts) {
  std::string text;
  for (const auto& [key, n] : counts) text += key + "=" + std::to_string(n) + ";";
  return text;
}
std::string ToText(const Loadout& loadout) {
  return std::to_string(loadout[0]) + "," + std::to_string(loadout[1]) + "," + std::to_string(loadout[2]);
}
std::string ToText(const std::optional<Vec2>& place) {
  return place ? Fixed(double(place->x), 2) + "," + Fixed(double(place->y), 2) : "";
}

void FromText(std::string_view text, std::string& value) {
  value = text;
}
void FromText(std::string_view text, Names& ids) {
  ids.clear();
  Split(text, ',', [&](std::string_view id) { ids.emplace_back(id); });
}
void FromText(std::string_view text, NameSet& ids) {
  ids.clear();
  Split(text, ',', [&](std::string_view id) { ids.emplace(id); });
}
void FromText(std::string_view text, Lines& lines) {
  lines.list.clear();
  Split(text, '|', [&](std::string_view line) { lines.list.emplace_back(line); });
}
void FromText(std::string_view text, Counts& counts) {
  counts.clear();
  Split(text, ';', [&](std::string_view entry) {
    const size_t mark = entry.find('=');
    if (mark == entry.npos) return;
    if (const auto n = Parsed<int>(entry.substr(mark + 1))) counts[std::string(entry.substr(0, mark))] = *n;
  });
}
void FromText(std::string_view text, Loadout& loadout) {
  loadout = {};
  for (int& choice : loadout) {
    const size_t end = std::min(text.find(','), text.size());
    choice = Parsed<int>(text.substr(0, end)).value_or(0);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}
void FromText(std::string_view text, std::optional<Vec2>& place) {
  place.reset();
  const size_t mark = text.find(',');
  if (mark == text.npos) return;
  const auto x = Parsed<float>(text.substr(0, mark)), y = Parsed<float>(text.substr(mark + 1));
  if (x && y && std::isfinite(*x) && std::isfinite(*y)) place = Vec2{*x, *y};
}
std::string ToText(RideEnd end) {
  return std::string(EndWords[size_t(end)]);
}
void FromText(std::string_view text, RideEnd& end) {
  const auto word = std::find(EndWords.begin(), EndWords.end(), text);
  end = word == EndWords.end() ? RideEnd::None : RideEnd(word - EndWords.begin());
}

void Repair(Progress& p) {
  p.difficulty = Clamp(p.difficulty, 0, 2);

  // So far below the largest int that later additions cannot overflow.
  constexpr int Most = 1'000'000'000;
  for (Counts* counts : {&p.stats, &p.enemyKills, &p.heroWins, &p.deaths, &p.spent}) {
    for (auto& [key, n] : *counts) n = Clamp(n, -Most, Most);
  }
  p.papers = Clamp(p.papers, 0, Most);
  p.pendingPapers = Clamp(p.pendingPapers, 0, 99);  // they may all lie on the ground at once

  std::erase_if(p.bought, [](const std::string& id) { return !Town::FindService(id); });
  std::erase_if(p.offers, [](const std::string& boss) { return !Hunted(boss); });
  for (std::string* boss : {&p.accepted, &p.stillOpen}) {
    if (!Hunted(*boss)) boss->clear();
  }

  Names built(Town::Founding.begin(), Town::Founding.end());  // the rest follows in the order in which it was built
  for (const std::string& id : p.built) {
    if (Town::Find(id) && !Has(built, id)) built.push_back(id);
  }
  p.built = std::move(built);
  std::erase_if(p.newBuilt, [&](const std::string& id) { return !Has(p.built, id); });
  for (auto& [building, tier] : p.tier) tier = Clamp(tier, 0, 2);
  const size_t mark = p.work.find(':');
  if (mark == p.work.npos || !Town::Find(std::string_view(p.work).substr(mark + 1))) p.work.clear();
}

}  // namespace Dravo::Sim
