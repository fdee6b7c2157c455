/*
 * Holds the fixed tables of the town and finds their rows by id. All lookups go through Row, which
 * returns a pointer into a table, or null. Find, FindService and FindLot pass the null on, while
 * Get and LotOf send it through Sure, which throws. The id of a house ties the tables together, so
 * a new house needs a row in Buildings and one in Lots.
 */
#include "sim/content/Town.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace Dravo::Sim::Town {

// clang-format off
constexpr std::array<Building, 8> Buildings{{
    {House::Saloon, "The Lucky Dollar Saloon", "Wanda Pierce", "CH:TOWNLADY", "Talk business", "Saloon Keeper"},
    {House::Gunsmith, "Kane & Sons, Gunsmiths", "Ezra Kane", "CH:BLACKSMITH", "Look over the guns", "Gunsmith"},
    {House::Store, "Quill's General Store", "Hollis Quill", "CH:BARKEEP", "Browse the shelves", "Storekeeper"},
    {House::Doctor, "Dr. Pratt, Physician", "Dr. Josiah Pratt", "CH:DOC", "See the doctor", "Physician"},
    {House::Bank, "First Bank of Dusty Hollow", "Thaddeus Grey", "CH:TOWNSMAN", "Speak to the banker", "Banker"},
    {House::Sheriff, "Sheriff's Office & Jail", "Sheriff Amos Reed", "CH:BOONE", "Read the board", "Sheriff"},
    {House::Church, "Dusty Hollow Chapel", "Reverend Matthias Hale", "CH:ENBUTLER", "Speak with the Reverend", "Preacher"},
    {House::Stable, "Ortega Livery & Stable", "Lupe Ortega", "CH:COWHAND", "Saddle up", "Livery Owner"},
}};

// The number of rows must match the size, here and in Town.h: a missing row would leave an empty
// service at the end, and the check below does not cover this table. Within a house the cost rises
// by 1 from row to row. The sheriff sells nothing.
const std::array<Service, 22> Services{{
    {Service::LooseTalk, House::Saloon, "Loose Talk", "Every map is known", 1},
    {Service::LuckyCoin, House::Saloon, "Lucky Coin", "Better finds", 2},
    {Service::HiredGun, House::Saloon, "Hired Gun", "Ride out with a Rare gun", 3},
    {Service::OiledAction, House::Gunsmith, "Oiled Action", "Reload 20% faster", 1},
    {Service::HotLoads, House::Gunsmith, "Hot Loads", "+25% damage", 2},
    {Service::RackGun, House::Gunsmith, "Gun from the Rack", "Ride out with an Epic gun", 3},
    {Service::SpareKeys, House::Store, "Spare Keys", "+2 keys", 1},
    {Service::PowderBox, House::Store, "Powder Box", "+4 dynamite", 2},
    {Service::RareFind, House::Store, "Rare Find", "Ride out with a Rare charm", 3},
    {Service::Laudanum, House::Doctor, "Laudanum", "+1 armor", 1},
    {Service::Tonic, House::Doctor, "Tonic", "+1 heart", 2},
    {Service::SurgeonsKit, House::Doctor, "Surgeon's Kit", "+2 hearts", 3},
    {Service::SmallLoan, House::Bank, "Small Loan", "+$50", 1},
    {Service::LetterOfCredit, House::Bank, "Letter of Credit", "+$120", 2},
    {Service::BankDraft, House::Bank, "Bank Draft", "+$200", 3},
    {Service::Blessing, House::Church, "Blessing", "Heal 1 more heart between stops", 1},
    {Service::HolyWater, House::Church, "Holy Water", "+1 armor at every stop", 2},
    {Service::LastRites, House::Church, "Last Rites", "Survive one killing blow", 3},
    {Service::OldNag, House::Stable, "Old Nag", "You start with no bonuses", 0, "horse"},
    {Service::Mustang, House::Stable, "Mustang", "Start with a random active item", 1, "horse"},
    {Service::Appaloosa, House::Stable, "Appaloosa", "Start with a Rare gun and a Rare passive item", 2, "horse"},
    {Service::Thoroughbred, House::Stable, "Thoroughbred", "Start with an Epic gun and an Epic passive item", 3, "horse"},
}};

// A row without a last number gets the forecourt of 2.2. Square and YardCorner are worked out from
// the sheriff's and the doctor's rows and move with them: the square lies at 90.4 - 1 = 89.4 and
// 38 + 8.4 + 5 = 51.4. ChurchStart is written out by itself and has to be moved by hand if the
// church moves.
constexpr std::array<Lot, 8> Lots{{
    {House::Stable,   69.5f, 11,    {10, 112, 24, 11},  5.5f,   10.1f, 11.6f, 1.9f},
    {House::Bank,     89.6f, 13.4f, {80, 112, 14, 9},   4.69f,  8,     9.5f},
    {House::Store,    70.9f, 25.5f, {150, 112, 14, 9},  5,      8.3f,  9.85f, 2},
    {House::Gunsmith, 88.2f, 26.3f, {220, 112, 14, 9},  4.25f,  7.4f,  8.9f},
    {House::Saloon,   70.2f, 38.6f, {10, 162, 24, 13},  5.5f,   9.2f,  10.7f, 2.6f},
    {House::Sheriff,  90.4f, 38,    {80, 162, 16, 9},   4.25f,  6.9f,  8.4f},
    {House::Doctor,   71.6f, 52.6f, {150, 162, 16, 10}, 3.875f, 6.7f,  8.2f, 2},
    {House::Church,   81.2f, 57.4f, {220, 162, 14, 11}, 4.56f,  10.5f, 12},
}};

// The first row lies west of WestStreet, the second east of EastStreet. Styles run from 0 to 3.
const std::array<Home, 8> Homes{{
    {52,  24.5f, 2}, {47,  43, 1}, {54.5f,  50, 0}, {44.5f, 60, 3},
    {107, 11.5f, 3}, {112, 33, 1}, {105.5f, 45, 0}, {114,   55, 2},
}};
// clang-format on
static_assert(!Buildings.back().id.empty() && !Lots.back().id.empty(), "a house has no building or no lot");

// Works for any table whose rows have an `id`. The first match wins, so a second row with the same
// id would not be found.
template <class Rows>
static auto Row(const Rows& rows, std::string_view id) {
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& r) { return r.id == id; });
  return row == rows.end() ? nullptr : &*row;
}
// Turns a failed search into an exception, for callers that cannot go on without the row.
template <class T>
static const T& Sure(const T* row, std::string_view id) {
  // The text can say "building" for lots too, since both tables use the ids of the houses.
  if (!row) throw std::out_of_range("no building \"" + std::string(id) + "\"");
  return *row;
}

const Building* Find(std::string_view id) {
  return Row(Buildings, id);
}
const Building& Get(std::string_view id) {
  return Sure(Find(id), id);
}
// Does not throw, unlike Get: "bank" gives "Banker", an unknown id an empty text.
Id Trade(std::string_view id) {
  const Building* building = Find(id);
  return building ? building->trade : Id{};
}
// Takes the id of a service, such as "d_tonic", not that of a house.
const Service* FindService(std::string_view id) {
  return Row(Services, id);
}
const Lot* FindLot(std::string_view id) {
  return Row(Lots, id);
}
// Square and YardCorner call this with fixed ids, so the sheriff's and the doctor's rows must stay
// in Lots.
const Lot& LotOf(std::string_view id) {
  return Sure(FindLot(id), id);
}

}  // namespace Dravo::Sim::Town
