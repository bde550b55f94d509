/*
 * Builds small program sets in guest memory, packs their compiled programs into an archive and
 * checks which one draws by the color of a pixel. A test first describes sets with AddSet, adds
 * the fragment programs and writes the archive; only then does it call ResourceSetsBuild, which
 * reads both. Draw then starts from cleared switches for each case, so the cases don't depend on
 * their order. The other tests cover programs that can't be read and an archive that is cut short.
 */
#include "title/engine/models/program_selection.h"

#include <stdexcept>

#include "runtime/graphics/shader_compiler.h"
#include "sample/writers/archive_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/models/program_tables.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

/// Its fragment programs fill the picture with a shade that tells which one it is.
struct TestVariant {
  int id;
  std::vector<std::string> fragments;
};

class ProgramSelectionTest : public RenderTest {
 protected:
  void AddSet(int place, const char* name, std::vector<s32> switches, std::vector<s32> limits,
              const std::vector<TestVariant>& variants) {
    // Limits of 0 cap each switch at '0', so a single vertex program such as "00.vp" fits all
    // values from 0 up and only the fragment programs make a difference.
    const s32* const noLimits = Keep(std::vector<s32>(switches.size()));
    const std::string vertexName = name + std::string("/") + std::string(switches.size(), '0') + ".vp";
    AddProgram(vertexName, true, "void main(inout float4 position : POSITION) {}");
    std::vector<ProgramVariantDesc> descs;
    for (const auto& [id, fragments] : variants) {
      std::vector<Ptr<const char>> names;
      // Only the names are entered here. The programs come from AddShades, so a test can describe
      // one that the archive lacks.
      for (const std::string& fragment : fragments) names.push_back(Text(fragment));
      descs.push_back({.id = id,
                       .vertexLimits = noLimits,
                       .fragmentLimits = Keep(limits),
                       .vertexCount = 1,
                       .fragmentCount = int32_t(fragments.size()),
                       .vertexNames = Keep(std::vector{Ptr<const char>(Text(vertexName))}),
                       .fragmentNames = Keep(names),
                       .vertexExists = Keep(std::vector<u8>{1}),
                       .fragmentExists = Keep(std::vector<u8>(fragments.size(), 1))});
    }
    resourceSetDescs[place] = {.name = Text(name),
                               .variantCount = int32_t(descs.size()),
                               .variants = Keep(descs),
                               .switchCount = int32_t(switches.size()),
                               .switches = Keep(switches)};
  }
  void AddShades(const std::vector<std::pair<std::string, int>>& shades) {
    for (const auto& [name, shade] : shades) {
      // The shade goes into blue, which Draw reads back from the lowest byte of the pixel.
      AddProgram(name, false, "float4 main() : COLOR0 { return float4(0, 0, " + std::to_string(shade) + "/255., 1); }");
    }
  }
  /// Each with the address of a function, as the title's data have them, which means nothing here.
  static void AddHandlers(const std::vector<const char*>& names) {
    ResourceSetHandler* handler = resourceSetHandlers.begin();
    for (const char* set : names) *handler++ = {Text(set), 0x82123456};
  }

  /// The shade that is drawn; 255 without programs.
  int Draw(const char* set, const std::vector<std::pair<int, int>>& switches) {
    // Programs of the case before would otherwise still draw where a selection binds nothing, and
    // hide that it failed.
    GfxProgramsDisable();
    ProgramSelectReset();
    for (const auto& [number, value] : switches) GfxSlotSetWord(number, value);
    ResourceSetSelectByName(set);
    // White, so that 255 remains when no program replaces the color. Shades in the tests have to
    // differ from it.
    DrawQuad({1, 1, 1, 1});
    return Pixel() & 0xFF;
  }

  std::vector<sample::ArchiveMember> archive_;

 private:
  /// In guest memory, for the rest of the test.
  template <class T>
  static T* Keep(const std::vector<T>& list) {
    // copy returns the end of what it wrote, and taking off the size leads back to the start. The
    // one element more is what ends a text, and it gives empty lists an address, too.
    return std::ranges::copy(list, MemNewArray<T>(list.size() + 1)).out - list.size();
  }
  static const char* Text(const std::string& text) { return Keep(std::vector<char>(text.begin(), text.end())); }

  void AddProgram(const std::string& name, bool isVertex, const std::string& source) {
    const char* const profile = isVertex ? graphics::VertexProfileName() : graphics::PixelProfileName();
    const std::vector<uint8_t> code = graphics::CompileShader(source, "main", profile).code;
    archive_.push_back({name, {code.begin(), code.end()}});
  }
};

