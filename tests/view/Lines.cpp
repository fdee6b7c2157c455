// Every line of the code that a player may read has its translation, also those that players hardly ever see.
#include <gtest/gtest.h>
#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Files.h"
#include "view/base/Settings.h"
#include "view/base/Words.h"

namespace {

using Dravo::View::Words::Missing;

// A text between quotes, or a character of the code around them.
struct Token {
  char code = 0;
  std::string text;
};

std::vector<Token> Read(std::string_view code) {
  std::vector<Token> tokens;
  for (size_t i = 0; i < code.size(); i++) {
    if (code.substr(i).starts_with("static_assert(")) {  // read by developers
      i = code.find('(', i);
      for (int depth = 1; depth > 0 && ++i < code.size();) depth += (code[i] == '(') - (code[i] == ')');
      continue;
    }
    const char c = code[i];
    if (code.substr(i, 2) == "//" || (c == '#' && (i == 0 || code[i - 1] == '\n'))) {
      i = std::min(code.find('\n', i), code.size());
    } else if (c == '"' || (c == '\'' && (i == 0 || !std::isdigit(uint8_t(code[i - 1]))))) {
      std::string text;
      for (i++; code[i] != c; i++) {
        if (code[i] == '\\' && code[++i] == 'n') {
          text += '\n';
        } else if (code.substr(i, 5) == "u00B7") {
          text += "·", i += 4;
        } else {
          text += code[i];
        }
      }
      const bool goesOn = c == '"' && !tokens.empty() && !tokens.back().code;
      if (goesOn) {
        tokens.back().text += text;
      } else if (c == '"') {
        tokens.push_back({0, text});
      } else {
        tokens.push_back({'0', ""});
      }
    } else if (!std::isspace(uint8_t(c))) {
      tokens.push_back({c, ""});
    }
  }
  return tokens;
}

struct Line {
  std::string words;
  std::string call;  // whose argument it is; none: it stands in a list, or behind a sign
};

// The name before the bracket that is open at `i`, when nothing but a comma or that bracket stands before the text.
std::string CallAt(const std::vector<Token>& tokens, size_t i) {
  if (i == 0 || (tokens[i - 1].code != '(' && tokens[i - 1].code != ',')) return {};
  int depth = 0;
  while (i-- > 0 && depth <= 0) {
    const char c = tokens[i].code;
    depth += (c == '(' || c == '{') - (c == ')' || c == '}');
    if (depth > 0 && c == '{') return {};
  }
  std::string name;
  for (; i < tokens.size() && std::isalnum(uint8_t(tokens[i].code)); i--) name.insert(name.begin(), tokens[i].code);
  return name.empty() ? "(" : name;
}

// "Take " + name + "." reads "Take 7."; of two texts to choose from, the last one.
std::vector<Line> LinesOf(const std::vector<Token>& tokens) {
  std::vector<Line> lines;
  for (size_t i = 0; i < tokens.size(); i++) {
    if (tokens[i].code) continue;
    const std::string call = CallAt(tokens, i);
    std::string line = (i > 0 && tokens[i - 1].code == '+' ? "7" : "") + tokens[i].text;
    while (i + 2 < tokens.size() && tokens[i + 1].code == '+' && tokens[i + 2].code != '=') {
      i += 2;
      if (!tokens[i].code) {
        line += tokens[i].text;
        continue;
      }
      std::string value = "7", code;
      for (int depth = 0; i < tokens.size(); i++) {
        const char c = tokens[i].code;
        if (depth == 0 && std::string_view("+,;?)}]").find(c ? c : 'x') != std::string_view::npos) break;
        if (c) code += c;
        depth += c == '(' || c == '{' || c == '[';
        depth -= c == ')' || c == '}' || c == ']';
        if (!c && depth == 1) value = tokens[i].text;
      }
      i--;
      line += code.starts_with("Money(") ? "$7" : value;
    }
    lines.push_back({line, call});
  }
  return lines;
}

// Not for players, or never seen as they stand here: a gun's abilities follow a dash, which the items are asked for.
// What main.cpp says comes in both languages at once.
bool ForOthers(const std::filesystem::path& file) {
  static const std::regex others(
      "/(bot|dev|ride)/|/main|Developer|Check\\.cpp|SaveData|Gauge\\.cpp|BossArms|Snd\\.cpp|base/Words\\.cpp");
  return std::regex_search(file.string(), others);
}

const std::set<std::string> Others{
    // Names of things on a page, of riders' pictures and of a key
    "Boss card", "Disc", "Finish", "Page", "Stick", "Printed", "Tip", "Touch editor", "Touch editor's ground", "North",
    "East", "West", "GAMBLER", "TRACKER", "PONCHO", "WIDOW", "HOLIDAY", "BURT", "CRANE", "MIKE", "SPACE",
    // Sounds
    "Boom", "Bottle", "Bow", "Die", "Growl", "Ricochet", "Throw",
    // Always a part of a longer line
    "  (the other prizes are left behind)", "7 (stop )", "7beat a boss of 7.", "7beat both bosses of 7.",
    "Finish the trail 7 times.", "7. Didn't take many with him.", "Shot dead", "Blown up", "Burned to death",
    "Lost down a hole", "Caught in a trap", "Crushed", "Bitten to death", "Cut down", "7 REWARD", "7 active item",
    "7 gun", "active item", "[E] Talk to ",
    // For the log
    "Art: missing sprite ", "FloorGen failed", "Load failed: 7", "The file cannot be read.",
    "There is no 7 called \"7\".", "no building \"7\"", "the pack lacks 7"};

// Calls of the screen that show what they are given. Others name a sound or a part of a page.
const std::set<std::string> Shows{"News",      "Banner", "Write",   "Notice",    "Translated",
                                  "AddSwitch", "Button", "AddLine", "addButton", "addSmall"};

}  // namespace

