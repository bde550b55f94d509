/*
 * Records the drawing of a model into command lists, a solid and a blended one for each number of
 * instances, and later plays them. Each call of ModelBuildDisplayLists records the pair for one
 * more instance, and its result tells whether more are to come. ModelDrawLists plays what it can
 * and draws the remaining passes directly, under the same switches that were used for recording.
 */
#include "title/engine/models/model_lists.h"

#include <utility>

#include "title/engine/models/program_switches.h"
#include "title/engine/render/gfx.h"

namespace title {

namespace {

const Constant<const char*> kPlainPrograms{0x82013D6C, "plain"};

// Read when lists are built and then kept in their flags, so later changes don't affect lists that
// exist.
bool buildWithSwitch5 = false;

/// Switches that hold for the whole model, whatever its materials set.
class ModelSwitches {
 public:
  explicit ModelSwitches(uint32_t flags) {
    GfxSlotSetWord(kSwitchItem, flags & kModelListSwitch5 ? 1 : 0);
    // Locked, so that materials bound while the object lives can't change it; the destructor
    // unlocks it.
    if (flags & kModelListShadow2) GfxSlotSetLocked(kSwitchShadow, 2);
  }
  ~ModelSwitches() {
    GfxSlotSetWord(kSwitchItem, 0);
    GfxSlotSetUnlocked(kSwitchShadow, 0);
  }
  ModelSwitches(const ModelSwitches&) = delete;
};

DrawCounters RecordList(uint32_t list, DrawPass pass, const ModelDrawDesc& model, int instances) {
  // Sets the frame's counters aside and counts from zero, so that recording yields its own numbers
  // and the frame's come back unchanged.
  const DrawCounters before = std::exchange(drawCounters, {});
  GfxProgramsDisable();
  GfxNewList(list, kGfxCompile);
  // Comes after GfxNewList to be part of the list: solid groups write depth, blended ones don't.
  GfxDepthMask(pass == kPassOpaque);
  ModelDraw(ModelDrawMode::Record, pass, model, instances);
  GfxEndList();
  return std::exchange(drawCounters, before);
}

bool CallList(uint32_t list, const DrawCounters& counters) {
  // On false the caller keeps the pass and draws its groups itself.
  if (!GfxIsListForFramebuffer(list)) return false;
  GfxCallList(list);
  drawCounters += counters;
  return true;
}

}  // namespace

void RenderSetListBuildFlag(bool on) { buildWithSwitch5 = on; }

bool ModelBuildDisplayLists(int32_t id, uint32_t flags) {
  const ModelDrawDesc model = DescribeModel(id);
  ModelListCache* const lists = ResourceGetEntry(id);
  if (!model.model || !lists || lists->builtInstances >= lists->maxInstances) return false;
  // The first call records for one instance, at place 0 of the arrays.
  const int instances = ++lists->builtInstances;
  lists->flags = buildWithSwitch5 ? flags | kModelListSwitch5 : flags;

  const ModelSwitches switches(lists->flags);
  const DrawCounters opaque = RecordList(lists->opaqueLists[instances - 1], kPassOpaque, model, instances);
  GfxEnable(kGfxBlend);
  const DrawCounters blended = RecordList(lists->blendedLists[instances - 1], kPassBlended, model, instances);
  // The counters of one instance are kept and serve the lists of every number.
  if (instances == 1) {
    lists->opaque = opaque;
    lists->blended = blended;
  }
  return instances < lists->maxInstances;
}

void ModelDrawLists(const ModelListCache& lists, uint32_t passes, const ModelDrawDesc& desc, int instances) {
  constexpr uint32_t kListedPasses = kPassOpaque | kPassFadedSolid;
  // One list serves both passes, so both bits go when it was played. kPassFaded isn't among them
  // and is drawn directly below.
  if (passes & kListedPasses && CallList(lists.opaqueLists[instances - 1], lists.opaque)) passes &= ~kListedPasses;
  if (passes & kPassBlended && CallList(lists.blendedLists[instances - 1], lists.blended)) passes &= ~kPassBlended;
  if (!passes) return;
  const ModelSwitches switches(lists.flags);
  if (lists.flags & kModelListPlain) ModelDrawSetProgramOverride(kPlainPrograms);
  ModelDraw(ModelDrawMode::Materials, passes, desc, instances);
  // The override is global and would otherwise hold for the models drawn next.
  if (lists.flags & kModelListPlain) ModelDrawSetProgramOverride(nullptr);
}

}  // namespace title
