/*
 * Carries out the device's draws, clears, resolves and frame ends in OpenGL. DeviceState carries
 * marks of what has changed; a draw takes these marks, sends just the marked states, and then
 * brings in the program, the samplers and the geometry. Clears and copies first lift the masks and
 * mark them as changed, so that the next draw sends them again. Positions and sizes come in the
 * title's pixels and are multiplied by scale_ on their way to OpenGL. The end of a frame copies
 * the front buffer into a picture between two fences, waits for older frames and then deletes
 * discarded objects.
 */
#include "runtime/graphics/opengl_backend.h"

#include <malloc.h>

#include <algorithm>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/graphics/opengl_texture.h"

namespace graphics {

namespace {

// Read once, when the backend is constructed, and clamped there: a setting of 5 renders at 3 times
// the size.
const rex::cvar::Setting<int32_t> resolutionScale{
    "resolution_scale", "GPU", "Internal rendering resolution, 1 to 3 times 1280x720; applies next launch", 1};

// Hangs on a Surface from the first time it is attached, and keeps the size and format it had
// then.
struct SurfaceHost : HostObject {
  OpenGlName image;
};

// Used for colour surfaces only, since ApplyTargets gives depth surfaces a fixed format. A format
// that isn't listed gets eight bits per channel.
GLenum SurfaceFormat(FormatCode code) {
  switch (code.Number()) {
    case Format::Rg16Float:
      return GL_RG16F;
    case Format::Rgba16Float:
    case Format::Rgba16FloatSurface:
      return GL_RGBA16F;
    case Format::R32Float:
      return GL_R32F;
    case Format::Rgba32Float:
      return GL_RGBA32F;
    default:
      return GL_RGBA8;
  }
}

// OpenGL numbers its comparisons in a row from GL_NEVER (0x200) to GL_ALWAYS (0x207), so 3 becomes
// 0x203, GL_LEQUAL. This holds for 0 to 7 only; nothing here checks the range.
GLenum CompareName(uint32_t function) { return GL_NEVER + function; }

// One leaves the switch just as numbers without an enumerator do, so an unknown factor acts as
// GL_ONE.
GLenum BlendName(uint32_t factor) {
  switch (Blend(factor)) {
    case Blend::Zero:
      return GL_ZERO;
    case Blend::SourceColor:
      return GL_SRC_COLOR;
    case Blend::InverseSourceColor:
      return GL_ONE_MINUS_SRC_COLOR;
    case Blend::SourceAlpha:
      return GL_SRC_ALPHA;
    case Blend::InverseSourceAlpha:
      return GL_ONE_MINUS_SRC_ALPHA;
    case Blend::DestinationColor:
      return GL_DST_COLOR;
    case Blend::InverseDestinationColor:
      return GL_ONE_MINUS_DST_COLOR;
    case Blend::DestinationAlpha:
      return GL_DST_ALPHA;
    case Blend::InverseDestinationAlpha:
      return GL_ONE_MINUS_DST_ALPHA;
    case Blend::ConstantColor:
      return GL_CONSTANT_COLOR;
    case Blend::InverseConstantColor:
      return GL_ONE_MINUS_CONSTANT_COLOR;
    case Blend::ConstantAlpha:
      return GL_CONSTANT_ALPHA;
    case Blend::InverseConstantAlpha:
      return GL_ONE_MINUS_CONSTANT_ALPHA;
    case Blend::SourceAlphaSaturate:
      return GL_SRC_ALPHA_SATURATE;
    case Blend::One:
      break;
  }
  return GL_ONE;
}

GLenum BlendOperationName(uint32_t operation) {
  switch (BlendOperation(operation)) {
    case BlendOperation::Subtract:
      return GL_FUNC_SUBTRACT;
    case BlendOperation::Minimum:
      return GL_MIN;
    case BlendOperation::Maximum:
      return GL_MAX;
    case BlendOperation::ReverseSubtract:
      return GL_FUNC_REVERSE_SUBTRACT;
    case BlendOperation::Add:
      break;
  }
  return GL_FUNC_ADD;
}

GLenum FillName(uint32_t mode) {
  switch (FillMode(mode)) {
    case FillMode::Points:
      return GL_POINT;
    case FillMode::Lines:
      return GL_LINE;
    case FillMode::Solid:
      break;
  }
  return GL_FILL;
}

// The bytes are alpha, red, green, blue from the highest down, and the result is in the order red,
// green, blue, alpha. 0x80FF0000 gives {1, 0, 0, 128/255}.
std::array<float, 4> UnpackColor(uint32_t color) {
  const auto channel = [color](int shift) { return float(color >> shift & 0xFF) / 255; };
  return {channel(16), channel(8), channel(0), channel(24)};
}

void Switch(GLenum capability, bool on) { (on ? glEnable : glDisable)(capability); }

/// Drivers that draw in software take and free megabytes in each frame. Were these given back to the system, each new
/// page would cost more than what is drawn with it.
void KeepFreedMemory() {
  // Free memory at the top of the heap stays there until it exceeds 256 MiB. Blocks below 32 MiB
  // come from the heap and not from mmap, whose pages would go back to the system with each free.
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TOP_PAD, 64 << 20);  // also what other threads than the first have freed
}

// Holds a context between PrepareOpenGlContext and CreateOpenGlBackend, which moves it out; each
// prepared context thus serves one backend.
std::unique_ptr<OpenGlContext>& PreparedContext() {
  static std::unique_ptr<OpenGlContext> context;
  return context;
}

}  // namespace

