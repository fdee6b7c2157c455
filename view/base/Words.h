#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>

// Localisation. The code is written in English, and its texts are the keys of the translation table. All texts of the
// interface pass through Localized by themselves; code that draws letters into the world calls Translated.
namespace Dravo::View::Words {

std::string Translated(const std::string& english);  // the English text when the table has no translation
std::string Capitals(const std::string& english);    // translated, in capitals by the rules of that language

// Translated, and with the buttons of the device in use. Texts name keys of the keyboard: "[E] Talk", or {E} where the
// key is drawn as a picture. A gamepad's buttons take their place while one is in use; touch devices show
// only the names of buttons on the screen.
std::string Localized(const std::string& english);
// The picture for {E} on the device in use, or for a button such as {North}. Null when there is none.
const char* KeyPicture(std::string_view braced);

// Labels that a gamepad's or a phone's player reads in other words
inline constexpr const char *PickARoom = "CLICK A ROOM TO GO THERE", *ClickAgain = "Sure? Click again",
                            *BackToTown = "Back to Town  [R]";

inline constexpr const char* Banknote = "\uE100";  // a letter that is a picture, for any text
inline constexpr char32_t BanknoteLetter = U'\uE100';

void Start();         // once, before the first text is shown
void FollowDevice();  // once a frame: texts change when the player picks up a gamepad or puts it down
void Refresh();       // shows all texts of the interface again, after the language has changed

// A table has a line for each text: "English, tab, translation". {0} to {9} stand for any words, \n is a line break,
// and # begins a comment.
void LoadTable(std::string_view table);  // in place of the one in the pack
void EachRow(std::string_view table, const std::function<void(std::string left, std::string right)>& row);
const std::set<std::string>& Missing();  // texts that were asked for and have no translation

}  // namespace Dravo::View::Words
