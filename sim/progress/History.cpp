#include "sim/progress/History.h"

#include <charconv>

#include "sim/content/BiomeDef.h"
#include "sim/content/HeroDef.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"

namespace Dravo::Sim {
namespace {

constexpr size_t MostLines = 12, MostRuns = 60;

// How a run ended, in the words that are stored and that the player reads in the log.
constexpr std::pair<RideEnd, std::string_view> Ends[] = {
    {RideEnd::Lost, "Died"}, {RideEnd::Won, "Finished the trail"}, {RideEnd::Quit, "Forfeited"}};
std::string NameOf(RideEnd how) {
  for (const auto& [end, name] : Ends) {
    if (end == how) return std::string(name);
  }
  return {};
}
RideEnd EndNamed(std::string_view text) {
  for (const auto& [end, name] : Ends) {
    if (name == text) return end;
  }
  return RideEnd::Quit;
}

std::vector<std::string_view> Split(std::string_view text, std::string_view mark) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + mark.size())) {
    parts.push_back(text.substr(0, end));
  }
  parts.push_back(text);
  return parts;
}

int Number(std::string_view text) {
  text = Trim(text);
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc{} && end == text.data() + text.size() ? value : 0;
}

std::string Line(const OldRun& run) {
  const std::string secs = std::to_string(run.secs % 60);
  std::string line = run.hero;
  for (const std::string& part : {run.biome, std::to_string(run.secs / 60) + (secs.size() < 2 ? ":0" : ":") + secs,
                                  std::to_string(run.kills) + " kills", NameOf(run.how)}) {
    line += std::string(LogDot) + part;
  }
  return line;
}

// Progress from before there were records has only the lines of the log: this reads what they tell.
std::vector<OldRun> FromLines(const Lines& log) {
  std::vector<OldRun> runs;
  for (auto line = log.list.rbegin(); line != log.list.rend(); ++line) {
    const auto parts = LogParts(*line);
    if (parts.size() < 5) continue;
    const auto clock = Split(parts[2], ":");
    OldRun& run = runs.emplace_back();
    run.hero = parts[0], run.biome = parts[1], run.how = EndNamed(parts[4]);
    run.secs = Clamp(Number(clock[0]), 0, 9999) * 60 + (clock.size() > 1 ? Clamp(Number(clock[1]), 0, 59) : 0);
    run.kills = Number(Split(parts[3], " ")[0]);
  }
  return runs;
}

}  // namespace

std::vector<std::string_view> LogParts(std::string_view line) {
  return Split(line, LogDot);
}

std::vector<OldRun> OldRuns(const Progress& p) {
  if (p.oldRuns.empty()) return FromLines(p.log);
  std::vector<OldRun> runs;
  for (const std::string_view line : Split(p.oldRuns, "\n")) {
    const auto fields = Split(line, "\t");
    if (fields.size() < 8) continue;
    OldRun& run = runs.emplace_back();
    run.hero = fields[0], run.biome = fields[1], run.how = EndNamed(fields[4]), run.cause = fields[5];
    run.secs = Number(fields[2]), run.kills = Number(fields[3]);
    run.gold = Number(fields[6]), run.score = Number(fields[7]);
  }
  return runs;
}

void LogRun(Progress& p, const WorldState& ride, RideEnd how) {
  if (p.devMode) return;
  OldRun now;
  now.hero = ride.player.hero->name, now.biome = ride.CurBiome().name, now.how = how;
  if (how == RideEnd::Lost) now.cause = ride.lastHurtBy;
  now.secs = int(ride.run.time), now.kills = ride.run.kills;
  now.gold = ride.run.goldEarned, now.score = ride.run.Score();

  std::vector<OldRun> runs = OldRuns(p);
  runs.insert(runs.begin(), now);
  if (runs.size() > MostRuns) runs.resize(MostRuns);
  p.oldRuns.clear();
  for (const OldRun& run : runs) {
    if (!p.oldRuns.empty()) p.oldRuns += '\n';
    p.oldRuns += run.hero + '\t' + run.biome + '\t' + std::to_string(run.secs) + '\t' + std::to_string(run.kills) +
                 '\t' + NameOf(run.how) + '\t' + run.cause + '\t' + std::to_string(run.gold) + '\t' +
                 std::to_string(run.score);
  }
  p.log.list.push_back(Line(now));
  if (p.log.list.size() > MostLines) p.log.list.erase(p.log.list.begin());
}

}  // namespace Dravo::Sim
