/*
 * Keeps an alphabet of polygons and tells how deep a point lies in a text, so that callers can
 * paint faces, rims and shadows from one signed distance. The corners are read from their strings
 * once, at the first use, into a table by character code which the depth, the width and the test
 * for a letter share. TextWidth throws for a character without a letter, but DepthInText looks
 * characters up unchecked; a text has to pass TextWidth or HasLetter first.
 */
#include "sample/screens/lettering.h"

#include <array>
#include <limits>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace sample {
namespace {

constexpr float kGap = 12;      // between letters
constexpr float kLean = 0.22f;  // to the right, for each unit of height
// The slash needs it: it reaches from -2 to 82 at a width of 80. DepthInText relies on this limit
// when it passes over letters, so a new letter must not reach further.
constexpr float kOverhang = 2;  // of a letter beyond its width

struct Point {
  float x, y;
};
using Outline = std::vector<Point>;

struct Letter {
  float width;
  std::vector<Outline> outlines;
};

// Corners are written as x,y with spaces between them, and a semicolon starts the next outline.
// The height runs from 0 at the top to 100 at the foot, and the comma hangs down to 120. The last
// corner joins the first by itself, so it isn't repeated.
struct LetterSource {
  char character;
  float width;
  const char* outlines;  ///< the corners of each; the later ones are holes
};
constexpr LetterSource kLetters[] = {
    {' ', 36, ""},
    {kSharpS, 90,
     "0,100 0,16 16,0 72,0 86,14 86,38 76,49 90,62 90,84 74,100 42,100 42,77 63,77 63,64 43,58 43,40 59,33 59,23 27,23 "
     "27,100"},
    {'\'', 27, "2,0 25,0 20,34 7,34"},
    {'(', 50, "20,0 50,0 27,24 27,76 50,100 20,100 0,78 0,22"},
    {')', 50, "0,0 30,0 50,22 50,78 30,100 0,100 23,76 23,24"},
    {'+', 80, "28,24 52,24 52,44 72,44 72,66 52,66 52,86 28,86 28,66 8,66 8,44 28,44"},
    {',', 27, "2,76 27,76 27,100 14,120 0,120 7,100 2,100"},
    {'-', 70, "6,42 64,42 64,64 6,64"},
    {'.', 27, "1,76 26,76 26,100 1,100"},
    {'/', 80, "56,0 82,0 24,100 -2,100"},
    {'0', 88, "16,0 72,0 88,16 88,84 72,100 16,100 0,84 0,16; 27,23 61,23 61,77 27,77"},
    {'1', 68, "10,0 50,0 50,77 68,77 68,100 4,100 4,77 23,77 23,23 10,23"},
    {'2', 90, "0,0 74,0 90,16 90,46 74,62 27,62 27,77 90,77 90,100 0,100 0,54 16,38 63,38 63,23 0,23"},
    {'3', 90, "0,0 74,0 90,16 90,42 82,50 90,58 90,84 74,100 0,100 0,77 63,77 63,62 16,62 16,38 63,38 63,23 0,23"},
    {'4', 85, "0,0 27,0 27,38 58,38 58,0 85,0 85,100 58,100 58,61 0,61"},
    {'5', 88, "0,0 86,0 86,23 27,23 27,38 72,38 88,54 88,84 72,100 0,100 0,77 61,77 61,61 0,61"},
    {'6', 88, "16,0 82,0 82,23 27,23 27,38 72,38 88,54 88,84 72,100 16,100 0,84 0,16; 27,61 61,61 61,77 27,77"},
    {'7', 88, "0,0 88,0 88,24 50,100 20,100 57,23 0,23"},
    {'8', 88,
     "16,0 72,0 88,16 88,42 80,50 88,58 88,84 72,100 16,100 0,84 0,58 8,50 0,42 0,16; 27,23 61,23 61,38 27,38; 27,62 "
     "61,62 61,77 27,77"},
    {'9', 88, "72,100 6,100 6,77 61,77 61,62 16,62 0,46 0,16 16,0 72,0 88,16 88,84; 27,23 61,23 61,39 27,39"},
    {'<', 80, "80,0 80,100 0,50"},
    {'>', 80, "0,0 80,50 0,100"},
    {'A', 90, "16,0 74,0 90,16 90,100 63,100 63,66 27,66 27,100 0,100 0,16; 27,23 63,23 63,43 27,43"},
    {'B', 90, "0,0 74,0 90,16 90,42 82,50 90,58 90,84 74,100 0,100; 27,23 63,23 63,38 27,38; 27,62 63,62 63,77 27,77"},
    {'C', 88, "16,0 88,0 88,23 27,23 27,77 88,77 88,100 16,100 0,84 0,16"},
    {'D', 92, "0,0 68,0 92,24 92,76 68,100 0,100; 27,23 57,23 65,31 65,69 57,77 27,77"},
    {'E', 86, "0,0 86,0 86,23 27,23 27,38 78,38 78,61 27,61 27,77 86,77 86,100 0,100"},
    {'F', 86, "0,0 86,0 86,23 27,23 27,42 78,42 78,65 27,65 27,100 0,100"},
    {'G', 90, "16,0 88,0 88,23 27,23 27,77 63,77 63,61 46,61 46,42 90,42 90,100 16,100 0,84 0,16"},
    {'H', 90, "0,0 27,0 27,38 63,38 63,0 90,0 90,100 63,100 63,61 27,61 27,100 0,100"},
    {'I', 27, "0,0 27,0 27,100 0,100"},
    {'J', 84, "57,0 84,0 84,84 68,100 0,100 0,77 57,77"},
    {'K', 94, "0,0 27,0 27,37 58,0 91,0 51,47 94,100 60,100 34,67 27,75 27,100 0,100"},
    {'L', 82, "0,0 27,0 27,77 82,77 82,100 0,100"},
    {'M', 112, "0,0 30,0 56,40 82,0 112,0 112,100 85,100 85,42 56,84 27,42 27,100 0,100"},
    {'N', 92, "0,0 27,0 65,56 65,0 92,0 92,100 65,100 27,44 27,100 0,100"},
    {'O', 90, "16,0 74,0 90,16 90,84 74,100 16,100 0,84 0,16; 27,23 63,23 63,77 27,77"},
    {'P', 90, "0,0 74,0 90,16 90,50 74,66 27,66 27,100 0,100; 27,23 63,23 63,43 27,43"},
    {'Q', 98, "16,0 74,0 90,16 90,78 98,100 16,100 0,84 0,16; 27,23 63,23 63,66 50,66 56,77 27,77"},
    {'R', 92, "0,0 74,0 90,16 90,47 74,63 67,63 92,100 60,100 36,63 27,63 27,100 0,100; 27,23 63,23 63,41 27,41"},
    {'S', 90, "16,0 90,0 90,23 27,23 27,38 74,38 90,54 90,84 74,100 0,100 0,77 63,77 63,62 16,62 0,46 0,16"},
    {'T', 88, "0,0 88,0 88,23 57.5,23 57.5,100 30.5,100 30.5,23 0,23"},
    {'U', 90, "0,0 27,0 27,77 63,77 63,0 90,0 90,84 74,100 16,100 0,84"},
    {'V', 94, "0,0 30,0 47,58 64,0 94,0 62,100 32,100"},
    {'W', 112, "0,0 27,0 27,58 56,16 85,58 85,0 112,0 112,100 82,100 56,60 30,100 0,100"},
    {'X', 94, "0,0 32,0 47,28 62,0 94,0 65,49 94,100 62,100 47,71 32,100 0,100 29,49"},
    {'Y', 94, "0,0 31,0 47,32 63,0 94,0 60.5,62 60.5,100 33.5,100 33.5,62"},
    {'Z', 90, "0,0 90,0 90,24 39,77 90,77 90,100 0,100 0,76 51,23 0,23"},
};

Letter ReadLetter(const LetterSource& source) {
  // Starts with one empty outline. The space keeps it, and that is what makes it count as a letter
  // in HasLetter.
  Letter letter{source.width, {{}}};
  std::istringstream corners(source.outlines);
  // Ends when no further number can be read. Spaces before a number are skipped by the stream; the
  // comma and the semicolon have to be taken out by hand.
  for (Point corner; corners >> corner.x;) {
    corners.ignore() >> corner.y;
    letter.outlines.back().push_back(corner);
    if (corners.peek() == ';' && corners.ignore()) letter.outlines.emplace_back();
  }
  return letter;
}

/// Below 0 outside the outline.
float DepthIn(const Outline& outline, Point at) {
  float nearest = std::numeric_limits<float>::max();  // squared
  bool inside = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Point a = outline[i], b = outline[(i + 1) % outline.size()];
    const Point edge{b.x - a.x, b.y - a.y}, way{at.x - a.x, at.y - a.y};
    // Where the point's foot falls on the edge, 0 at a and 1 at b; clamped, it gives the nearest
    // point of the edge itself. Two equal corners in a row would divide by zero here.
    const float part = (way.x * edge.x + way.y * edge.y) / (edge.x * edge.x + edge.y * edge.y);
    const float along = std::clamp(part, 0.f, 1.f);
    const Point off{way.x - edge.x * along, way.y - edge.y * along};
    nearest = std::min(nearest, off.x * off.x + off.y * off.y);
    // Counts the edges to the right of the point; an odd number means inside. A corner shared by
    // two edges isn't counted twice, as the comparison is strict on just one side, and level edges
    // fail the first test, so edge.y isn't 0 in the division. In the I, the point 10, 50 crosses
    // only the edge at 27 and is 10 deep.
    if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + edge.x * (at.y - a.y) / edge.y) inside = !inside;
  }
  // Without corners, nearest is still the largest float, so a space lies immensely far away and
  // adds nothing to a text.
  return inside ? std::sqrt(nearest) : -std::sqrt(nearest);
}

