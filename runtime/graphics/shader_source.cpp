#include "runtime/graphics/shader_source.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <initializer_list>
#include <vector>

namespace graphics {
namespace {

constexpr size_t kNone = std::string::npos;

bool IsLetter(char c) { return std::isalnum(uint8_t(c)) || c == '_'; }
bool IsDigit(char c) { return std::isdigit(uint8_t(c)); }

struct Word {
  std::string text;
  std::string space;  ///< that follows, with the preprocessor's lines
};

std::vector<Word> Split(std::string_view source) {
  std::vector<Word> words{{}};
  for (size_t at = 0, end; at < source.size(); at = end) {
    const char first = source[at], next = at + 1 < source.size() ? source[at + 1] : ' ';
    end = at + 1;
    const auto take = [&](auto belongs) {
      while (end < source.size() && belongs(source[end])) ++end;
    };
    if (std::isspace(uint8_t(first)) || first == '#') {
      if (first == '#') take([](char c) { return c != '\n'; });
      words.back().space += source.substr(at, end - at);
      continue;
    }
    if (IsDigit(first) || (first == '.' && IsDigit(next))) {
      take([&](char c) {
        const bool isExponent = std::tolower(source[end - 1]) == 'e' && !source.substr(at).starts_with("0x");
        return IsLetter(c) || c == '.' || (isExponent && (c == '+' || c == '-'));
      });
    } else if (IsLetter(first)) {
      take(IsLetter);
    } else if (first == '"') {
      take([](char c) { return c != '"' && c != '\n'; });
      end = std::min(end + 1, source.size());
    } else if (next == '=' && std::string_view("()[]{};,").find(first) == kNone) {
      ++end;
    }
    words.push_back({std::string(source.substr(at, end - at)), {}});
  }
  return words;
}

class Modernizer {
 public:
  explicit Modernizer(std::string_view source) : words_(Split(source)) {}

  ModernSource Run() {
    for (size_t at = 1; at < words_.size(); ++at) {
      if (Is(at, {"line", "linear", "point", "precise", "triangle"})) words_[at].text += '_';  // later keywords
      if (Text(at) == "register") NotePlace(at);
      if (Text(at) == ".") SplitMatrixParts(at);
      if (Text(at) == "sampler") TellSamplerKind(at);
      if (Text(at) == "=" && Text(at + 1) == "{") GroupVectors(at);
    }
    for (size_t at = 1; at < words_.size();) at = Global(at);
    for (const Word& word : words_) result_.text += word.text + word.space;
    return std::move(result_);
  }

 private:
  std::string_view Text(size_t at) const { return at < words_.size() ? std::string_view(words_[at].text) : ""; }

  bool Is(size_t at, std::initializer_list<std::string_view> texts) const {
    return std::ranges::find(texts, Text(at)) != texts.end();
  }

  /// The bracket that belongs to the one at `at`; the last or first word if there is none.
  size_t Partner(size_t at) const {
    const bool isOpen = Is(at, {"(", "[", "{"});
    for (int depth = 0;; isOpen ? ++at : --at) {
      if (Is(at, {"(", "[", "{"})) ++depth;
      if (Is(at, {")", "]", "}"})) --depth;
      if (depth == 0 || at == 0 || at + 1 >= words_.size()) return at;
    }
  }

  void Blank(size_t first, size_t last) {
    for (size_t at = first; at <= last && at < words_.size(); ++at) words_[at].text.clear();
  }

  /// The register's letter, by the bracket behind it.
  char Place(size_t end) const { return Text(end - 1).empty() ? 0 : char(std::tolower(Text(end - 1)[0])); }

  /// name[size] : SEMANTIC : register(profile, c5)
  void NotePlace(size_t at) {
    if (at < 3 || Place(Partner(at + 1)) != 'c') return;
    size_t name = at - 2;
    while (name > 2 && Text(name - 1) == ":") name -= 2;
    if (Text(name) == "]") name = Partner(name) - 1;
    result_.placed.emplace(Text(name));
  }

  /// m._m30_m31 becomes float2(m._m30, m._m31), unless something is assigned to it.
  void SplitMatrixParts(size_t dot) {
    const std::string_view parts = Text(dot + 1);
    const size_t size = parts.starts_with("_m") ? 4 : 3;
    if (parts.size() < 2 * size || parts.size() % size || parts[0] != '_' || !IsDigit(parts[size - 1])) return;
    const std::string_view next = Text(dot + 2);
    if (next.ends_with('=') && !Is(dot + 2, {"==", "!=", "<=", ">="})) return;

    size_t first = dot - 1;
    while (Is(first, {")", "]"}) || Text(first - 1) == ".") {
      if (!Is(first, {")", "]"})) {
        first -= 2;
        continue;
      }
      first = Partner(first);
      const bool hasName = !Text(first - 1).empty() && IsLetter(Text(first - 1).back()) && Text(first - 1) != "return";
      if (!hasName && !Is(first - 1, {")", "]"})) break;
      --first;
    }
    std::string matrix, vector;
    for (size_t at = first; at < dot; ++at) matrix += Text(at);
    for (size_t part = 0; part < parts.size(); part += size) {
      vector += fmt::format("{}{}.{}", part ? ", " : "", matrix, parts.substr(part, size));
    }
    vector = fmt::format("float{}({})", parts.size() / size, vector);
    Blank(first, dot);
    words_[dot + 1].text = vector;
  }

