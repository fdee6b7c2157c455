/*
 * Turns UTF-8 text with tags into letters with positions, and those into textured quads for the
 * screen. LayOut runs the Typesetter, which takes glyphs and widths from MetricsOf and works in
 * units of the text, independent of the screen. PlaceLetters then applies the transform, picks a
 * pixel size and has FindGlyph render missing letters with FreeType into shared texture sheets.
 * Typefaces, images and sheets live in `fonts`, which StartFonts creates and StopFonts frees.
 * TidyGlyphs throws the sheets away when there are too many, which makes the textures of letters
 * placed earlier invalid.
 */
#include "engine/Text.h"

#include <epoxy/gl.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <charconv>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/Files.h"
#include "engine/Glyphs.h"
#include "engine/Texture.h"

namespace Engine {

// In ems. The boxes of texts leave no more room for a line, so no font gets higher lines.
constexpr float LineHeightLimit = 1.2f;
// Sheets are layers of one texture, so that a text is drawn in one go.
constexpr int GlyphSheetSide = 1024, GlyphSheetsAtOnce = 4, GlyphSheetLimit = 12;

namespace {

// FreeType keeps one current pixel size for each face; `pixelSize` remembers it, so that DrawGlyph
// sets it again just when it differs. `em` is the number of font units in an em, by which raw
// measures are divided.
struct Typeface {
  FT_Face handle = nullptr;
  float em = 1;
  int pixelSize = 0;  // as last set
};

// A `glyph` of 0 is the font's own sign for a missing letter, and a `mark` of 0 means that there
// is no accent.
struct Metrics {
  uint16_t typeface = 0;
  uint32_t glyph = 0;
  float advance = 0;  // in ems
  uint32_t mark = 0;  // the glyph of an accent, set onto the letter at `markAt` (in ems)
  uint16_t markTypeface = 0;
  Vec2 markAt;
};

// Letters that a display font often lacks, put together from what it has. So they look like its other letters, which
// those of another font would not.
struct Composed {
  char32_t letter, base, mark;
};
constexpr char32_t Ring = 0x2da, Cedilla = 0xb8;
constexpr Composed ComposedLetters[] = {
    {0x11f, 'g', Ring}, {0x11e, 'G', Ring}, {0x15f, 's', Cedilla}, {0x15e, 'S', Cedilla}, {0x130, 'I', '.'},
};
// No index into the list of typefaces, so PlaceLetters has to branch on it before it looks for a
// glyph.
constexpr uint16_t PictureTypeface = UINT16_MAX;  // the glyph is the number of a picture
// Hardly any of these fonts has a breve, but all have a ring, whose lower half is one when it is drawn a little wider.
constexpr uint32_t LowerHalf = 1u << 24;  // added to the number of a glyph: only its lower half is drawn
constexpr float BreveWidth = 1.5f;

// One letter as a picture.
struct GlyphImage {
  unsigned array = 0;  // none when there is nothing to see
  float layer = 0;
  Rect source;  // in its texture, from 0 to 1
  Rect box;     // pixels, from the letter's origin
};

// Four sheets in a row share one texture array. The one with layer 0 stands for its ownership, and
// FreeSheets deletes the texture there.
struct GlyphSheet {
  unsigned array = 0;
  int layer = 0;
  ShelfPacker room{GlyphSheetSide, GlyphSheetSide};
};

}  // namespace

class Font {
 public:
  // Searched in this order for each letter. FindFont gives out no font without at least one, and
  // MetricsOf relies on that.
  std::vector<uint16_t> typefaces;
  float ascent = 0, lineHeight = 0;  // in ems; the letters stand in the middle of the line
  // Filled by MetricsOf as letters are first met, though its callers hold the font as const.
  mutable std::unordered_map<char32_t, Metrics> metrics;
};

namespace {

struct Fonts {
  FT_Library library = nullptr;
  std::vector<Typeface> typefaces;
  // FreeType reads from these bytes as long as the face is open and makes no copy, so they must
  // outlive it.
  std::string fallbackBytes;
  int fallback = -1;
  std::unordered_map<std::string, std::unique_ptr<Font>> byName;
  std::unordered_map<uint64_t, GlyphImage> images;
  std::vector<GlyphSheet> sheets;
  std::vector<const Sprite*> pictures;
  std::unordered_map<char32_t, Metrics> pictureLetters;
};
std::unique_ptr<Fonts> fonts;

// Gives the index of the new typeface, or -1 when the bytes are empty or no font. The bytes must
// stay in place until StopFonts.
int OpenTypeface(std::string_view bytes) {
  Typeface typeface;
  const auto* start = reinterpret_cast<const FT_Byte*>(bytes.data());
  if (bytes.empty() || FT_New_Memory_Face(fonts->library, start, FT_Long(bytes.size()), 0, &typeface.handle) != 0)
    return -1;
  // Fonts that cannot be scaled may report 0 here, and later code divides by this.
  typeface.em = float(typeface.handle->units_per_EM ? typeface.handle->units_per_EM : 1);
  fonts->typefaces.push_back(typeface);
  return int(fonts->typefaces.size()) - 1;
}

// Without scaling FreeType answers in font units, so the result holds for every pixel size: 1024
// units of an em of 2048 are 0.5.
float AdvanceOf(uint16_t index, uint32_t glyph) {
  const Typeface& typeface = fonts->typefaces[index];
  if (FT_Load_Glyph(typeface.handle, glyph, FT_LOAD_NO_SCALE) != 0) return 0;
  return float(typeface.handle->glyph->metrics.horiAdvance) / typeface.em;
}

// Presses all points above the middle down onto it and spreads the shape around its centre. In a
// box from 500 to 700 a point at height 680 sinks to 600, and one 40 right of the centre moves to
// 60. It uses proportions of the box alone, so it suits both unscaled outlines and those at a
// pixel size.
void TakeLowerHalf(FT_Outline& shape) {
  FT_BBox box;
  FT_Outline_Get_CBox(&shape, &box);
  const FT_Pos x = (box.xMin + box.xMax) / 2, y = (box.yMin + box.yMax) / 2;
  for (int i = 0; i < shape.n_points; i++) {
    FT_Vector& p = shape.points[i];
    p = {x + FT_Pos(float(p.x - x) * BreveWidth), std::min(p.y, y)};
  }
}

// How low and high a letter reaches, and the middle of its uppermost or lowest quarter: letters lean. In ems.
struct MarkAnchor {
  float low = 0, high = 0, middle = 0;
};
// `above` chooses the upper quarter, otherwise the lower one counts. With a box from 0 to 800 and
// `above` set, points from height 600 up are taken; if they span 300 to 500, the middle is 400
// units. A glyph that does not load gives zeros.
MarkAnchor AnchorOf(uint16_t index, uint32_t glyph, bool above) {
  const Typeface& typeface = fonts->typefaces[index];
  if (FT_Load_Glyph(typeface.handle, glyph & ~LowerHalf, FT_LOAD_NO_SCALE) != 0) return {};
  FT_Outline& shape = typeface.handle->glyph->outline;
  if (glyph & LowerHalf) TakeLowerHalf(shape);
  FT_BBox box;
  FT_Outline_Get_CBox(&shape, &box);
  const FT_Pos part = (box.yMax - box.yMin) / 4;
  FT_Pos left = box.xMax, right = box.xMin;
  for (int i = 0; i < shape.n_points; i++) {
    const FT_Vector& p = shape.points[i];
    if (above ? p.y < box.yMax - part : p.y > box.yMin + part) continue;
    left = std::min(left, p.x), right = std::max(right, p.x);
  }
  return {float(box.yMin) / typeface.em, float(box.yMax) / typeface.em, float(left + right) / 2 / typeface.em};
}

// Needs a Metrics whose glyph and mark are still 0, since the search below stops at the first
// glyph that is not. If either part is missing, both go back to 0 and the caller turns to the
// fallback font.
bool Compose(const Font& font, char32_t letter, Metrics& m) {
  const auto c = std::find_if(std::begin(ComposedLetters), std::end(ComposedLetters),
                              [&](const Composed& known) { return known.letter == letter; });
  if (c == std::end(ComposedLetters)) return false;
  const auto find = [&](char32_t code, uint16_t& typeface, uint32_t& glyph) {
    for (size_t i = 0; i < font.typefaces.size() && !glyph; i++) {
      typeface = font.typefaces[i];
      glyph = FT_Get_Char_Index(fonts->typefaces[typeface].handle, code);
    }
    return glyph != 0;
  };
  if (!find(c->base, m.typeface, m.glyph) || !find(c->mark, m.markTypeface, m.mark)) {
    m.glyph = m.mark = 0;
    return false;
  }
  // Must come before the anchors are taken, because AnchorOf measures the halved ring and not the
  // whole one.
  if (c->mark == Ring) m.mark |= LowerHalf;
  const bool above = c->mark != Cedilla;
  // The sides that face each other are measured: the top of the letter and the bottom of a mark
  // above it, or the reverse for a cedilla.
  const MarkAnchor under = AnchorOf(m.typeface, m.glyph, above), on = AnchorOf(m.markTypeface, m.mark, !above);
  constexpr float gap = 0.06f;
  m.advance = AdvanceOf(m.typeface, m.glyph);
  // Lines up the two middles. A letter reaching 0.7 and a mark starting at 0.55 give a lift of 0.7
  // + 0.06 - 0.55 = 0.21 ems; a cedilla keeps the height it has in its font.
  m.markAt = {under.middle - on.middle, above ? under.high + gap - on.low : 0};
  return true;
}

// The order is pictures, this font's cache, its own typefaces, a composed letter, then the
// fallback. Pictures come before the cache, so one set later still replaces a letter that was
// already looked up. A letter found nowhere keeps glyph 0 and is shown as the missing sign. The
// reference stays valid while more letters are added, as unordered_map does not move its elements.
const Metrics& MetricsOf(const Font& font, char32_t letter) {
  if (const auto it = fonts->pictureLetters.find(letter); it != fonts->pictureLetters.end()) return it->second;
  const auto [place, added] = font.metrics.try_emplace(letter);
  Metrics& m = place->second;
  if (!added) return m;
  m.typeface = font.typefaces[0];
  const auto take = [&](uint16_t typeface) {
    const uint32_t glyph = FT_Get_Char_Index(fonts->typefaces[typeface].handle, letter);
    if (glyph) m.typeface = typeface, m.glyph = glyph;
    return glyph != 0;
  };
  bool found = false;
  for (size_t i = 0; i < font.typefaces.size() && !found; i++) found = take(font.typefaces[i]);
  if (!found && Compose(font, letter, m)) return m;
  if (!found && fonts->fallback >= 0) take(uint16_t(fonts->fallback));
  m.advance = AdvanceOf(m.typeface, m.glyph);
  return m;
}

// How letters look from one tag to the next.
struct Span {
  float size;
  Color color;
  bool colored, slanted;
};

// Accepts # with six or eight hex digits and leaves `color` alone on failure. Six digits get full
// opacity: ff8000 becomes ff8000ff before it is split into channels.
bool ReadColor(std::string_view text, Color& color) {
  uint32_t value = 0;
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 7) value = value << 8 | 0xff;
  const auto channel = [&](int shift) { return float(value >> shift & 0xff) / 255; };
  color = {channel(24), channel(16), channel(8), channel(0)};
  return true;
}

// Takes a tag off the text if one stands there and is known.
bool ReadTag(std::string_view& text, std::vector<Span>& spans) {
  const size_t end = text.find('>');
  // The text has to start with '<'. A return of false leaves text and spans as they were, so the
  // caller sets the '<' as a plain letter.
  if (end == std::string_view::npos || end > 24) return false;
  const std::string_view tag = text.substr(1, end - 1);
  Span span = spans.back();
  if (tag == "/color" || tag == "/size" || tag == "/i") {
    // The first span holds the style of the whole text and must stay, because Put and EndLine read
    // the last span without asking whether there is one.
    if (spans.size() == 1) return false;
    spans.pop_back();
  } else {
    if (tag == "i") {
      span.slanted = true;
    } else if (tag.starts_with("color=") && ReadColor(tag.substr(6), span.color)) {
      span.colored = true;
    } else if (tag.starts_with("size=")) {
      int size = 0;
      const auto [stop, error] = std::from_chars(tag.data() + 5, tag.data() + tag.size(), size);
      // The number has to fill the rest of the tag, so "size=30px" is refused.
      if (error != std::errc() || stop != tag.data() + tag.size() || size <= 0 || size > 1000) return false;
      span.size = float(size);
    } else {
      return false;
    }
    spans.push_back(span);
  }
  text.remove_prefix(end + 1);
  return true;
}

// Leaves the entries in `images` pointing at deleted textures; a caller that goes on drawing must
// clear them too.
void FreeSheets() {
  for (const GlyphSheet& sheet : fonts->sheets) {
    if (sheet.layer == 0) glDeleteTextures(1, &sheet.array);
  }
  fonts->sheets.clear();
}

}  // namespace