TEST(Lines, AreAllTranslated) {
  using namespace Dravo::View;
  Settings::language = Settings::Turkish;
  const std::string table = Engine::ReadFile("resources/loc_tr.txt").value();
  Words::LoadTable(table);
  // Two words, or one that is called out; of the rules any that begins like a sentence
  const std::regex prose(
      "[A-Za-z0-9][,.:!?']* +[(]?[A-Za-z]|^[A-Z][A-Za-z'-]+[!?.]+$|^[A-Z]{4,}$|^[A-Z][a-z]+:? [(]?7"),
      word("[A-Z][a-z]+"), gap("\\{\\d\\}");
  std::map<std::string, std::string> untranslated;
  size_t read = 0;
  for (const char* room : {"sim", "view"}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
      const std::string kind = file.path().extension().string();
      if ((kind != ".cpp" && kind != ".h") || ForOthers(file.path())) continue;
      for (const auto& [line, call] : LinesOf(Read(Engine::ReadFile(file.path().string()).value()))) {
        const std::string words = std::regex_replace(line.substr(line.find('|') + 1), gap, "7");  // "who|what he says"
        const bool named = room == std::string("view") && !call.empty() && !Shows.contains(call);
        const bool single = !named && std::regex_match(words, word);
        if ((!single && !std::regex_search(words, prose)) || Others.contains(words)) continue;
        const std::set<std::string> known = Missing();
        Words::Translated(words);
        read++;
        if (Missing() != known) untranslated[words] = file.path().string();
      }
    }
  }
  const std::string lessons = Engine::ReadFile("resources/tutorial.txt").value();
  Words::EachRow(lessons, [&](const std::string&, const std::string& words) {
    const std::set<std::string> before = Missing();
    Words::Translated(words);
    if (Missing() != before) untranslated[words] = "resources/tutorial.txt";
  });
  for (const auto& [line, file] : untranslated) ADD_FAILURE() << file << ": " << line;
  EXPECT_GT(read, 1500u);
  Settings::language = 0;
}
