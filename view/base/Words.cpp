#include "view/base/Words.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/App.h"
#include "engine/Input.h"
#include "engine/Text.h"
#include "engine/Texture.h"
#include "engine/Ui.h"
#include "sim/base/Strings.h"
#include "view/base/Art.h"
#include "view/base/Bindings.h"
#include "view/base/Settings.h"
#include "view/base/Touch.h"

namespace Dravo::View::Words {

namespace {

constexpr size_t CacheSize = 6000;
constexpr std::string_view Dot = "·", SentenceEnds = ".!?:", Blanks = " \t\n\r\f\v";

// A text with gaps for any words, such as "{0} rides with you".
struct Pattern {
  std::vector<std::string> literals;  // the text before, between and after the gaps: one more than gaps
  std::vector<int> gaps;              // the number in each gap's braces
  std::string translation;
};

bool loaded = false;
std::unordered_map<std::string, std::string> exact;  // the table's rows without gaps
std::unordered_map<std::string, std::string> cache;  // whole texts that were translated before
std::vector<Pattern> patterns;
// The patterns that can match a text with that first byte, in the table's order.
std::array<std::vector<const Pattern*>, 256> byFirstByte;
std::set<std::string> missing;

bool Blank(char c) {
  return Blanks.find(c) != std::string_view::npos;
}

bool GapAt(std::string_view s, size_t i) {
  return i + 2 < s.size() && s[i] == '{' && s[i + 1] >= '0' && s[i + 1] <= '9' && s[i + 2] == '}';
}

// Whether there is anything to translate: Latin letters with or without accents, in UTF-8. Digits, signs and card suits
// need no translation.
bool HasLetters(std::string_view s) {
  for (size_t i = 0; i < s.size(); i++) {
    const auto c = uint8_t(s[i]);
    if ((c | 32) >= 'a' && (c | 32) <= 'z') return true;
    if (c < 0xC3 || c > 0xCA || i + 1 == s.size()) continue;
    const auto next = uint8_t(s[i + 1]);
    const bool timesOrDivision = c == 0xC3 && (next == 0x97 || next == 0xB7);
    if (!timesOrDivision) return true;
  }
  return false;
}

std::string WithBreaks(std::string_view s) {
  std::string out;
  for (size_t i = 0; i < s.size(); i++) {
    const bool lineBreak = s.substr(i, 2) == "\\n";
    out += lineBreak ? '\n' : s[i];
    i += lineBreak;
  }
  return out;
}

void Add(const std::string& english, std::string translation) {
  Pattern pattern{{""}, {}, std::move(translation)};
  for (size_t i = 0; i < english.size(); i++) {
    if (!GapAt(english, i)) {
      pattern.literals.back() += english[i];
      continue;
    }
    pattern.gaps.push_back(english[i + 1] - '0');
    pattern.literals.emplace_back();
    i += 2;
  }
  if (pattern.gaps.empty()) {
    exact[english] = std::move(pattern.translation);
  } else {
    patterns.push_back(std::move(pattern));
  }
}

// The words in the pattern's gaps, each as short as possible but never empty. Nothing when the text does not match.
std::optional<std::vector<std::string_view>> Match(const Pattern& pattern, std::string_view s) {
  const auto& literals = pattern.literals;
  if (!s.starts_with(literals.front()) || !s.ends_with(literals.back())) return {};
  std::vector<std::string_view> gaps;
  size_t from = literals.front().size();
  for (size_t i = 1; i < literals.size(); i++) {
    const bool last = i + 1 == literals.size();
    if (last && s.size() < from + 1 + literals[i].size()) return {};
    const size_t to = last ? s.size() - literals[i].size() : s.find(literals[i], from + 1);
    if (to == std::string_view::npos) return {};
    gaps.push_back(s.substr(from, to - from));
    from = to + literals[i].size();
  }
  return gaps;
}

void NoteMissing(std::string_view text) {
  if (missing.size() < CacheSize) missing.emplace(text);
}

// Sentences in a gap may have gaps of their own, up to this depth.
constexpr int DeepestGap = 1;
std::string TranslateLine(const std::string& s, int depth);

// The words in a gap are translated, too, if they are a name from the table or a sentence.
std::string TranslateGap(const std::string& s, int depth) {
  if (const auto it = exact.find(s); it != exact.end()) return it->second;
  const size_t space = s.find(' ', 1);
  const bool sentence = space != std::string::npos && s.find_first_of(SentenceEnds) != std::string::npos;
  if (depth <= DeepestGap && sentence) return TranslateLine(s, depth + 1);
  // "2 robbers" lacks a translation. Two words with capitals are a name, which is the same in every language.
  if (space != std::string::npos && std::islower(uint8_t(s[space + 1]))) NoteMissing(s);
  return s;
}

// A text that the table has as a whole, exactly or by a pattern.
std::optional<std::string> WholeText(const std::string& s, int depth) {
  if (const auto it = exact.find(s); it != exact.end()) return it->second;
  if (s.empty()) return {};
  for (const Pattern* candidate : byFirstByte[uint8_t(s[0])]) {
    const Pattern& pattern = *candidate;
    const auto gaps = Match(pattern, s);
    if (!gaps) continue;
    std::array<std::string, 10> filled;
    for (size_t i = 0; i < gaps->size(); i++) {
      filled[size_t(pattern.gaps[i])] = TranslateGap(std::string((*gaps)[i]), depth);
    }
    const std::string& translation = pattern.translation;
    std::string out;
    for (size_t i = 0; i < translation.size(); i++) {
      if (GapAt(translation, i)) {
        out += filled[size_t(translation[i + 1] - '0')];
        i += 2;
      } else {
        out += translation[i];
      }
    }
    return out;
  }
  return {};
}

// Some texts have columns: "Whiskey  [Space]", "Buy it  ·  Swap it". If such a break begins at the blank `at`, its
// length; 0 for a blank between words.
size_t ColumnBreak(std::string_view s, size_t at) {
  const auto blanks = [&](size_t from) {
    const size_t end = s.find_first_not_of(Blanks, from);
    return (end == std::string_view::npos ? s.size() : end) - from;
  };
  const size_t before = blanks(at), next = at + before;
  if (s.substr(next).starts_with(Dot)) {
    if (const size_t after = blanks(next + Dot.size())) return before + Dot.size() + after;
  }
  return before >= 3 || (before == 2 && s[next] == '[') ? before : 0;
}

// The same for a break between two sentences: the length of its blanks, or 0.
size_t SentenceBreak(std::string_view s, size_t at) {
  if (at == 0 || SentenceEnds.find(s[at - 1]) == std::string_view::npos) return 0;
  return std::min(s.find_first_not_of(Blanks, at), s.size()) - at;
}

using BreakLength = size_t(std::string_view, size_t at);

// Translates a text as a whole if the table has it, else part by part.
std::string TranslateParts(const std::string& s, int depth, BreakLength* breakAt,
                           std::string (*translatePart)(const std::string&, int)) {
  if (!HasLetters(s)) return s;
  const std::string_view core = Sim::Trim(s);
  const std::string before = s.substr(0, size_t(core.data() - s.data())), after = s.substr(before.size() + core.size());
  if (const auto whole = WholeText(std::string(core), depth)) return before + *whole + after;
  std::string out = before;
  size_t from = 0;
  for (size_t i = 0; i < core.size(); i++) {
    if (!Blank(core[i])) continue;
    if (const size_t length = breakAt(core, i)) {
      out += translatePart(std::string(core.substr(from, i - from)), depth);
      out += core.substr(i, length);
      from = i + length;
      i = from - 1;
    } else {
      i = core.find_first_not_of(Blanks, i) - 1;
    }
  }
  return out + translatePart(std::string(core.substr(from)), depth) + after;
}

std::string TranslateSentences(const std::string& s, int depth) {
  return TranslateParts(s, depth, SentenceBreak, [](const std::string& sentence, int level) {
    const auto translated = WholeText(sentence, level);
    if (!translated && HasLetters(sentence)) NoteMissing(sentence);
    return translated.value_or(sentence);
  });
}

std::string TranslateLine(const std::string& s, int depth) {
  return TranslateParts(s, depth, ColumnBreak, TranslateSentences);
}

// Line by line. Tags such as <size=9> stay where they are.
std::string TranslateLines(const std::string& s) {
  std::string out, line;
  const auto endLine = [&] {
    out += TranslateLine(line, 0);
    line.clear();
  };
  for (size_t i = 0; i < s.size(); i++) {
    const size_t close = s[i] == '<' ? s.find('>', i + 2) : std::string::npos;
    if (s[i] == '\n') {
      endLine();
      out += '\n';
    } else if (close != std::string::npos) {
      endLine();
      out += s.substr(i, close + 1 - i);
      i = close;
    } else {
      line += s[i];
    }
  }
  endLine();
  return out;
}

}  // namespace

void EachRow(std::string_view table, const std::function<void(std::string left, std::string right)>& row) {
  for (size_t from = 0, end; from < table.size(); from = end + 1) {
    end = std::min(table.find('\n', from), table.size());
    std::string_view line = table.substr(from, end - from);
    if (line.ends_with('\r')) line.remove_suffix(1);
    const size_t tab = line.find('\t');
    if (line.starts_with('#') || tab == line.npos || tab == 0) continue;
    row(WithBreaks(line.substr(0, tab)), WithBreaks(line.substr(tab + 1)));
  }
}

void LoadTable(std::string_view table) {
  exact.clear(), cache.clear(), patterns.clear(), missing.clear();
  loaded = true;
  EachRow(table, Add);
  for (size_t byte = 0; byte < byFirstByte.size(); byte++) {
    byFirstByte[byte].clear();
    for (const Pattern& pattern : patterns) {
      const std::string& first = pattern.literals.front();
      if (first.empty() || uint8_t(first[0]) == byte) byFirstByte[byte].push_back(&pattern);
    }
  }
}

std::string Translated(const std::string& english) {
  if (Settings::language != Settings::Turkish || !HasLetters(english)) return english;
  if (!loaded) LoadTable(Engine::FindBytes("loc_tr"));
  if (const auto it = cache.find(english); it != cache.end()) return it->second;
  std::optional<std::string> whole = WholeText(english, 0);
  if (cache.size() > CacheSize) cache.clear();
  return cache[english] = whole ? std::move(*whole) : TranslateLines(english);
}

std::string Capitals(const std::string& english) {
  if (Settings::language != Settings::Turkish) return Sim::Upper(english);
  constexpr std::pair<std::string_view, std::string_view> letters[] = {{"i", "İ"}, {"ı", "I"}, {"ç", "Ç"}, {"ğ", "Ğ"},
                                                                       {"ö", "Ö"}, {"ş", "Ş"}, {"ü", "Ü"}, {"â", "Â"},
                                                                       {"î", "Î"}, {"û", "Û"}};
  const std::string text = Translated(english);
  std::string out;
  for (size_t i = 0; i < text.size();) {
    const std::string_view rest = std::string_view(text).substr(i);
    const auto it =
        std::find_if(std::begin(letters), std::end(letters), [&](const auto& l) { return rest.starts_with(l.first); });
    const bool special = it != std::end(letters);
    out += special ? std::string(it->second) : Sim::Upper(rest.substr(0, 1));
    i += special ? it->first.size() : 1;
  }
  return out;
}

// === The names of keys and buttons

namespace {

// A key as texts name it: in words, as in "[Space] Drink it", or drawn, as in {SPACE}.
struct KeyName {
  const char* name;
  const char* picture;      // null: it is never drawn
  std::string_view button;  // of a gamepad, that does the same; empty: none
};
constexpr KeyName Keys[] = {{"W", "ui_key_w", {}},
                            {"A", "ui_key_a", {}},
                            {"S", "ui_key_s", {}},
                            {"D", "ui_key_d", {}},
                            {"F", "ui_key_f", {}},
                            {Bindings::Interact.keyName, "ui_key_e", Bindings::Interact.buttonName},
                            {Bindings::Dynamite.keyName, "ui_key_q", Bindings::Dynamite.buttonName},
                            {Bindings::Reload.keyName, "ui_key_r", Bindings::Reload.buttonName},
                            {Bindings::Map.keyName, "ui_key_tab", Bindings::Map.buttonName},
                            {"SPACE", "ui_key_space", Bindings::Utility.buttonName},
                            {"LMB", "ui_key_lmb", Bindings::Fire.buttonName},
                            {"RMB", "ui_key_rmb", Bindings::Roll.buttonName},
                            {Bindings::Utility.keyName, nullptr, Bindings::Utility.buttonName},
                            {Bindings::Roll.keyName, nullptr, Bindings::Roll.buttonName},
                            {"Esc", nullptr, "East"},
                            {"Enter", nullptr, "Start"}};

struct Symbol {
  std::string_view name;
  const char* picture;
};
// Of a gamepad. In a text each of them is a character of its own, counted from FirstButton in Unicode's private use
// area.
constexpr Symbol Buttons[] = {
    {"South", "ui_pad_south"},       {"East", "ui_pad_east"},           {"West", "ui_pad_west"},
    {"North", "ui_pad_north"},       {"LShoulder", "ui_pad_lshoulder"}, {"RShoulder", "ui_pad_rshoulder"},
    {"LTrigger", "ui_pad_ltrigger"}, {"RTrigger", "ui_pad_rtrigger"},   {"LStick", "ui_pad_lstick"},
    {"RStick", "ui_pad_rstick"},     {"Back", "ui_pad_back"},           {"Start", "ui_pad_start"}};
constexpr char32_t FirstButton = 0xE000;

// The button for a key, by its English or its translated name. Any other name is returned as it is.
std::string_view ButtonOf(std::string_view name) {
  for (const KeyName& key : Keys) {
    if (key.button.empty()) continue;
    const auto translated = exact.find(key.name);
    if (name == key.name || (translated != exact.end() && name == translated->second)) return key.button;
  }
  return name;
}

// If a name in brackets or braces begins at `from`, where it ends; else `from`.
size_t EndOfName(std::string_view text, size_t from) {
  const char close = text[from] == '[' ? ']' : text[from] == '{' ? '}' : 0;
  const size_t end = close ? text.find(close, from) : text.npos;
  return end == text.npos ? from : end;
}

// What takes the place of a name in brackets or braces while a gamepad is in use. Empty when it names no button.
std::string ButtonText(std::string_view bracketed) {
  const std::string_view name = ButtonOf(bracketed.substr(1, bracketed.size() - 2));
  const auto symbol =
      std::find_if(std::begin(Buttons), std::end(Buttons), [&](const Symbol& s) { return s.name == name; });
  if (symbol == std::end(Buttons)) return {};
  if (bracketed[0] == '{') return "{" + std::string(name) + "}";
  return {char(0xEE), char(0x80), char(0x80 + (symbol - std::begin(Buttons)))};  // FirstButton + n in UTF-8
}

std::string WithButtons(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); i++) {
    const size_t end = EndOfName(text, i);
    const std::string button = end > i ? ButtonText(text.substr(i, end + 1 - i)) : "";
    if (button.empty()) {
      out += text[i];
    } else {
      out += button;
      i = end;
    }
  }
  return out;
}