// Takes one letter off a text that must not be empty. Broken input gives 0xfffd and still uses up
// at least one byte, so loops over a text come to an end.
char32_t NextLetter(std::string_view& text) {
  // Past the end this reads as 0, which is no continuation byte, so a sequence cut off by the end
  // of the text counts as broken.
  const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
  const uint32_t first = byte(0);
  const size_t length = first < 0x80   ? 1
                        : first < 0xc2 ? 0
                        : first < 0xe0 ? 2
                        : first < 0xf0 ? 3
                        : first < 0xf5 ? 4
                                       : 0;
  // The mask keeps the payload of the first byte. For C3 A9 the length is 2, 0xc3 & 0x1f is 3, and
  // with the next six bits 3 << 6 | 0x29 is 0xe9.
  char32_t letter = length == 1 ? first : first & (0x7fu >> length);
  for (size_t i = 1; i < length; i++) {
    if ((byte(i) & 0xc0) != 0x80) {
      // Removes just the bytes that belonged together; the one that broke the sequence is read
      // again as the start of a letter.
      text.remove_prefix(i);
      return 0xfffd;
    }
    letter = letter << 6 | (byte(i) & 0x3f);
  }
  text.remove_prefix(length ? length : 1);
  return length ? letter : 0xfffd;
}

