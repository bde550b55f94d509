/*
 * Compiles the sources of the program sets into one archive and fills the title's tables that
 * describe it. For a set, MakeSet goes through its variants, MakeVariant builds the vertex and the
 * fragment programs of each, and Programs compiles one program per combination of option values.
 * They all append to the same archive vector, which the step writes once the last set is done. The
 * descriptions hold pointers into the title's data, made by AddText and AddList. A separate step
 * hands over the sources of the built-in programs as text, without compiling them.
 */
#include "sample/programs.h"

#include <fstream>
#include <stdexcept>

#include "runtime/graphics/shader_compiler.h"
#include "sample/tables.h"
#include "sample/writers/archive_writer.h"
#include "title/engine/models/model_programs.h"
#include "title/engine/models/program_tables.h"
#include "title/engine/render/builtin_programs.h"

namespace sample {
namespace {

using namespace title;

// The limits decide how many programs a set costs, counted apart for the two kinds. For "basic",
// the vertex limits 1, 0, 0, 0, 0, 2 give 2 * 3 = 6 programs, and the fragment limits 0, 1, 1, 1,
// 2, 0 give 2 * 2 * 2 * 3 = 24.
const ProgramSets kSets{
    {"plain", {.options = {kVertexColors, kHaze, kLit, kBlending}}},
    {"basic",
     {.options = {kVertexColors, kHaze, kLit, {"TEXTURE_0", kSwitchFirstTexture, 0, 1}, kShadow, kBlending},
      .variants = {{0, "#define CLOUDS 1\n"}}}},
    {"mirror",
     {.options = {kVertexColors, kHaze, kLit},
      .variants = {{5, "#define REFLECTION 1\n"},
                   {6, "#define REFLECTION 2\n#define TEXTURE_0 1\n"},
                   {7, "#define TEXTURE_0 1\n"}},
      .hasHandler = true}},
    {"sky", {"sky.hlsl", {{"SKY", kSwitchLight, 1, 1}, {"PUFFS", kSwitchFirstTexture, 1, 1}}}},
    {"sea", {"sea.hlsl", {{"WATER", kSwitchLight, 1, 1}}}},
};

/// With the sources that it includes.
std::string ReadSource(const std::string& name) {
  // An include has to start its line and end it with the closing quote, since the last character
  // is cut off unseen. From #include "a.hlsl", 17 characters long, substr(10, 6) leaves a.hlsl.
  constexpr std::string_view kInclude = "#include \"";
  std::ifstream file(PROGRAM_SOURCES "/" + name);
  if (!file) throw std::runtime_error("cannot read " + name);
  std::string text;
  for (std::string line; std::getline(file, line);) {
    const bool includes = line.starts_with(kInclude);
    // The included name counts from PROGRAM_SOURCES again, not from the folder of the including
    // file.
    text += includes ? ReadSource(line.substr(kInclude.size(), line.size() - kInclude.size() - 1)) : line + '\n';
  }
  return text;
}

std::string Compile(const std::string& source, bool isVertex) {
  const char* const profile = isVertex ? graphics::VertexProfileName() : graphics::PixelProfileName();
  const graphics::CompiledShader compiled = graphics::CompileShader(source, "main", profile);
  // Empty code is the sign of failure; the compiler's messages then end the step as an exception.
  if (compiled.code.empty()) throw std::runtime_error(compiled.messages);
  return {compiled.code.begin(), compiled.code.end()};
}

/// The vertex or the fragment programs of a variant.
struct Programs {
  // The highest digit of each option, itself included, in the order of the set's options.
  std::vector<s32> limits;
  std::vector<Ptr<const char>> names;

