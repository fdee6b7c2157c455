/*
 * SyncInTown gives a town prop its foot, draw order and picture, or returns false to leave it to
 * SyncScenery. The helpers for the glow, the name and the trail sign place their parts from a.at
 * and a.body.order, so both are set before a helper runs. AddHouseName also reads a.body.sprite,
 * because the size and height of the letters depend on which front is shown.
 */
#include "sim/progress/Growth.h"
#include "view/base/Words.h"
#include "view/world/PropView.h"

// The town's houses, the ground that waits for one, and the sign at the trail.
namespace Dravo::View {

namespace {

// A name painted on a board.
struct Sign {
  std::string_view house, font, words;
  Color ink;
  float em;     // the size of its letters at most
  float width;  // of the board
  // Added to the usual height of the words, 4.6875 above the foot: the church's -0.03125 puts them
  // at 4.65625. A small front ignores it.
  float raisedBy = 0;
};
constexpr Sign Signs[] = {
    {Town::House::Bank, "Sancreek-Regular", "First Bank of Dusty Hollow", {0.93f, 0.77f, 0.38f}, 0.576f, 6.5f},
    {Town::House::Store, "Smokum-Regular", "Quill's General Store", {0.02f, 0.16f, 0.06f}, 0.72f, 5.8f},
    {Town::House::Saloon, "Sancreek-Regular", "Lucky Dollar Saloon", {0.45f, 0.05f, 0.03f}, 0.48f, 6.1f},
    {Town::House::Church,
     "SpecialElite-Regular",
     "Dusty Hollow Chapel",
     {0.12f, 0.09f, 0.07f},
     0.576f,
     5.9f,
     -0.03125f},
    {Town::House::Doctor, "SpecialElite-Regular", "Dr. Pratt", {0, 0, 0}, 0.624f, 4.3f},
    {Town::House::Stable, "Smokum-Regular", "Ortega Livery & Stable", {0, 0, 0}, 0.72f, 5.5f},
    {Town::House::Sheriff, "Ostrel-Regular", "Sheriff's Office", {0.07f, 0.04f, 0.02f}, 0.624f, 5.6f},
    {Town::House::Gunsmith, "Ostrel-Regular", "Kane & Sons Gunsmiths", {0.91f, 0.86f, 0.75f}, 0.624f, 6.25f},
};
constexpr Sign PlainSign{{}, "Ostrel-Regular", {}, {0.22f, 0.1f, 0.05f}, 0.336f, 6.9f};

// The front of a house that has no picture of its own.
const Sprite* CommonFront() {
  return Art::TryGet("sc_storefront");
}

}  // namespace

// Lit windows over the picture of a house.
void PropView::AddWindowGlow(Thing& a, const std::string& key, int id) {
  Show(a.windowGlow, Art::TryGet(key), a.at, a.body.order + 1);
  a.windowGlow.shader = Shader::Additive;
  a.windowGlow.color = {1, 0.72f, 0.42f, 0.34f + 0.05f * Engine::Noise(1.7 * time, id)};
}

void PropView::AddHouseName(Thing& a, std::string_view house) {
  const auto row = std::find_if(std::begin(Signs), std::end(Signs), [&](const Sign& s) { return s.house == house; });
  Sign sign = row == std::end(Signs) ? PlainSign : *row;
  if (sign.words.empty()) {
    const Town::Building* building = Town::Find(house);
    sign.words = building ? std::string_view(building->name) : house;
  }
  float height = 4.6875f + sign.raisedBy;
  // A picture at most 300 wide gets letters to fit it: the font and ink of the row are kept, but
  // its size, width and height are replaced.
  if (const Sprite* front = a.body.sprite; front && front->w <= 300) {
    height = front == CommonFront() ? 1.375f : 3;
    sign.em = 0.144f;
    sign.width = 5.4f;
  }
  Engine::TextItem& words = a.signText;
  words.on = true;
  words.text = Words::Capitals(std::string(sign.words));
  words.font = Art::FontNamed(sign.font);
  words.color = sign.ink;
  words.order = a.body.order + 1;
  words.em = sign.em;
  // The words are measured at full size, then shrunk in proportion if they are too wide. On a
  // board 5.8 wide, words that measure 7.25 at 0.72 come down to 0.576. The least width of 0.01
  // keeps an empty text from dividing by zero.
  words.em = std::min(sign.em, sign.em * sign.width / std::max(words.Bounds().w, 0.01f));
  // Moved to the origin before measuring, so that the centre taken below is an offset from pos;
  // the last frame's place would otherwise be counted in.
  words.pos = {};
  words.pos = a.at + Up * height - words.Bounds().Centre();
}

void PropView::SyncTrailSign(Thing& a) {
  a.body.sprite = Art::TryGet("prop_trailsign");
  if (!a.body.sprite) a.body.sprite = Art::TryGet("prop_signpost");
  Engine::TextItem& words = a.signText;
  words.on = true;
  words.text = Words::Translated("THE TRAIL");
  words.font = Art::Label();
  words.color = {0.16f, 0.07f, 0.03f, 1};
  words.em = 0.4096f;
  words.pos = a.at + Up * 2.53125f;
  words.order = a.body.order + 1;
  Shadow(a, a.at, 1.6f, 0);
  const float height = Town::TrailHead.y + 2.3f, grey = 0.93f + 0.07f * Wave(time, 2.6);
  Show(a.arrow, Art::TryGet("ui_doorarrow"), {Town::RoadX(height), height}, DebrisOrder);
  // Has to follow Show. It can turn the arrow off but not on, so an arrow that is off already
  // stays off.
  a.arrow.on &= !Town::SheriffQuest(*w->progress);  // until that quest is done, the trail is shut
  a.arrow.flipY = true;
  a.arrow.color = {grey, grey, grey, 1};
  ShowHalo(a, a.at + Up * 3.4f, 2.6f, {1, 0.8f, 0.45f, 0.22f + 0.05f * Wave(time, 3)}, a.body.order - 1);
}

// Returns false for props that SyncScenery can draw like any others.
bool PropView::SyncInTown(Thing& a, const Prop& p) {
  const bool sign = p.role == Prop::TrailSign;
  if (p.house.empty() && !sign) return false;
  a.at = {p.pos.x, p.pos.y - p.half.y};
  a.body.order = Order(a.at.y, 0);
  if (const std::string house = Lights::HousePicture(*w, p); !house.empty()) {
    a.body.sprite = Art::TryGet(house);
    std::string glow = house;
    // The name must hold an underscore: without one, find gives npos and insert throws.
    glow.insert(glow.find('_'), "g");  // fcg_, homeg_
    AddWindowGlow(a, glow, p.id);
    if (p.role == Prop::HouseFront) {
      if (!a.body.sprite) a.body.sprite = CommonFront();
      AddHouseName(a, p.house);
    }
  } else if (p.role == Prop::Site) {
    a.body.sprite = Art::TryGet("site_" + std::string(p.house));
  } else if (p.role == Prop::Lot) {
    a.body.sprite = Art::TryGet("lot_" + std::string(p.house));
    a.at = p.pos + Down * 0.05f;
    a.body.order = RugOrder;
  } else if (sign) {
    SyncTrailSign(a);
  } else {
    // SyncScenery sets the foot and the order itself, so the values written above don't matter to
    // it.
    return false;
  }
  return true;
}

}  // namespace Dravo::View