void StartFonts() {
  fonts = std::make_unique<Fonts>();
  FT_Init_FreeType(&fonts->library);
  std::string_view bytes = FindBytes("Fonts/Fallback");
  // The pack comes first, then the font file on disk. If neither opens, `fallback` is -1 and
  // letters no font has stay missing signs.
  if (!bytes.data()) {
    fonts->fallbackBytes = ReadFile(FallbackFont).value_or("");
    bytes = fonts->fallbackBytes;
  }
  fonts->fallback = OpenTypeface(bytes);
}

// How high a picture letter is, and how far above the baseline its middle lies. In ems.
constexpr float PictureHeight = 1.4f, PictureMiddle = 0.34f;

// Keeps the pointer, so the sprite must live as long as the fonts do. The width follows from the
// fixed height: a visible part of 32 by 16 advances 1.4 * 32 / 16 = 2.8 ems.
void SetPictureLetter(char32_t letter, const Sprite* picture) {
  if (!picture || !picture->Visible()) return;
  Metrics& m = fonts->pictureLetters[letter];
  m.typeface = PictureTypeface, m.glyph = uint32_t(fonts->pictures.size());
  m.advance = PictureHeight * picture->visible.w / picture->visible.h;
  fonts->pictures.push_back(picture);
}

void StopFonts() {
  if (!fonts) return;
  FreeSheets();
  // Also closes the faces, which still refer to the font bytes, so those are released afterwards
  // with `fonts`.
  FT_Done_FreeType(fonts->library);
  fonts.reset();
}

