/*
 * Reads the title's descriptions of program sets, loads their programs from an archive and binds
 * the pair that fits the current switches. ResourceSetsBuild fills the map of sets once the
 * archive has arrived, and has to run before ResourceSetSelectByName can find anything. A
 * selection goes from the name to a set, from there to a variant, and then to a vertex and a
 * fragment program whose file names spell the switch values. The tables keep views and pointers
 * into the title's data, which must stay in place as long as the sets are used.
 */
#include "title/engine/models/program_selection.h"

#include <algorithm>
#include <cstring>
#include <string>

#include "runtime/app/log.h"
#include "title/engine/files/archive.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/title_data.h"
#include "title/engine/models/model_programs.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/models/program_tables.h"
#include "title/engine/render/gfx.h"

namespace title {

// The first place is passed over when the sets are built; a place without a name is unused.
const Static<ResourceSetDesc[6]> resourceSetDescs{0x8208B8C8};
// The list ends at the first record without a name, or after six.
const Static<ResourceSetHandler[6]> resourceSetHandlers{0x82559950};

namespace {

const Constant<const char*> kArchiveFile{0x82027A68, "data/programs.arc"};
const Constant<const char*> kFolderEnd{0x82002D88, "/"};
const Constant<const char*> kVertexSuffix{0x82027A30, ".vp"}, kFragmentSuffix{0x82027A2C, ".fp"};

// A second value besides 0 that names no program. Find hands both on, so callers have to test for
// them before binding.
constexpr uint32_t kUnreadable = UINT32_MAX;
int unreadablePrograms = 0;

/// The vertex or the fragment programs of a variant, by their names without the folder.
struct ProgramTable {
  // One for each switch of the set, in the same order.
  const s32* limits;
  Map<std::string_view, uint32_t> programs;  ///< 0: there is none; kUnreadable: a built-in one draws instead