// Being in a hole is being outside the letter, hence the minus. In the O, the point 45, 50 is 45
// deep in the outline and 18 deep in the hole, which gives -18; at 10, 50 the two are 10 and 17,
// which gives 10. There must be at least one outline.
float DepthIn(const Letter& letter, Point at) {
  float depth = DepthIn(letter.outlines[0], at);
  for (size_t i = 1; i < letter.outlines.size(); ++i) depth = std::min(depth, -DepthIn(letter.outlines[i], at));
  return depth;
}

/// By their characters. Those without an outline don't exist.
using Letters = std::array<Letter, 128>;
const Letters& AllLetters() {
  static const auto letters = [] {
    Letters all;
    // The character's code is the index, so the order of kLetters doesn't matter, but codes have
    // to stay below 128.
    for (const LetterSource& source : kLetters) all[size_t(source.character)] = ReadLetter(source);
    return all;
  }();
  return letters;
}

}  // namespace

float DepthInText(std::string_view text, float x, float y) {
  const Letters& letters = AllLetters();
  // Sets the leaning text upright: a point at the top moves 22 to the left, one at the foot stays.
  // The outlines can then be measured as they are written.
  const float start = x - (kLetterHeight - y) * kLean;
  float depth = -std::numeric_limits<float>::max();
  // The letters beside the point come first: mostly the others are too far away to be looked at.
  for (const bool isBeside : {true, false}) {
    float left = start;
    for (char character : text) {
      const Letter& letter = letters[size_t(character)];
      // The least distance the letter can have, from its sides alone; below 0 between them. With
      // left = -5 it is 5 - 2 = 3.
      const float distance = std::max(-left, left - letter.width) - kOverhang;
      // No depth in this letter can exceed -distance, so it is measured only if that beats the
      // best so far. The result is the same as for measuring all letters.
      if ((distance <= kGap) == isBeside && -distance > depth) depth = std::max(depth, DepthIn(letter, {left, y}));
      left -= letter.width + kGap;
    }
  }
  return depth;
}

float TextWidth(std::string_view text) {
  // The lean adds 22, and one gap is taken off because each letter brings one. For "A" that is 10
  // + 90 + 12 = 112; an empty text gives 10.
  float width = kLean * kLetterHeight - kGap;
  for (char character : text) {
    if (!HasLetter(character)) throw std::out_of_range(std::string("no letter for ") + character);
    width += AllLetters()[size_t(character)].width + kGap;
  }
  return width;
}

bool HasLetter(char character) {
  // A negative char becomes a huge size_t and fails the first test, which therefore has to come
  // before the lookup.
  return size_t(character) < AllLetters().size() && !AllLetters()[size_t(character)].outlines.empty();
}

}  // namespace sample