const Font* FindFont(std::string_view name) {
  if (!fonts) return nullptr;
  // The entry is made before the font is opened. When that fails it stays null, and later calls
  // for the name return null without another attempt.
  const auto [place, added] = fonts->byName.try_emplace(std::string(name));
  if (!added) return place->second.get();
  auto font = std::make_unique<Font>();
  const int typeface = name.empty() ? fonts->fallback : OpenTypeface(FindBytes(name));
  if (typeface < 0) return nullptr;
  font->typefaces.push_back(uint16_t(typeface));
  const int more = OpenTypeface(FindBytes(std::string(name) + ".ext"));
  if (more >= 0) font->typefaces.push_back(uint16_t(more));
  // Taken after the last OpenTypeface, which may move the list when it grows.
  const Typeface& f = fonts->typefaces[size_t(typeface)];
  const float up = float(f.handle->ascender) / f.em, down = -float(f.handle->descender) / f.em;
  font->lineHeight = std::min(float(f.handle->height) / f.em, LineHeightLimit);
  // Shares the difference between line height and letter height evenly. With up 1.1, down 0.3 and
  // a line limited to 1.2, the baseline lies 1.0 below the top, and letters may reach 0.1 beyond
  // the line on either side.
  font->ascent = (font->lineHeight + up - down) / 2;
  place->second = std::move(font);
  return place->second.get();
}