void PrepareOpenGlContext() { PreparedContext() = OpenGlContext::Create(); }

std::unique_ptr<Backend> CreateOpenGlBackend() {
  const DriverLock lock;
  std::unique_ptr<OpenGlContext> context = std::move(PreparedContext());
  if (!context) context = OpenGlContext::Create();
  if (!context) return nullptr;
  KeepFreedMemory();
  // The constructor of the backend and of its members already make OpenGL objects, so the context
  // has to be current before.
  context->MakeCurrent();
  return std::make_unique<OpenGlBackend>(std::move(context));
}

// The wait is queued for the GPU and the call returns at once. The fence is set to null, so a
// second call does nothing until there is a new one.
void AwaitFence(GLsync& fence) {
  if (!fence) return;
  glWaitSync(fence, 0, GL_TIMEOUT_IGNORED);
  glDeleteSync(std::exchange(fence, nullptr));
}

// Members are built in the order of their declaration: discarded_ has to come before those that
// make objects with it, and scale_ before programs_.
OpenGlBackend::OpenGlBackend(std::unique_ptr<OpenGlContext> context)
    : context_(std::move(context)),
      discarded_(std::make_shared<DiscardedNames>()),
      scale_(std::clamp<int32_t>(resolutionScale, 1, 3)),
      stream_(discarded_),
      geometry_(discarded_, stream_),
      programs_(discarded_, stream_, scale_),
      samplers_(discarded_) {
  // Row 0 of a target is its top and depth runs from 0 to 1. Viewports, scissors and blits
  // therefore need no flipping, here or in the other methods.
  glClipControl(GL_UPPER_LEFT, GL_ZERO_TO_ONE);
  glPointParameteri(GL_POINT_SPRITE_COORD_ORIGIN, GL_LOWER_LEFT);  // which clip control has put at the top
  glEnable(GL_TEXTURE_CUBE_MAP_SEAMLESS);
  for (GLuint* framebuffer : {&targets_, &copyFrom_, &copyTo_, &copyDepthTo_}) glCreateFramebuffers(1, framebuffer);
  // Stays bound for the draws. Attachments, clears and blits name their framebuffers and don't
  // disturb this binding.
  glBindFramebuffer(GL_FRAMEBUFFER, targets_);
}

// Does nothing unless the targets have changed. An image is made when its surface is first
// attached, and later attachments use the same one.
void OpenGlBackend::ApplyTargets(DeviceState& state) {
  if (!std::exchange(state.targetsChanged, false)) return;
  const auto attach = [this](GLenum attachment, Surface* surface, GLenum format) {
    if (surface && !surface->host) {
      auto host = std::make_unique<SurfaceHost>();
      const GLsizei width = surface->width * scale_, height = surface->height * scale_;
      if (surface->samples == Multisample::None) {
        host->image = OpenGlName::Texture(discarded_, GL_TEXTURE_2D);
        glTextureStorage2D(host->image, 1, format, width, height);
      } else {
        // The value of the enumerator is a power of two: 2 means 1 << 2, which is 4 samples.
        host->image = OpenGlName::Texture(discarded_, GL_TEXTURE_2D_MULTISAMPLE);
        glTextureStorage2DMultisample(host->image, 1 << int(surface->samples), format, width, height, GL_TRUE);
      }
      surface->host = std::move(host);
    }
    // Without a surface the name is 0, which detaches the one before; otherwise draws would still
    // reach it.
    glNamedFramebufferTexture(targets_, attachment, surface ? static_cast<SurfaceHost&>(*surface->host).image : 0, 0);
  };
  Surface* const color = state.renderTarget;
  attach(GL_COLOR_ATTACHMENT0, color, color ? SurfaceFormat(color->format) : 0);
  attach(GL_DEPTH_STENCIL_ATTACHMENT, state.depthStencil, GL_DEPTH24_STENCIL8);
}

