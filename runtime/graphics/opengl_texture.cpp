/*
 * Holds the OpenGL side of a title's texture and moves texels both ways. Update() makes it at
 * first use and uploads the levels that were written; Read() fetches a level back into the title's
 * memory. Textures that are drawn to can be larger than the title knows, so Write() and Read()
 * first return to scale 1, the size of the title's texels. A change of scale makes a new OpenGL
 * texture and copies the picture over, so a name taken before it is out of date.
 */
#include "runtime/graphics/opengl_texture.h"

#include <bit>

namespace graphics {

OpenGlTexture& OpenGlTexture::Update(Texture& texture, const OpenGlName::Discarded& discarded) {
  // The constructor is private, which std::make_unique couldn't call.
  if (!texture.host) texture.host.reset(new OpenGlTexture(texture.Description(), discarded));
  auto& host = static_cast<OpenGlTexture&>(*texture.host);
  for (uint32_t face = 0; face < texture.Description().Faces(); ++face) {
    for (uint32_t levels = texture.TakeWrittenLevels(face); levels; levels &= levels - 1) {
      host.Write(texture, std::countr_zero(levels), face);
    }
  }
  return host;
}

// The format is there to be dereferenced: Texture::Create() refuses descriptions whose format
// isn't found.
OpenGlTexture::OpenGlTexture(const TextureDescription& description, const OpenGlName::Discarded& discarded)
    : discarded_(discarded), description_(description), format_(*FindTextureFormat(description.format.Number())) {
  MakeStorage();
}

bool OpenGlTexture::IsDepth() const {
  return format_.format == GL_DEPTH_STENCIL || format_.format == GL_DEPTH_COMPONENT;
}

bool OpenGlTexture::IsBlueFirst() const {
  const auto components = description_.format.Components();
  return format_.format == GL_RGBA && components[0] == Swizzle::Z && components[2] == Swizzle::X;
}

// Storage made this way can't change its size later, so SetScale() calls this again for a new
// texture.
void OpenGlTexture::MakeStorage() {
  const bool isCube = description_.kind == TextureKind::Cube;
  name_ = OpenGlName::Texture(discarded_, isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D);
  // Depth is only copied between equal formats, and surfaces have this one.
  glTextureStorage2D(name_, description_.levels, IsDepth() ? GL_DEPTH24_STENCIL8 : format_.internalFormat,
                     description_.width * scale_, description_.height * scale_);
  std::array<GLint, 4> swizzle = TextureSwizzle(description_.format);
  // PixelFormat() already exchanges red and blue during the transfer; left as it is, the swizzle
  // would exchange them back. One of blue, green, red, alpha becomes red, green, blue, alpha.
  if (IsBlueFirst()) std::swap(swizzle[0], swizzle[2]);
  glTextureParameteriv(name_, GL_TEXTURE_SWIZZLE_RGBA, swizzle.data());
}

void OpenGlTexture::SetScale(uint32_t scale) {
  if (scale == scale_) return;
  // The old texture lives to the end of the function, as the source of the copies below.
  const OpenGlName old = std::move(name_);
  const uint32_t oldScale = std::exchange(scale_, scale);
  MakeStorage();
  // Nothing was written or attached yet, so there is no picture to keep.
  if (isEmpty_) return;

  GLuint framebuffers[2];
  glCreateFramebuffers(2, framebuffers);
  // Blits of depth and stencil must use the nearest filter, or OpenGL refuses them.
  const GLbitfield part = IsDepth() ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : GL_COLOR_BUFFER_BIT;
  for (uint32_t face = 0; face < description_.Faces(); ++face) {
    for (uint32_t level = 0; level < description_.levels; ++level) {
      Attach(framebuffers[0], old, level, face);
      Attach(framebuffers[1], name_, level, face);
      // Scaled first and halved after, as OpenGL sizes the levels of the storage: 20 texels at
      // scale 2 have 40 >> 3 = 5 in level 3, where halving first would give 4.
      const auto size = [&](uint32_t texels, uint32_t times) { return GLint(std::max(texels * times >> level, 1u)); };
      glBlitNamedFramebuffer(framebuffers[0], framebuffers[1], 0, 0, size(description_.width, oldScale),
                             size(description_.height, oldScale), 0, 0, size(description_.width, scale),
                             size(description_.height, scale), part, IsDepth() ? GL_NEAREST : GL_LINEAR);
    }
  }
  glDeleteFramebuffers(2, framebuffers);
}

void OpenGlTexture::AttachTo(GLuint framebuffer, uint32_t level, uint32_t face) {
  // What is drawn from here on has to survive a change of scale.
  isEmpty_ = false;
  Attach(framebuffer, name_, level, face);
}

// The texture is a parameter because SetScale() attaches the old one as well as `name_`.
void OpenGlTexture::Attach(GLuint framebuffer, GLuint texture, uint32_t level, uint32_t face) const {
  const GLenum part = IsDepth() ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0;
  if (description_.kind == TextureKind::Cube) {
    glNamedFramebufferTextureLayer(framebuffer, part, texture, level, face);
  } else {
    glNamedFramebufferTexture(framebuffer, part, texture, level);
  }
}

void OpenGlTexture::Write(Texture& texture, uint32_t level, uint32_t face) {
  SetScale(1);
  isEmpty_ = false;
  const uint32_t width = texture.Width(level), height = texture.Height(level);
  const void* const texels = texture.Lock(level, face).texels;
  if (format_.IsCompressed()) {
    const GLsizei size = GLsizei(LayOutLevel(format_, width, height).Size());
    if (description_.kind == TextureKind::Cube) {
      glCompressedTextureSubImage3D(name_, level, 0, 0, face, width, height, 1, format_.format, size, texels);
    } else {
      glCompressedTextureSubImage2D(name_, level, 0, 0, width, height, format_.format, size, texels);
    }
    return;
  }
  // Rows follow each other without padding; by default OpenGL would expect each to start at a
  // multiple of 4 bytes. Both settings belong to the context, not to the texture, so they are made
  // for each upload.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_UNPACK_SWAP_BYTES, description_.format.Order() != ByteOrder::Little);
  if (description_.kind == TextureKind::Cube) {
    glTextureSubImage3D(name_, level, 0, 0, face, width, height, 1, PixelFormat(), format_.type, texels);
  } else {
    glTextureSubImage2D(name_, level, 0, 0, width, height, PixelFormat(), format_.type, texels);
  }
}

void OpenGlTexture::Read(Texture& texture, uint32_t level, uint32_t face, void* texels) {
  // Texture::Lock() calls this directly, on the thread that wants the texels.
  const DriverLock lock;
  // This lasts: a picture drawn at a larger scale loses its finer detail once it is read.
  SetScale(1);
  const uint32_t width = texture.Width(level), height = texture.Height(level);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_SWAP_BYTES, description_.format.Order() != ByteOrder::Little);
  // For a cube the face is the layer to start from; other textures have just layer 0.
  glGetTextureSubImage(name_, level, 0, 0, face, width, height, 1, PixelFormat(), format_.type,
                       GLsizei(LayOutLevel(format_, width, height).Size()), texels);
}

}  // namespace graphics