namespace {

// Sets a text line by line. Kept between texts, so that its lists need no new memory.
class Typesetter {
 public:
  void Set(std::string_view text, const TextStyle& wishes, TextLayout& result) {
    style = &wishes, out = &result;
    lines.clear(), letterEnds.clear();
    spans.assign(1, {style->size, {}, false, false});
    start = 0, x = 0, tallest = 0, hasBlank = false, number = 0;
    while (!text.empty()) {
      if (style->rich && text[0] == '<' && ReadTag(text, spans)) continue;
      const char32_t letter = NextLetter(text);
      if (letter == '\n') {
        EndLine(out->letters.size());
      } else if (letter != '\r') {
        Put(letter);
      }
      // Blanks and line breaks count, tags do not. PlaceLetters compares this number with `most`
      // to show a text bit by bit.
      number++;
    }
    EndLine(out->letters.size());
    const size_t kept = MeasureLines();
    Align(kept);
    // Blanks go last, because the line ends are indices into the list that still contains them.
    std::erase_if(out->letters, [](const Letter& letter) { return letter.glyph == Blank; });
  }

 private:
  static constexpr uint32_t Blank = UINT32_MAX;
  struct Line {
    size_t end;
    float width, height, ascent;
  };

  void Put(char32_t letter) {
    const Span& span = spans.back();
    const Metrics& m = MetricsOf(*style->font, letter);
    const bool space = letter == ' ' || letter == '\t';
    const float advance = (m.advance + (space ? style->wordGap : 0)) * span.size;
    // The small allowance absorbs rounding, so a text wrapped at its own measured width does not
    // break.
    const bool lineFull = style->wrap > 0 && x + advance > style->wrap + 0.01f;
    // A blank may hang over the edge without a break, and the first letter of a line is set even
    // if it is too wide, so that every line makes progress.
    if (lineFull && !space && out->letters.size() > start) BreakLine();
    if (space) blank = out->letters.size(), hasBlank = true;
    out->letters.push_back(
        {space ? Blank : m.glyph, m.typeface, span.slanted, span.colored, number, span.size, {x, 0}, span.color});
    x += advance;
    letterEnds.push_back(x);
    // The accent becomes a letter of its own with the same number, so both appear together.
    // `letterEnds` gets an entry as well, because it must run parallel to the letters.
    if (m.mark) {
      Letter mark = out->letters.back();
      mark.glyph = m.mark, mark.typeface = m.markTypeface;
      mark.at += m.markAt * span.size;
      out->letters.push_back(mark);
      letterEnds.push_back(x);
    }
    tallest = std::max(tallest, span.size);
  }

  // The word that does not fit moves to the next line; a word wider than a line is cut where the line ends.
  void BreakLine() {
    std::vector<Letter>& letters = out->letters;
    const auto tallestOf = [&](size_t from, size_t to) {
      float size = 0;
      for (size_t i = from; i < to; i++) size = std::max(size, letters[i].size);
      return size;
    };
    // With letters 10 wide and a wrap of 65, "aaa bbb" breaks at the last b: the blank is letter
    // 3, so letters from 4 on are carried. They shift left by 40, and x goes from 60 to 20.
    const size_t carried = hasBlank ? blank + 1 : letters.size();
    out->cutsWord |= !hasBlank;
    // EndLine sets x to 0, so its value is saved first.
    const float shift = carried < letters.size() ? letters[carried].at.x : x, before = x;
    // The carried word may hold the largest letters, which must not raise the line they leave.
    tallest = tallestOf(start, carried);
    EndLine(carried);
    for (size_t i = carried; i < letters.size(); i++) letters[i].at.x -= shift, letterEnds[i] -= shift;
    x = before - shift, tallest = tallestOf(carried, letters.size());
  }

