#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>

// The player's language. Code speaks English; whatever reaches the screen passes through Shown. Texts of the interface
// do so by themselves, letters in the world ask for Translated.
namespace Dravo::View::Words {

std::string Translated(const std::string& english);  // the same text when the table has nothing for it
std::string Shown(const std::string& english);       // and with the buttons of what the player holds
std::string Capitals(const std::string& english);    // translated, in the capitals of that language

// Code names keys alone: "[E] Talk", and {E} where a key is drawn. Shown turns them into a gamepad's buttons while one
// is in use, and leaves out what a phone does not have.
const char* KeyPicture(std::string_view braced);  // of {E} on the device in use, or of {North} itself; or none

void Start();         // once, before anything is written
void FollowDevice();  // once a frame: what is on the screen changes with the player's hands
void Refresh();       // all texts of the interface, after the language has changed

// Reads another table than the pack's: "English, tab, translation", a line each; {0} to {5} stand for anything.
void Use(std::string_view table);
// Such tables, line by line: what stands before the tab and behind it. \n breaks a line, # begins a comment.
void EachRow(std::string_view table, const std::function<void(std::string left, std::string right)>& row);
const std::set<std::string>& Missing();  // what was asked for in vain, for translators

}  // namespace Dravo::View::Words