// Takes all marks at once and sends each group of states of which at least one is marked. The
// words in state.render are raw 32-bit values, and some hold the bits of a float.
void OpenGlBackend::ApplyRenderStates(DeviceState& state) {
  using enum RenderState;
  const uint32_t changed = std::exchange(state.renderChanged, 0);
  if (!changed) return;
  // True if at least one of the given states is marked, for those that OpenGL takes in one call.
  const auto isChanged = [changed](auto... states) { return changed & (RenderMark(states) | ...); };
  const auto word = [&state](RenderState name) { return state.render[size_t(name)]; };
  // Reads the bits as they are, without converting the number: 0x3F800000 is 1.0.
  const auto number = [&state](RenderState name) { return std::bit_cast<float>(state.render[size_t(name)]); };

  if (isChanged(CullMode)) {
    const uint32_t mode = word(CullMode);
    // One word holds both the winding of front faces and the sides to cull. With neither side set
    // culling is off, and what glCullFace gets has no effect.
    glFrontFace(mode & kFrontIsClockwise ? GL_CW : GL_CCW);
    Switch(GL_CULL_FACE, mode & (kCullFront | kCullBack));
    glCullFace(mode & kCullFront ? GL_FRONT : GL_BACK);
  }
  if (isChanged(FillMode)) glPolygonMode(GL_FRONT_AND_BACK, FillName(word(FillMode)));
  if (isChanged(DepthTest)) Switch(GL_DEPTH_TEST, word(DepthTest));
  if (isChanged(DepthWrite)) glDepthMask(word(DepthWrite) & 1);
  if (isChanged(DepthFunction)) glDepthFunc(CompareName(word(DepthFunction)));
  if (isChanged(DepthBias, SlopeDepthBias)) {
    const float bias = number(DepthBias), slope = number(SlopeDepthBias);
    Switch(GL_POLYGON_OFFSET_FILL, bias != 0 || slope != 0);
    // OpenGL takes the factor for the slope first, then the constant bias.
    glPolygonOffset(slope, bias);
  }
  if (isChanged(BlendControl, BlendColor)) ApplyBlending(state);
  if (isChanged(ColorWrite)) {
    const uint32_t mask = word(ColorWrite);
    glColorMask(!!(mask & kWriteRed), !!(mask & kWriteGreen), !!(mask & kWriteBlue), !!(mask & kWriteAlpha));
  }
  if (isChanged(ScissorTest)) Switch(GL_SCISSOR_TEST, word(ScissorTest));
  if (isChanged(PointSize, PointSizeMinimum, PointSizeMaximum)) {
    // The minimum is applied last and wins if the bounds cross. The size is at least one of the
    // title's pixels before scaling: 0.25 with bounds 0 and 64 becomes 1, and at scale 2 that is 2
    // pixels.
    const float size = std::max(std::min(number(PointSize), number(PointSizeMaximum)), number(PointSizeMinimum));
    glPointSize(std::max(size, 1.f) * float(scale_));
  }

  const GLint scale = GLint(scale_);
  // The viewport and the scissor rectangle have their marks in the same word as the render states.
  // At scale 2 a viewport of 1280x720 becomes 2560x1440.
  if (changed & kViewportChanged) {
    const Viewport& viewport = state.viewport;
    glViewport(viewport.x * scale, viewport.y * scale, viewport.width * scale, viewport.height * scale);
    glDepthRangef(viewport.minimumDepth, viewport.maximumDepth);
  }
  if (changed & kScissorChanged) {
    const Rectangle& box = state.scissor;
    // OpenGL refuses negative sizes and would keep the former box. A rectangle from left 100 to
    // right 40 gets the width 0 and lets nothing through.
    glScissor(box.left * scale, box.top * scale, std::max(box.right - box.left, 0) * scale,
              std::max(box.bottom - box.top, 0) * scale);
  }
}