  void EndLine(size_t end) {
    size_t last = end;  // blanks at the end take no room
    while (last > start && out->letters[last - 1].glyph == Blank) last--;
    // A line without letters takes its height from the style in force where it ends.
    const float size = tallest > 0 ? tallest : spans.back().size;
    const Font& font = *style->font;
    lines.push_back({end, last > start ? letterEnds[last - 1] : 0, size * font.lineHeight, size * font.ascent});
    start = end, x = 0, tallest = 0, hasBlank = false;
  }

  // Returns how many lines there is room for.
  size_t MeasureLines() {
    // The first line is kept even if it is higher than `cut`. Line spacing counts between lines
    // but not after the last: two lines of 12 with a spacing of 1.5 are 18 + 12 = 30 high.
    float next = 0;
    size_t kept = 0;
    for (const Line& line : lines) {
      if (style->cut > 0 && kept > 0 && next + line.height > style->cut + 0.01f) break;
      out->size = {std::max(out->size.x, line.width), next + line.height};
      next += line.height * style->lineSpacing;
      kept++;
    }
    return kept;
  }

  void Align(size_t kept) {
    // The alignment is a cell of a grid of three by three, and the origin ends up at that point of
    // the text, with y going up. Value 4 gives 0.5 for both, so a text of 100 by 30 gets the box
    // -50, -15, 100, 30.
    const float column = float(int(style->align) % 3) / 2, row = float(int(style->align) / 3) / 2;
    float y = out->size.y * row;
    out->box = {-out->size.x * column, y - out->size.y, out->size.x, out->size.y};
    size_t i = 0;
    for (size_t l = 0; l < kept; l++) {
      for (; i < lines[l].end; i++) out->letters[i].at += Vec2{-lines[l].width * column, y - lines[l].ascent};
      y -= lines[l].height * style->lineSpacing;
    }
    // Drops the letters of lines that had no room.
    out->letters.resize(i);
  }

  const TextStyle* style = nullptr;
  TextLayout* out = nullptr;
  std::vector<Line> lines;
  std::vector<Span> spans;
  std::vector<float> letterEnds;  // where each letter ends, from the start of its line
  // Indices into the letters: the first of the current line, and its latest blank, which counts
  // just while `hasBlank` is set.
  size_t start = 0, blank = 0;
  int number = 0;  // of the next letter
  float x = 0, tallest = 0;
  bool hasBlank = false;
};

GlyphSheet& AddSheet() {
  const int layer = int(fonts->sheets.size()) % GlyphSheetsAtOnce;
  // Each fourth sheet starts a new texture; the others join that of the sheet before them.
  const unsigned shared = layer ? fonts->sheets.back().array : 0;
  GlyphSheet& sheet = fonts->sheets.emplace_back();
  sheet.array = shared, sheet.layer = layer;
  if (shared) return sheet;
  glGenTextures(1, &sheet.array);
  glBindTexture(GL_TEXTURE_2D_ARRAY, sheet.array);
  // Letters blend with the empty pixels around them, so the sheets start empty.
  const std::vector<uint8_t> empty(size_t(GlyphSheetSide) * GlyphSheetSide * GlyphSheetsAtOnce);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_R8, GlyphSheetSide, GlyphSheetSide, GlyphSheetsAtOnce, 0, GL_RED,
               GL_UNSIGNED_BYTE, empty.data());
  for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, wrap, GL_CLAMP_TO_EDGE);
  }
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
  }
  // The sheet stores one byte a pixel, and this makes a shader read it in all four channels.
  for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, part, GL_RED);
  }
  return sheet;
}