  /// 0: none.
  uint32_t Find(std::span<const s32> switches, const char* suffix) const {
    std::string name;
    for (size_t i = 0; i < switches.size(); ++i) {
      // One digit for each switch, capped by its limit: with limits 1 and 2, the values 9 and 9
      // give "12", and the suffix makes it "12.fp". Only the upper end is capped, so -1 becomes
      // '/', the character before '0'.
      name += char('0' + std::min<int32_t>(ProgramSwitchGet(switches[i]), limits[i]));
    }
    const auto found = programs.find(name + suffix);
    return found == programs.end() ? 0 : found->second;
  }
};

struct ProgramVariant {
  int32_t id;
  ProgramTable vertex, fragment;
};

struct ResourceSet {
  std::span<const s32> switches;
  Vector<ProgramVariant> variants;
  int32_t (*chooseVariant)() = nullptr;  ///< null: always the first
};
Map<std::string_view, ResourceSet> sets;

/// 0 when the archive doesn't have it.
uint32_t ProgramLoadFromArchive(const Archive& archive, const char* name, uint32_t target) {
  const int32_t member = archive.FindIndex(name);
  const uint32_t unpackedSize = archive.EntryUnpackedSize(member);
  // An unpacked size of 0 means that the stored size is the one to make room for.
  Vector<uint8_t> code(unpackedSize ? unpackedSize : archive.EntrySize(member));
  if (!archive.Extract(code.data(), member)) {
    rex::Log("title").warn("The program {} is missing or damaged", name);
    return 0;
  }
  u32 program;
  GfxGenPrograms(1, &program);
  GfxBindProgram(target, program);
  if (GfxProgramCode(target, code)) return program;
  // Counted here and reported once at the end of ResourceSetsBuild, instead of a warning for each
  // program.
  ++unreadablePrograms;
  return kUnreadable;
}

// Needs a description that IsWhole has accepted, as it follows the pointers and counts without
// looking at them again.
ProgramVariant MakeVariant(const Archive& archive, const ProgramVariantDesc& desc) {
  const auto makeTable = [&archive](uint32_t target, const s32* limits, int32_t count, const Ptr<const char>* names,
                                    const u8* exists) {
    ProgramTable table{limits};
    for (int i = 0; i < count; ++i) {
      const char* const name = names[i];
      const char* const folderEnd = std::strstr(name, kFolderEnd);
      const uint32_t program = exists[i] ? ProgramLoadFromArchive(archive, name, target) : 0;
      // Find knows no folders, so "wall/12.fp" is kept as "12.fp", while the archive is asked for
      // the full name. Programs that don't exist are kept as 0, which Find also returns for
      // unknown names.
      table.programs.emplace(folderEnd ? folderEnd + 1 : name, program);
    }
    return table;
  };
  return {
      desc.id, makeTable(kGfxVertexProgram, desc.vertexLimits, desc.vertexCount, desc.vertexNames, desc.vertexExists),
      makeTable(kGfxFragmentProgram, desc.fragmentLimits, desc.fragmentCount, desc.fragmentNames, desc.fragmentExists)};
}

/// For sets that may have a second layer of textures, which may reflect.
int32_t ResourceSetHandlerSlot12() {
  if (!ProgramSwitchGet(kSwitchFifthTexture)) return 1;
  return ProgramSwitchGet(kSwitchCubeTexture) == 1 ? 3 : 2;
}

/// For sets that may reflect a cube, from their first or second texture. Only its largest level is used.
int32_t ResourceSetHandlerSlot11() {
  const int32_t texture = ProgramSwitchGet(kSwitchGeneratedTexture);
  if (!texture) return 7;
  const int unit = texture == 2 ? 1 : 0;
  // The parameter goes to the cube of the active unit, so the unit is chosen first. It stays
  // active afterwards.
  GfxActiveTexture(kGfxTexture0 + unit);
  GfxTexParameter(kGfxTextureCube, kGfxTextureMaxLevel, 0);
  // Texture 1 leads to variant 5 and texture 2 to variant 6; 3 falls back to 5.
  return 5 + unit;
}

const struct {
  int32_t plainVariant;  ///< the one without a further texture: no other kind of set has it
  int32_t (*chooseVariant)();
} kHandlers[] = {{1, ResourceSetHandlerSlot12}, {7, ResourceSetHandlerSlot11}};

bool IsName(Ptr<const char> text) { return !TextAt(text).empty(); }

/// Whether all that the description leads to is there. The place of the descriptions isn't known in each release.
bool IsWhole(const ResourceSetDesc& desc) {
  if (!IsGameLoaded()) return true;
  const auto isThere = [](const auto& records, int32_t count) {
    constexpr int32_t kMost = 10'000;
    // The limit on the count turns down garbage before DataAt looks at the range. An empty list
    // passes whatever its pointer is.
    return count == 0 || (count > 0 && count <= kMost && DataAt(records, count));
  };
  const auto areNames = [&](const Ptr<const Ptr<const char>>& names, const Ptr<const u8>& exists, int32_t count) {
    // The names are read only after the && has shown that the list itself is there.
    return isThere(names, count) && isThere(exists, count) && std::all_of(names.get(), names.get() + count, IsName);
  };
  const auto isWhole = [&](const ProgramVariantDesc& variant) {
    return isThere(variant.vertexLimits, desc.switchCount) && isThere(variant.fragmentLimits, desc.switchCount) &&
           areNames(variant.vertexNames, variant.vertexExists, variant.vertexCount) &&
           areNames(variant.fragmentNames, variant.fragmentExists, variant.fragmentCount);
  };
  return IsName(desc.name) && isThere(desc.switches, desc.switchCount) && isThere(desc.variants, desc.variantCount) &&
         std::all_of(desc.variants.get(), desc.variants.get() + desc.variantCount, isWhole);
}

void SetHandler(ResourceSet& set, const char* name) {
  for (const ResourceSetHandler& handler : resourceSetHandlers) {
    if (!handler.set || !IsName(handler.set)) return;
    if (std::strcmp(name, handler.set)) continue;
    for (const auto& [plainVariant, chooseVariant] : kHandlers) {
      // The kind of set is recognized by the variants it has, not by the function in the title's
      // record. So this can only run once the variants are made.
      if (std::ranges::count(set.variants, plainVariant, &ProgramVariant::id)) set.chooseVariant = chooseVariant;
    }
    if (!set.chooseVariant) rex::Log("title").warn("The programs \"{}\" have no variants to choose from", name);
    return;
  }
}

ResourceSet MakeSet(const Archive& archive, const ResourceSetDesc& desc) {
  ResourceSet set{.switches{desc.switches.get(), size_t(desc.switchCount)}};
  for (int i = 0; i < desc.variantCount; ++i) set.variants.push_back(MakeVariant(archive, desc.variants[i]));
  SetHandler(set, desc.name);
  return set;
}

void ResourceSetBindVariant(const ResourceSet& set, int32_t id) {
  // Everything is looked up before anything is bound, so each early return leaves the earlier
  // programs in use.
  const auto variant = std::ranges::find(set.variants, id, &ProgramVariant::id);
  if (variant == set.variants.end()) return;
  const uint32_t vertex = variant->vertex.Find(set.switches, kVertexSuffix);
  const uint32_t fragment = variant->fragment.Find(set.switches, kFragmentSuffix);
  if (!vertex || !fragment) return;
  // One unreadable half replaces both, because the built-in halves pass values to each other in a
  // layout of their own.
  if (vertex == kUnreadable || fragment == kUnreadable) {
    ModelProgramsBind();
  } else {
    GfxBindProgram(kGfxVertexProgram, vertex);
    GfxBindProgram(kGfxFragmentProgram, fragment);
  }
  GfxEnable(kGfxVertexProgram);
  GfxEnable(kGfxFragmentProgram);
}

}  // namespace

void ResourceSetsBuild() {
  const std::span descs(resourceSetDescs.begin() + 1, resourceSetDescs.end());
  // Without any description the archive isn't needed, and a title that has none can do without the
  // file.
  if (std::ranges::none_of(descs, [](const ResourceSetDesc& desc) { return desc.name; })) return;
  FileRequest request;
  Archive archive;
  request.Load(+kArchiveFile, kHeapMainTop,
               [&archive](LoadedFile& file) { return archive.Parse(file) ? LoadStep::Done : LoadStep::Damaged; });
  // The callback writes to the local archive, so the request has to end before the archive is
  // used.
  request.Wait();
  sets.clear();
  unreadablePrograms = 0;
  for (const ResourceSetDesc& desc : descs) {
    if (!desc.name) continue;
    if (IsWhole(desc)) {
      sets.emplace(desc.name.get(), MakeSet(archive, desc));
    } else {
      rex::Log("title").warn("The title describes programs at 0x{:08X} that aren't there", GuestAddress(&desc));
    }
  }
  if (unreadablePrograms) {
    rex::Log("title").warn("{} compiled programs can't be read; built-in ones draw instead", unreadablePrograms);
  }
}

void ResourceSetSelectByName(std::string_view name) {
  const auto found = sets.find(name);
  if (found == sets.end()) return;
  const ResourceSet& set = found->second;
  // Asked anew at each selection, since the answer depends on the switches of the moment.
  if (set.chooseVariant) return ResourceSetBindVariant(set, set.chooseVariant());
  if (!set.variants.empty()) ResourceSetBindVariant(set, set.variants.front().id);
}

}  // namespace title