TEST_F(ProgramSelectionTest, FollowsTheSwitches) {
  AddSet(1, "wall", {kSwitchFog, kSwitchLight}, {1, 2},
         {{0, {"wall/00.fp", "wall/10.fp", "wall/12.fp", "wall/01.fp"}}});
  // Without switches a program's name is only its suffix, so the variants differ by folder alone:
  // a, b and c.
  AddSet(2, "glass", {}, {}, {{5, {"a/.fp"}}, {6, {"b/.fp"}}, {7, {"c/.fp"}}});
  AddSet(3, "layers", {}, {}, {{1, {"a/.fp"}}, {2, {"b/.fp"}}, {3, {"c/.fp"}}});
  AddSet(4, "empty", {}, {}, {});
  // Has a handler but neither variant 1 nor 7, so no choice is set up and its first variant draws
  // whatever the switches are.
  AddSet(5, "single", {}, {}, {{4, {"b/.fp"}}});
  // The first name is in capitals while the set asks for "wall/00.fp": the archive has to find it
  // regardless of case. "wall/01.fp" is left out on purpose.
  AddShades({{"WALL/00.fp", 1}, {"wall/10.fp", 2}, {"wall/12.fp", 3}, {"a/.fp", 11}, {"b/.fp", 12}, {"c/.fp", 13}});
  AddHandlers({"glass", "layers", "single"});
  const GameFiles files;
  files.Write("data/programs.arc", sample::MakeArchive("FArc", archive_));
  ResourceSetsBuild();

  constexpr int kNone = 255;
  // Shades 11, 12 and 13 stand for folders a, b and c. "glass" without switches takes variant 7
  // and so gives 13; "layers" with only the cube switch stays at variant 1, because the fifth
  // texture is asked for first.
  const struct {
    const char* set;
    std::vector<std::pair<int, int>> switches;
    int shade;
  } cases[] = {
      {"wall", {}, 1},
      {"wall", {{kSwitchFog, 1}}, 2},
      {"wall", {{kSwitchFog, 9}, {kSwitchLight, 9}}, 3},
      {"wall", {{kSwitchFog, 1}, {kSwitchLight, 1}}, kNone},  // no such program
      {"wall", {{kSwitchLight, 1}}, kNone},                   // the archive doesn't have it
      {"wall", {{kSwitchFog, -1}}, kNone},
      {"glass", {}, 13},
      {"glass", {{kSwitchGeneratedTexture, 1}}, 11},
      {"glass", {{kSwitchGeneratedTexture, 2}}, 12},
      {"glass", {{kSwitchGeneratedTexture, 3}}, 11},
      {"layers", {{kSwitchCubeTexture, 1}}, 11},
      {"layers", {{kSwitchFifthTexture, 1}, {kSwitchCubeTexture, 1}}, 13},
      {"layers", {{kSwitchFifthTexture, 1}, {kSwitchCubeTexture, 2}}, 12},
      {"empty", {}, kNone},
      {"single", {{kSwitchFifthTexture, 1}}, 12},
      {"wal", {}, kNone},
  };
  for (const auto& each : cases) EXPECT_EQ(Draw(each.set, each.switches), each.shade) << "case " << &each - cases;
}

TEST_F(ProgramSelectionTest, DrawsWithItsOwnProgramsWhereThoseOfTheArchiveCantBeRead) {
  AddSet(1, "wall", {kSwitchLight}, {1}, {{0, {"wall/0.fp"}}});
  // At this point the archive holds just the vertex program from AddSet, so both halves end up
  // unreadable.
  for (sample::ArchiveMember& member : archive_) member.stored.assign(500, '\x10');
  archive_.push_back({"wall/0.fp", std::string(400, '\x11')});
  const GameFiles files;
  files.Write("data/programs.arc", sample::MakeArchive("FArc", archive_));
  ResourceSetsBuild();

  for (int row = 0; row < 3; ++row) {  // of the model's matrix
    // An identity matrix in the first three registers of modelMatrices, which begins at c24.
    GfxSetProgramParam4f(kGfxVertexProgram, 24 + row, {row == 0 ? 1.f : 0, row == 1 ? 1.f : 0, row == 2 ? 1.f : 0, 0});
  }
  // This is globalColor, by which the built-in program multiplies its result; ones leave the color
  // as it is.
  GfxSetProgramParam4f(kGfxFragmentProgram, 0, {1, 1, 1, 1});
  GfxMaterialfv(kGfxFront, kGfxDiffuse, {0, 0, 0.4f, 1});
  // Draw clears the light switch, so the material's color shows unlit: 0.4 * 255 = 102. Vertex
  // colors change nothing below, since the quad is white.
  EXPECT_EQ(Draw("wall", {}), 102);
  EXPECT_EQ(Draw("wall", {{kSwitchVertexColors, 1}}), 102);
  u32 texture;
  GfxGenTextures(1, &texture);
  GfxBindTexture(kGfxTexture2D, texture);
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, std::to_array<uint8_t>({0, 0, 51, 255}));
  // The texel's blue is 51 / 255 = 0.2, and 0.4 * 0.2 * 255 = 20.4 is stored as 20.
  EXPECT_EQ(Draw("wall", {{kSwitchFirstTexture, 1}}), 20);
  EXPECT_EQ(Draw("wall", {{kSwitchFirstTexture, 1}, {kSwitchFirstRelief, 1}}), 102) << "relief is no color";
}

// The loader stops for good, so this runs in a process of its own.
TEST_F(ProgramSelectionTest, NeedsTheArchive) {
  // A set without variants is enough: with no description at all, the build would return before it
  // loads the archive.
  AddSet(1, "wall", {}, {}, {});
  const GameFiles files;
  files.Write("data/programs.arc", "FArc, but cut short");
  const auto build = [] {
    EXPECT_THROW(ResourceSetsBuild(), std::runtime_error);
    // A failed expectation in the child process doesn't reach the parent by itself, so the exit
    // code carries it: 0 only if the exception came.
    std::exit(testing::Test::HasFailure());
  };
  EXPECT_EXIT(build(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace title