// Each early return leaves `image.array` at 0. FindGlyph keeps that too, so a letter with nothing
// to draw is not rendered again.
void DrawGlyph(const Letter& letter, int pixelSize, int quarterPixels, GlyphImage& image) {
  Typeface& typeface = fonts->typefaces[letter.typeface];
  if (typeface.pixelSize != pixelSize) {
    FT_Set_Pixel_Sizes(typeface.handle, 0, FT_UInt(pixelSize));
    typeface.pixelSize = pixelSize;
  }
  if (FT_Load_Glyph(typeface.handle, letter.glyph & ~LowerHalf, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return;
  FT_GlyphSlot slot = typeface.handle->glyph;
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    if (letter.glyph & LowerHalf) TakeLowerHalf(slot->outline);
    // Outlines are measured in 64ths of a pixel here, so a quarter is 16.
    FT_Outline_Translate(&slot->outline, quarterPixels * 16, 0);
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return;
  const FT_Bitmap& bitmap = slot->bitmap;
  const int w = int(bitmap.width), h = int(bitmap.rows);
  if (w == 0 || h == 0) return;
  int x = 0, y = 0;
  if (fonts->sheets.empty() || !fonts->sheets.back().room.Place(w + 1, h + 1, x, y)) {
    // A letter that does not fit even into an empty sheet stays without a picture.
    if (!AddSheet().room.Place(w + 1, h + 1, x, y)) return;
  }
  x++, y++;  // an empty column and row before each letter; ShelfPacker leaves those after it
  std::vector<uint8_t> upward(size_t(w) * size_t(h));
  // FreeType gives the top row first, but textures here begin at the bottom: of three rows, row 0
  // goes to offset 2 * w. Rows may be padded, so the source steps by its pitch.
  for (int row = 0; row < h; row++) {
    const uint8_t* line = bitmap.buffer + row * bitmap.pitch;
    std::copy_n(line, w, upward.begin() + (h - 1 - row) * w);
  }
  const GlyphSheet& sheet = fonts->sheets.back();
  glBindTexture(GL_TEXTURE_2D_ARRAY, sheet.array);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, sheet.layer, w, h, 1, GL_RED, GL_UNSIGNED_BYTE, upward.data());
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  // Half a pixel of the empty border belongs to the picture, so that a scaled letter has soft edges.
  constexpr float texel = 1.f / GlyphSheetSide;
  image.array = sheet.array, image.layer = float(sheet.layer);
  image.source = {(float(x) - 0.5f) * texel, (float(y) - 0.5f) * texel, float(w + 1) * texel, float(h + 1) * texel};
  image.box = {float(slot->bitmap_left) - 0.5f, float(slot->bitmap_top - h) - 0.5f, float(w + 1), float(h + 1)};
}

const GlyphImage& FindGlyph(const Letter& letter, int pixelSize, int quarterPixels) {
  // The fields do not overlap: two bits for the quarter, 14 for the size, which PlaceLetters
  // limits to 320, 32 for the glyph with its half flag, and 16 for the typeface. Slant and colour
  // are left out because they are applied to the quad.
  const uint64_t key = uint64_t(letter.typeface) << 48 | uint64_t(letter.glyph) << 16 | uint64_t(pixelSize) << 2 |
                       uint64_t(quarterPixels);
  const auto [place, added] = fonts->images.try_emplace(key);
  if (added) DrawGlyph(letter, pixelSize, quarterPixels, place->second);
  return place->second;
}

void PlacePicture(const Letter& letter, const Affine& space, PlacedLetter& p) {
  const Sprite& sprite = *fonts->pictures[letter.glyph];
  const Surface surface = SurfaceOf(sprite);
  const Vec2 size{sprite.visible.w, sprite.visible.h};
  const float scale = Length(space.up), room = PictureHeight * letter.size * scale / size.y;
  // From one screen pixel per picture pixel upwards the factor is whole, so that all its pixels
  // come out equally large: 1.8 becomes 2, and 1.6 becomes 1. Below that the picture shrinks
  // freely.
  const float k = (room < 1 ? room : std::floor(room + 0.3f)) / scale;  // units of the text to a pixel of the picture
  const Vec2 middle = letter.at + Vec2{PictureHeight * size.x / size.y / 2, PictureMiddle} * letter.size;
  Vec2 corner = space(middle - size * (k / 2));
  corner = {std::round(corner.x), std::round(corner.y)};
  p.array = surface.array, p.picture = true;
  for (int i = 0; i < 4; i++) {
    // The corners run from lower left to lower right, upper right and upper left, as in
    // PlaceLetters.
    const Vec2 part{i == 1 || i == 2 ? size.x : 0, i > 1 ? size.y : 0};
    const Vec2 at = corner + space.right * (part.x * k) + space.up * (part.y * k);
    const Vec2 uv = (surface.corner + part) * surface.texel;
    p.corners[i].layer = surface.layer;
    p.corners[i].x = at.x, p.corners[i].y = at.y, p.corners[i].u = uv.x, p.corners[i].v = uv.y;
  }
}

}  // namespace

