/*
 * Keeps a stack of copies of the render state and brings back chosen groups of it. GfxPushAttrib
 * stores all of attribState with the mask of groups; GfxPopAttrib passes both to Restore, which
 * applies only those groups. Many groups go through the usual setters, while lighting and fog are
 * written directly and marked as changed. AttribStateInit empties the stack and sets the defaults
 * along the same path.
 */
#include "title/engine/render/attrib_stack.h"

#include "title/engine/render/capabilities.h"
#include "title/engine/render/context.h"
#include "title/engine/render/lighting.h"
#include "title/engine/render/render_state.h"

namespace title {
namespace {

struct SavedLevel {
  // Chosen at the push. The state beside it is whole, and the pop picks from it by this mask.
  uint32_t groups;
  AttribState state;
};
std::array<SavedLevel, 16> levels;
// Levels in use: the next push goes to levels[depth], and the top is levels[depth - 1].
size_t depth = 0;

// Some belong to another group too: kGfxBlend, for one, also comes back with the color buffer
// group.
constexpr uint32_t kEnableGroupCapabilities[] = {
    kGfxAlphaTest,   kGfxBlend,      kGfxDither,     kGfxLogicOperation, kGfxDepthTest,   kGfxCullFace,
    kGfxLight0,      kGfxLight0 + 1, kGfxLight0 + 2, kGfxLight0 + 3,     kGfxLight0 + 4,  kGfxLight0 + 5,
    kGfxLight0 + 6,  kGfxLight0 + 7, kGfxLighting,   kGfxColorMaterial,  kGfxPointSprite, kGfxPolygonOffsetFill,
    kGfxScissorTest, kGfxNormalize,  kGfxFog,
};

const Constant<float> kDefaultMaximumPointSize{0x820030BC, 64};
const Constant<float> kDefaultAmbient{0x820030C4, 0.2f}, kDefaultDiffuse{0x820030C0, 0.8f};

AttribState DefaultState() {
  const float ambient = kDefaultAmbient, diffuse = kDefaultDiffuse;
  const Vec4 black{0, 0, 0, 1};
  const MaterialState material{{ambient, ambient, ambient, 1}, {diffuse, diffuse, diffuse, 1}, black, black, {}};

  // Members that aren't named are zero, so blending, culling, the depth test and the scissor test
  // start switched off.
  AttribState state{
      .point = {.sprite = true, .size = 1, .minimumSize = 1, .maximumSize = kDefaultMaximumPointSize},
      .lineWidth = 1,
      .polygon = {.frontFace = kGfxCounterClockwise, .mode = kGfxFillSolid, .cullFace = kGfxBack},
      .lighting = {.front = material, .back = material, .shadeModel = kGfxSmooth},
      .fog = {.mode = kGfxFogExponential, .density = 1, .end = 1, .scale = 1},
      .depth = {.write = true, .function = kGfxLess, .clearDepth = 1},
      .viewport = {.width = kScreenWidth, .height = kScreenHeight, .farDepth = 1},
      .colorBuffer = {.writeMask = graphics::kWriteAll,
                      .alphaFunction = kGfxAlways,
                      .dither = true,
                      .colorFactors = {kGfxOne, kGfxZero},
                      .alphaFactors = {kGfxOne, kGfxZero},
                      .blendEquation = kGfxAdd},
      .scissor = {.width = kScreenWidth, .height = kScreenHeight},
  };
  state.lighting.lights.fill({.ambient = black,
                              .position = {0, 0, 1, 0},
                              .constantAttenuation = 1,
                              .spotDirection = {0, 0, -1},
                              .spotCutoff = -1});
  // Only the first light gets white here; diffuse and specular stay zero for the others.
  state.lighting.lights[0].diffuse = state.lighting.lights[0].specular = {1, 1, 1, 1};
  return state;
}

// Each sets a group as callers would. Lights are in eye space already, whatever the modelview matrix is by now.

void Apply(const PointState& point) {
  GfxSetCapability(kGfxPointSprite, point.sprite);
  GfxSetPointSizeState(point.size);
  GfxSetPointParameterState(kGfxPointMinimumSize, point.minimumSize);
  GfxSetPointParameterState(kGfxPointMaximumSize, point.maximumSize);
}

void Apply(const PolygonState& polygon) {
  GfxSetCapability(kGfxCullFace, polygon.cull);
  GfxSetCapability(kGfxPolygonOffsetFill, polygon.offset);
  GfxFrontFace(polygon.frontFace);
  GfxCullFace(polygon.cullFace);
  GfxPolygonMode(kGfxFrontAndBack, polygon.mode);
  GfxPolygonOffset(polygon.offsetFactor, polygon.offsetUnits);
}

void Apply(const LightingState& lighting) {
  // Written directly, since calls that set lights would transform them by the current matrix. The
  // marks below tell that the constants made from this state are out of date; without them, the
  // old lights and materials could stay in use.
  attribState.lighting = lighting;
  changedConstants.lights.fill(true);
  changedConstants.materials = true;
}

void Apply(const FogState& fog) {
  attribState.fog = fog;
  changedConstants.fog = true;
}

void Apply(const DepthState& depth) {
  GfxSetCapability(kGfxDepthTest, depth.test);
  GfxClearDepth(depth.clearDepth);
  GfxDepthFunc(depth.function);
  GfxDepthMask(depth.write);
}

void Apply(const ViewportState& viewport) {
  GfxSetDepthRangeState(viewport.nearDepth, viewport.farDepth);
  GfxViewport(viewport.x, viewport.y, viewport.width, viewport.height);
}

void Apply(const ColorBufferState& state) {
  GfxSetCapability(kGfxAlphaTest, state.alphaTest);
  GfxSetCapability(kGfxDither, state.dither);
  GfxSetCapability(kGfxLogicOperation, state.logicOperation);
  GfxClearColor(state.clearColor.x, state.clearColor.y, state.clearColor.z, state.clearColor.w);
  GfxColorMask(state.writeMask & graphics::kWriteRed, state.writeMask & graphics::kWriteGreen,
               state.writeMask & graphics::kWriteBlue, state.writeMask & graphics::kWriteAlpha);
  GfxAlphaFunc(state.alphaFunction, state.alphaReference);
  GfxSetCapability(kGfxBlend, state.blend);
  GfxBlendColor(state.blendColor.x, state.blendColor.y, state.blendColor.z, state.blendColor.w);
  GfxBlendFuncSeparate(state.colorFactors.source, state.colorFactors.destination, state.alphaFactors.source,
                       state.alphaFactors.destination);
  GfxBlendEquation(state.blendEquation);
}

void Apply(const ScissorState& scissor) {
  GfxSetCapability(kGfxScissorTest, scissor.test);
  GfxScissor(scissor.x, scissor.y, scissor.width, scissor.height);
}

void Restore(const AttribState& saved, uint32_t groups) {
  if (groups & kGfxEnableGroup) {
    for (const uint32_t capability : kEnableGroupCapabilities) {
      const bool enable = GfxGetCapability(saved, capability);
      // Compares first, so that only switches that differ are set.
      if (enable != GfxIsEnabled(capability)) GfxSetCapability(capability, enable);
    }
  }
  // For these three, storing the value is all that is done.
  if (groups & kGfxLineGroup) attribState.lineWidth = saved.lineWidth;
  if (groups & kGfxStencilGroup) attribState.clearStencil = saved.clearStencil;
  if (groups & kGfxTransformGroup) attribState.normalize = saved.normalize;

  const auto restore = [&](uint32_t group, auto AttribState::*member) {
    // One differing member applies the whole group again. The enable switches come first, so a
    // group that they have already made equal to the saved one is skipped.
    if (groups & group && attribState.*member != saved.*member) Apply(saved.*member);
  };
  restore(kGfxPointGroup, &AttribState::point);
  restore(kGfxPolygonGroup, &AttribState::polygon);
  restore(kGfxLightingGroup, &AttribState::lighting);
  restore(kGfxFogGroup, &AttribState::fog);
  restore(kGfxDepthGroup, &AttribState::depth);
  restore(kGfxViewportGroup, &AttribState::viewport);
  restore(kGfxColorBufferGroup, &AttribState::colorBuffer);
  restore(kGfxScissorGroup, &AttribState::scissor);
}

}  // namespace

void GfxPushAttrib(uint32_t groups) {
  // With all sixteen levels taken, nothing is stored or counted, so the next pop takes the
  // sixteenth level.
  if (depth < levels.size()) levels[depth++] = {groups, attribState};
}

void GfxPopAttrib() {
  // A pop without a level left changes nothing.
  if (depth == 0) return;
  // The level stays in the array after the count goes down, so the reference holds until the next
  // push.
  const SavedLevel& level = levels[--depth];
  const DeviceSection section;
  Restore(level.state, level.groups);
}

void AttribStateInit() {
  depth = 0;
  // Restore skips groups that are equal, so without this a group that already held the defaults
  // wouldn't be applied again. The point size, for example, is 0 here against a default of 1,
  // which gets the point group applied.
  attribState = {};  // differs in every group
  Restore(DefaultState(), kGfxAllGroups);
}

}  // namespace title
