/*
 * Builds the texts that describe an item from its definition in the content tables. Describe picks
 * the table by the item's kind and fills one ItemText. A gun's effects and its own text go through
 * Dedupe together, which splits them into lines and sentences and drops what was already said.
 * Relics and active items take their description as it is written.
 */
#include "view/base/ItemText.h"

#include <set>

#include "sim/base/Strings.h"
#include "sim/content/Content.h"
#include "sim/content/Gauge.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"

namespace Dravo::View {

using namespace Sim;

namespace {

// No line break in here: Dedupe has already split the text at those.
constexpr std::string_view Blanks = " \t\r\f\v";

std::string_view SlotName(RelicSlot slot) {
  switch (slot) {
    case RelicSlot::Poncho:
      return "poncho";
    case RelicSlot::Hat:
      return "hat";
    case RelicSlot::Star:
      return "star";
    case RelicSlot::Bullet:
      return "bullet";
    case RelicSlot::Amulet:
      return "amulet";
  }
  return {};
}

// The first sentence of a line, and the line without it.
std::string_view NextSentence(std::string_view& line) {
  for (size_t end = line.find_first_of(".!?"); end != line.npos; end = line.find_first_of(".!?", end + 1)) {
    // A stop ends a sentence only when a blank follows, so "1.5" and the first two dots of "..."
    // do not cut it. A stop at the very end is left to the code below, which returns the whole
    // rest.
    if (end + 1 == line.size() || Blanks.find(line[end + 1]) == Blanks.npos) continue;
    const std::string_view sentence = line.substr(0, end + 1);
    line.remove_prefix(end + 1);
    return Trim(sentence);
  }
  const std::string_view rest = Trim(line);
  line = {};
  return rest;
}

// Equal for sentences that differ only in capitals, a bullet or their last stop.
std::string Gist(std::string_view sentence) {
  // For text made of stops alone the search gives npos, and npos + 1 is 0, so the gist is empty.
  // "- Burns foes." and "burns foes!" both become "BURNS FOES".
  sentence = sentence.substr(0, sentence.find_last_not_of(".!? ") + 1);
  if (sentence.starts_with("- ")) sentence.remove_prefix(2);
  return Upper(sentence);
}

}  // namespace

// `seen` spans the whole text, not one line: "Burns foes.\n- burns foes. Slows." becomes "Burns
// foes.\nSlows.", in the wording that came first.
std::string Dedupe(std::string_view text) {
  std::string kept;
  std::set<std::string> seen;
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    std::string fresh;                                                // what is left of the line
    // Gaps skip the sentence loop; otherwise the second of them would count as a repeat and
    // vanish.
    if (line == "<size=9> </size>" || line == "<size=12> </size>") {  // a gap between two effects
      fresh = line;
      line = {};
    }
    while (!line.empty()) {
      const std::string_view sentence = NextSentence(line);
      const std::string gist = Gist(sentence);
      // The insert both asks and remembers. Sentences with an empty gist are kept each time, as
      // there is nothing to compare.
      if (sentence.empty() || (!gist.empty() && !seen.insert(gist).second)) continue;
      if (!fresh.empty()) fresh += ' ';
      fresh += sentence;
    }
    // Empty lines, and lines with only repeats, leave no blank line behind.
    if (fresh.empty()) continue;
    if (!kept.empty()) kept += '\n';
    kept += fresh;
  }
  return kept;
}

ItemText Describe(ItemKind kind, std::string_view id) {
  if (kind == ItemKind::Weapon) {
    const WeaponDef& gun = Content::Weapon(id);
    return {.name = gun.name,
            .type = std::string(Content::RarityName(gun.rarity)) + " gun",
            .stats = gun.Stats(),
            .desc = Dedupe(Gauge::Effects(gun) + gun.desc),
            .sprite = gun.Sprite(),
            .rarity = gun.rarity};
  }
  if (kind == ItemKind::Relic) {
    const RelicDef& relic = Content::Relic(id);
    return {.name = relic.name,
            .type = std::string(Content::RarityName(relic.rarity)) + " " + std::string(SlotName(relic.slot)) +
                    "  \u00B7  passive",
            .stats = {},
            .desc = relic.desc,
            .sprite = relic.Sprite(),
            .rarity = relic.rarity};
  }
  // Every kind other than weapon and relic ends up here and is looked up as a utility.
  const UtilityDef& item = Content::Utility(id);
  return {.name = item.name,
          .type = std::string(Content::RarityName(item.rarity)) + " active item",
          .stats = {},
          .desc = "When activated: " + item.desc + "\nCooldown: " + std::to_string(item.rooms) +
                  (item.rooms == 1 ? " room" : " rooms"),
          .sprite = item.sprite,
          .rarity = item.rarity};
}

}  // namespace Dravo::View