// Clears the result first, so without a font or text it is an empty layout. The lists in `out`
// keep their memory from call to call.
void LayOut(std::string_view text, const TextStyle& style, TextLayout& out) {
  static Typesetter setter;
  out.letters.clear();
  out.size = {};
  out.box = {};
  out.cutsWord = false;
  if (style.font && !text.empty()) setter.Set(text, style, out);
}

Vec2 Measure(std::string_view text, const TextStyle& style) {
  static TextLayout layout;
  LayOut(text, style, layout);
  return layout.size;
}

// The list is shared and is overwritten by the next call. A negative `most` places all letters.
const std::vector<PlacedLetter>& PlaceLetters(const TextLayout& layout, const Affine& space, int most) {
  static std::vector<PlacedLetter> placed;
  placed.clear();
  const float scale = Length(space.up);
  const bool upright = space.right.y == 0 && space.up.x == 0 && space.right.x > 0 && space.up.y > 0;
  for (const Letter& letter : layout.letters) {
    // Numbers rise along the list, so nothing after this letter can qualify.
    if (most >= 0 && letter.number >= most) break;
    const float wanted = letter.size * scale;
    if (wanted < 1) continue;
    if (letter.typeface == PictureTypeface) {
      PlacePicture(letter, space, placed.emplace_back());
      continue;
    }
    // Up to 48 pixels every size is drawn for itself; above, a near one is scaled.
    const int pixels = wanted <= 48 ? int(wanted + 0.5f) : std::min(int(wanted / 8 + 0.5f) * 8, 320);
    Vec2 origin = space(letter.at);
    int quarterPixels = 0;
    if (upright) {
      // Whole rows, and quarters of a column: sharp, and evenly spaced.
      origin.y = std::floor(origin.y + 0.5f);
      // At x = 10.3 this gives 41 quarters, so column 10 and quarter 1. Rounding down keeps the
      // quarter from 0 to 3 left of zero as well: -0.3 becomes column -1 and quarter 3.
      const float x = std::floor(origin.x * 4 + 0.5f);
      origin.x = std::floor(x / 4);
      quarterPixels = int(x - origin.x * 4);
    }
    const GlyphImage& image = FindGlyph(letter, pixels, quarterPixels);
    if (!image.array) continue;
    // A wanted size of 20.3 shows the image for 20 pixel by pixel, which keeps it sharp. At 61 the
    // image for 64 is used and scaled down by 61 / 64.
    const bool exact = upright && std::abs(wanted - float(pixels)) < 0.5f;
    const float k = exact ? 1 / scale : letter.size / float(pixels);
    // The slant shifts each point right by a fifth of its height above the baseline, so the image
    // of the upright letter serves.
    const Vec2 right = space.right * k, up = space.up * k + (letter.slanted ? right * 0.2f : Vec2{});
    PlacedLetter& p = placed.emplace_back();
    p.array = image.array, p.colored = letter.colored, p.color = letter.color;
    const Rect &b = image.box, &s = image.source;
    for (int i = 0; i < 4; i++) {
      const bool far = i == 1 || i == 2, high = i > 1;
      const Vec2 at = origin + right * (far ? b.Right() : b.x) + up * (high ? b.Top() : b.y);
      p.corners[i].layer = image.layer;
      p.corners[i].x = at.x, p.corners[i].y = at.y;
      p.corners[i].u = far ? s.Right() : s.x, p.corners[i].v = high ? s.Top() : s.y;
    }
  }
  return placed;
}

void TidyGlyphs() {
  // Call this when no placed letters still wait to be drawn. The images must go along with the
  // sheets, since they name the deleted textures; letters are rendered anew when next needed.
  if (fonts->sheets.size() <= GlyphSheetLimit) return;
  FreeSheets();
  fonts->images.clear();
}

}  // namespace Engine