bool padInUse = false;

std::string ForGamepad(const std::string& english) {
  if (english == "X") return ButtonText("[Esc]");  // the cross that closes a page
  constexpr std::pair<std::string_view, const char*> swaps[] = {
      {PickARoom, "[RStick]  PICK A ROOM TO GO THERE  [South]"},
      {ClickAgain, "Sure? Press again"},
      {BackToTown, "Back to Town"}};
  for (const auto& [text, onPad] : swaps) {
    if (english == text) return WithButtons(Translated(onPad));
  }
  // A text that is nothing but a button needs no translation.
  const bool onlyButton = english.starts_with('[') && EndOfName(english, 0) + 1 == english.size();
  const std::string button = onlyButton ? ButtonText(english) : "";
  return button.empty() ? WithButtons(Translated(english)) : button;
}

std::string ForTouch(const std::string& english) {
  if (english == PickARoom) return Translated("TAP A ROOM TO GO THERE");
  std::string text = Translated(english);
  // "[R] Swap it" names the button on the screen that does it. All other keys are left out: on a phone one taps the
  // words.
  constexpr std::pair<const char*, const char*> buttons[] = {{Bindings::Reload.keyName, Touch::LoadLabel},
                                                             {Bindings::Dynamite.keyName, Touch::DynamiteLabel},
                                                             {Bindings::Roll.keyName, Touch::RollLabel}};
  for (const auto& [key, button] : buttons) {
    const std::string name = "[" + Translated(key) + "] ";
    for (size_t at; (at = text.find(name)) != std::string::npos;) {
      text.replace(at, name.size(), "[" + Translated(button) + "] ");
    }
  }
  const std::string space = "  " + Translated("[Space]");  // the only one of the keys below with a translated name
  for (const std::string_view key : {"[E] ", space.c_str(), "  [E]", " [E]", "  [Esc]", "  [Enter]", "  [R]"}) {
    for (size_t at; (at = text.find(key)) != std::string::npos;) text.erase(at, key.size());
  }
  return text;
}

}  // namespace