  Programs(const std::string& setName, const ProgramSet& set, const Variant& variant, bool isVertex,
           std::vector<ArchiveMember>& archive) {
    // With a limit of 0, the option stays at 0 here: it is still defined and named, but adds no
    // programs.
    for (const Option& option : set.options) limits.push_back(isVertex ? option.vertexLimit : option.fragmentLimit);
    const std::string source = kProgramRegisters + (set.source ? ReadSource(set.source) : kModelProgram);
    std::vector<int32_t> digits(limits.size());
    // The test comes last, so a set without options still gets its one program.
    do {
      // Variant 0 of "basic" with the digits 1, 0, 0, 0, 0, 2 becomes "basic0/100002.vp".
      std::string name = setName + std::to_string(variant.id) + "/", definitions = variant.definitions;
      if (isVertex) definitions += "#define VERTEX_PROGRAM 1\n";
      for (size_t i = 0; i < digits.size(); ++i) {
        const std::string digit = std::to_string(digits[i]);
        name += digit;
        definitions += std::string("#define ") + set.options[i].name + " " + digit + "\n";
      }
      name += isVertex ? ".vp" : ".fp";
      // The position follows from the digits, the first counting fastest: 1, 0, 0, 0, 0, 2 under
      // the limits of "basic" lies at 1 + 2 * 2 = 5, the last of six.
      names.push_back(AddText(name));
      // The definitions go before the source, so that its conditions can see them.
      archive.push_back({name, Compile(definitions + source, isVertex)});
    } while (Count(digits));
  }

 private:
  /// To the next combination; false behind the last one.
  bool Count(std::vector<int32_t>& digits) const {
    // Digits at their limit fall back to 0 and carry into the next. The limits 1 and 2 give 00,
    // 10, 01, 11, 02, 12.
    for (size_t i = 0; i < digits.size(); ++i) {
      // The raised digit is at least 1 and so converts to true.
      if (digits[i] < limits[i]) return ++digits[i];
      digits[i] = 0;
    }
    return false;
  }
};

ProgramVariantDesc MakeVariant(const std::string& name, const ProgramSet& set, const Variant& variant,
                               std::vector<ArchiveMember>& archive) {
  const Programs vertex(name, set, variant, true, archive), fragment(name, set, variant, false, archive);
  // Count leaves out no combination, so each one is marked as existing.
  const auto all = [](const Programs& programs) { return AddList(std::vector<u8>(programs.names.size(), 1)); };
  return {.id = variant.id,
          .vertexLimits = AddList(vertex.limits),
          .fragmentLimits = AddList(fragment.limits),
          .vertexCount = int32_t(vertex.names.size()),
          .fragmentCount = int32_t(fragment.names.size()),
          .vertexNames = AddList(vertex.names),
          .fragmentNames = AddList(fragment.names),
          .vertexExists = all(vertex),
          .fragmentExists = all(fragment)};
}

ResourceSetDesc MakeSet(const std::string& name, const ProgramSet& set, std::vector<ArchiveMember>& archive) {
  std::vector<ProgramVariantDesc> variants;
  for (const Variant& variant : set.variants) variants.push_back(MakeVariant(name, set, variant, archive));
  std::vector<s32> switches;
  // In the same order as the limits, so that one index fits both lists.
  for (const Option& option : set.options) switches.push_back(option.number);
  return {.name = AddText(name),
          .variantCount = int32_t(variants.size()),
          .variants = AddList(variants),
          .switchCount = int32_t(switches.size()),
          .switches = AddList(switches)};
}

/// What draws when the title has no other program enabled.
const Step kBasicPrograms{"basic_programs", [](Folder&) {
                            std::vector<guest::Ptr<const char>> sources;
                            // The pair for a number of units lies at 2 * units and 2 * units + 1.
                            for (int units = 0; units < kBuiltinPrograms; ++units) {
                              sources.push_back(AddText(BuiltinVertexSource(units)));
                              sources.push_back(AddText(BuiltinFragmentSource(units)));
                            }
                            AddTable(TablePlace::Programs, std::span<const guest::Ptr<const char>>(sources));
                          }};

const Step kPrograms{"programs", [](Folder& game) {
                       std::vector<ArchiveMember> archive;
                       ResourceSetDesc* desc = resourceSetDescs.begin();
                       ResourceSetHandler* handler = resourceSetHandlers.begin();
                       // The first row is skipped below, so a table of n rows takes n - 1 sets.
                       if (ProgramSets::All().size() >= resourceSetDescs.size()) {
                         throw std::length_error("there are too many sets of programs");
                       }
                       for (const auto& [name, set] : ProgramSets::All()) {
                         *++desc = MakeSet(name, set, archive);
                         // Handlers are packed from the first row on, without gaps for sets that
                         // have none.
                         if (set.hasHandler) *handler++ = {desc->name};
                       }
                       game.Write("data/programs.arc", MakeArchive("FArc", archive));
                     }};

}  // namespace
}  // namespace sample