// The low half of the control word is for colour, the high half for alpha. In each half bits 0 to
// 4 are the source factor, 5 to 7 the operation and 8 to 12 the destination factor: 0x0706 is
// source 6, operation 0, destination 7.
void OpenGlBackend::ApplyBlending(const DeviceState& state) {
  const uint32_t control = state.render[size_t(RenderState::BlendControl)];
  Switch(GL_BLEND, control != kNoBlending);
  const uint32_t color = control & 0xFFFF, alpha = control >> 16;
  glBlendFuncSeparate(BlendName(color & 31), BlendName(color >> 8 & 31), BlendName(alpha & 31),
                      BlendName(alpha >> 8 & 31));
  glBlendEquationSeparate(BlendOperationName(color >> 5 & 7), BlendOperationName(alpha >> 5 & 7));
  const auto [red, green, blue, opacity] = UnpackColor(state.render[size_t(RenderState::BlendColor)]);
  glBlendColor(red, green, blue, opacity);
}

// A draw that lacks shaders, a declaration or both targets returns before the marks are taken, so
// its state changes are still pending for the next draw.
void OpenGlBackend::Draw(DeviceState& state, const DrawCall& call) {
  if (!state.vertexShader || !state.pixelShader) return;
  if (!state.declaration) {
    // Warns once for each backend, as this could otherwise fill the log with every draw.
    if (!std::exchange(lacksDeclaration_, true)) {
      rex::Log("gpu").warn("Something is drawn without a vertex declaration");
    }
    return;
  }
  if (!state.renderTarget && !state.depthStencil) return;
  const DriverLock lock;
  ApplyTargets(state);
  ApplyRenderStates(state);
  const std::optional<uint32_t> samplers = programs_.Use(state, call.primitive);
  // The targets and render states have been sent by now and their marks are gone. OpenGL keeps
  // them, so a skipped draw loses no change.
  if (!samplers) return;
  samplers_.Bind(state, *samplers);
  geometry_.Draw(state, call);
}

// The scissor test limits clears and blits, and the write masks limit clears. They are changed
// behind the back of DeviceState, so without the marks set here the next draw would run with the
// masks still open.
void OpenGlBackend::LiftMasks(DeviceState& state) {
  glDisable(GL_SCISSOR_TEST);
  glColorMask(true, true, true, true);
  glDepthMask(true);
  state.renderChanged |=
      RenderMark(RenderState::ScissorTest) | RenderMark(RenderState::ColorWrite) | RenderMark(RenderState::DepthWrite);
}

// Clears the whole of each target, as there is no rectangle. The targets are applied first because
// a change may still be waiting for a draw, and the clear would hit the former surfaces.
void OpenGlBackend::Clear(DeviceState& state, uint32_t flags, const ClearValues& values) {
  const DriverLock lock;
  ApplyTargets(state);
  LiftMasks(state);
  if (flags & kClearTarget0 && state.renderTarget) {
    glClearNamedFramebufferfv(targets_, GL_COLOR, 0, UnpackColor(values.color).data());
  }
  if (!state.depthStencil) return;
  const GLint stencil = GLint(values.stencil);
  // Depth and stencil share one image, so clearing both goes in one call. With neither flag no
  // case matches and nothing happens.
  switch (flags & (kClearDepth | kClearStencil)) {
    case kClearDepth:
      glClearNamedFramebufferfv(targets_, GL_DEPTH, 0, &values.depth);
      break;
    case kClearStencil:
      glClearNamedFramebufferiv(targets_, GL_STENCIL, 0, &stencil);
      break;
    case kClearDepth | kClearStencil:
      glClearNamedFramebufferfi(targets_, GL_DEPTH_STENCIL, 0, values.depth, stencil);
      break;
  }
}