std::string Localized(const std::string& english) {
  return padInUse ? ForGamepad(english) : Engine::IsTouchDevice() ? ForTouch(english) : Translated(english);
}

const char* KeyPicture(std::string_view braced) {
  std::string_view name = braced.substr(1, braced.size() - 2);
  if (padInUse) name = ButtonOf(name);
  for (const KeyName& key : Keys) {
    if (key.name == name) return key.picture;
  }
  for (const Symbol& button : Buttons) {
    if (button.name == name) return button.picture;
  }
  return nullptr;
}

void Start() {
  char32_t letter = FirstButton;
  for (const Symbol& button : Buttons) Engine::SetPictureLetter(letter++, Art::TryGet(button.picture));
  Engine::SetPictureLetter(BanknoteLetter, Art::TryGet("ui_paper"));
}

void FollowDevice() {
  const bool inUse = Engine::TheGamepad().inUse;
  if (std::exchange(padInUse, inUse) != inUse) Refresh();
}

void Refresh() {
  const bool changes = Settings::language == Settings::Turkish || Engine::IsTouchDevice() || padInUse;
  Engine::SetTranslation(changes ? Localized : std::function<std::string(const std::string&)>());
}

const std::set<std::string>& Missing() {
  return missing;
}

}  // namespace Dravo::View::Words