  /// A plain sampler is of the kind that it is read as.
  void TellSamplerKind(size_t at) {
    for (size_t call = 1; call + 2 < words_.size(); ++call) {
      if (Text(call + 1) != "(" || Text(call + 2) != Text(at + 1)) continue;
      if (Text(call).starts_with("texCUBE")) words_[at].text = "samplerCUBE";
      if (Text(call).starts_with("tex3D")) words_[at].text = "sampler3D";
    }
  }

  /// float2 list[2] = {1, 2, 3, 4} gets the inner braces that may be left out.
  void GroupVectors(size_t equals) {
    if (Text(equals - 1) != "]") return;
    const std::string_view type = Text(Partner(equals - 1) - 2);
    const int size = type.empty() ? 0 : type.back() - '0';
    const size_t end = Partner(equals + 1);
    if (size < 2 || size > 4 || type.find('x') != kNone) return;
    for (size_t at = equals + 2; at < end; ++at) {
      if (Text(at).find_first_of("+-*/.,()0123456789") != 0) return;  // no plain numbers
    }
    int count = 0;
    words_[equals + 1].text += '{';
    for (size_t at = equals + 2; at < end; ++at) {
      if (Text(at) == "," && ++count % size == 0 && at + 1 < end) words_[at].text = "}, {";
    }
    words_[end].text += '}';
  }

  /// One declaration outside of functions; tells where the next one begins.
  size_t Global(size_t first) {
    if (Is(first, {"technique", "Technique"})) {
      size_t body = first;
      while (body < words_.size() && Text(body) != "{") ++body;
      const size_t end = Partner(body);
      Blank(first, end);
      return end + 1;
    }

    size_t end = first, value = kNone;
    bool isFunction = false;
    char place = 0;
    for (; end < words_.size() && Text(end) != ";"; ++end) {
      if (Text(end) == "=" && value == kNone) value = end;
      if (Text(end) == "<" && value == kNone && !Is(end - 1, {"vector", "matrix"})) {  // notes for tools
        size_t last = end;
        while (last + 1 < words_.size() && Text(last) != ">") ++last;
        Blank(end, last);
        end = last;
      } else if (Is(end, {"(", "[", "{"})) {
        const bool isPlace = Text(end - 1) == "register", isBody = Text(end) == "{" && isFunction;
        isFunction |= Text(end) == "(" && !isPlace && value == kNone;
        end = Partner(end);
        if (isPlace) place = Place(end);
        if (isBody) return end + 1;
      }
    }
    if (!isFunction) Variable(first, end, value, place);
    return end + 1;
  }

  /// What has a value but no register is nobody's to set. All else is set from outside, also if it is const for the
  /// program, and as floats: only they have registers that are ever set.
  void Variable(size_t first, size_t end, size_t value, char place) {
    size_t type = first;
    while (Is(type, {"uniform", "extern", "shared", "static", "const", "row_major", "column_major"})) {
      if (Text(type++) == "static") return;
    }
    if (Is(type, {"struct", "typedef"})) return;
    const bool isTexture = Text(type).starts_with("texture") || Text(type) == "Texture";
    if (isTexture || Text(value + 1) == "compile") return Blank(first, end);
    if (Text(value + 1) == "sampler_state") return Blank(value, end - 1);

    const std::string_view scalar = Text(type).substr(0, Text(type).find_last_not_of("1234") + 1);
    const bool isWhole = scalar == "int" || scalar == "bool";
    if (value == kNone && isWhole && (place ? place != 'c' : scalar == "bool")) {
      words_[end - 1].text += " = 0";
      value = end;
    }
    const bool isOwn = value != kNone && place != 'c';
    for (size_t at = first; at < type; ++at) {
      if (isOwn ? Is(at, {"uniform", "extern", "shared"}) : Text(at) == "const") words_[at].text.clear();
    }
    if (isOwn) {
      words_[first].text.insert(0, "static ");
    } else if (isWhole) {
      words_[type].text.replace(0, scalar.size(), "float");
    }
  }

  std::vector<Word> words_;  ///< the first is empty
  ModernSource result_;
};

}  // namespace

// The device has no textures of one dimension: theirs are one row high. The front end's own lit and fmod compute
// something else.
const char* const kSourceMacros = R"(
#define sampler1D sampler2D
#define tex1D(s, x) tex2D(s, float2(x, 0.5))
#define lit(l, h, m) float4(1.0, max(l, 0.0), (l) < 0.0 || (h) < 0.0 ? 0.0 : pow(h, m), 1.0)
#define fmod(x, y) ((x) - (y) * trunc((x) / (y)))
)";

std::string BlankForeignLetters(std::string_view source) {
  std::string text(source);
  bool isForeign = false;
  for (char& c : text) {
    const bool isHalf = isForeign && c == '\\';
    isForeign = uint8_t(c) >= 0x7F;
    if (isForeign || isHalf || (uint8_t(c) < ' ' && c != '\n' && c != '\r')) c = ' ';
  }
  return text;
}

ModernSource ModernizeSource(std::string_view source) { return Modernizer(source).Run(); }

}  // namespace graphics