// Copies a rectangle of the current colour or depth surface into one level and face of a texture,
// then clears targets if the flags ask for it.
void OpenGlBackend::Resolve(DeviceState& state, uint32_t flags, const std::optional<Rectangle>& source,
                            Texture& texture, const TexturePlace& place, const ClearValues& clear) {
  const DriverLock lock;
  const bool isDepth = flags & kResolveDepthStencil;
  Surface* const surface = isDepth ? state.depthStencil : state.renderTarget;
  OpenGlTexture& image = OpenGlTexture::Update(texture, discarded_);
  // If the surface is missing or the texture doesn't fit, the whole resolve ends here, with its
  // clears.
  if (!surface || image.IsDepth() != isDepth || !image.CanBeDrawnTo()) return;
  ApplyTargets(state);
  LiftMasks(state);

  const Rectangle from = source.value_or(Rectangle{0, 0, int32_t(surface->width), int32_t(surface->height)});
  const int32_t width = from.right - from.left, height = from.bottom - from.top;
  const GLint scale = GLint(scale_);
  image.SetScale(scale_);
  // Colour and depth have a framebuffer each, so what is left attached from one kind of copy
  // doesn't meet the other.
  const GLuint to = isDepth ? copyDepthTo_ : copyTo_;
  image.AttachTo(to, place.level, place.face);
  // Both rectangles have the same size, which OpenGL demands when the source is multisampled;
  // depth also demands GL_NEAREST. At scale 2, a source from (100, 50) to (740, 410) put at (0, 0)
  // is read from (200, 100) to (1480, 820) and fills 1280x720.
  glBlitNamedFramebuffer(targets_, to, from.left * scale, from.top * scale, from.right * scale, from.bottom * scale,
                         place.x * scale, place.y * scale, (place.x + width) * scale, (place.y + height) * scale,
                         isDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : GL_COLOR_BUFFER_BIT, GL_NEAREST);
  texture.MarkResolved(place.level, place.face);

  const uint32_t cleared = (flags & kResolveClearTarget ? uint32_t(kClearTargets) : 0) |
                           (flags & kResolveClearDepthStencil ? kClearDepth | kClearStencil : 0);
  // Has to follow the blit, which would otherwise copy the cleared surface. Clear takes the
  // DriverLock again, which one thread may do.
  if (cleared) Clear(state, cleared, clear);
}

void OpenGlBackend::FinishFrame(DeviceState& state, Texture& frontBuffer, Picture& picture) {
  const DriverLock lock;
  OpenGlTexture& image = OpenGlTexture::Update(frontBuffer, discarded_);
  image.SetScale(scale_);
  const GLint width = frontBuffer.Width(0) * scale_, height = frontBuffer.Height(0) * scale_;
  // The image is made once for each picture. If the front buffer later has another size, the blit
  // below stretches it to the size kept here.
  if (!picture.host) {
    auto made = std::make_unique<OpenGlPicture>();
    made->texture = OpenGlName::Texture(discarded_, GL_TEXTURE_2D);
    made->width = width;
    made->height = height;
    glTextureStorage2D(made->texture, 1, GL_RGBA8, width, height);
    picture.host = std::move(made);
  }
  auto& target = static_cast<OpenGlPicture&>(*picture.host);
  // The window may still be reading this picture, so the GPU waits for that before the blit
  // overwrites it.
  AwaitFence(target.shown);
  LiftMasks(state);
  image.AttachTo(copyFrom_, 0, 0);
  glNamedFramebufferTexture(copyTo_, GL_COLOR_ATTACHMENT0, target.texture, 0);
  glBlitNamedFramebuffer(copyFrom_, copyTo_, 0, 0, width, height, 0, 0, target.width, target.height,
                         GL_COLOR_BUFFER_BIT, GL_LINEAR);
  if (target.drawn) glDeleteSync(target.drawn);
  // Placed after the blit, so whoever waits for this fence sees the finished picture. A former
  // fence that is still there is replaced.
  target.drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
  AwaitOldFrames();
  // The context is current here, as deleting needs. OpenGL keeps the storage of deleted objects
  // until commands already given are done with it.
  discarded_->DeleteAll();
}

// Buffers that are written piece by piece rely on this.
void OpenGlBackend::AwaitOldFrames() {
  // Unlike AwaitFence this stops the thread. At the end of frame 5 the array holds the fences of 3
  // and 4: it waits for 3 and then keeps 4 and 5. In the first two frames the slot is still null.
  if (frames_[0]) {
    glClientWaitSync(frames_[0], GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
    glDeleteSync(frames_[0]);
  }
  frames_ = {frames_[1], glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)};
  // Another context can wait for a fence without end if the commands that made it were never
  // flushed. This also sends off the fence that FinishFrame has just put into the picture.
  glFlush();
}

}  // namespace graphics
