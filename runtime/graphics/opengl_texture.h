// A texture as OpenGL holds it.
#pragma once

#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/resources.h"
#include "runtime/graphics/texture_formats.h"

namespace graphics {

class OpenGlTexture final : public TextureHost {
 public:
  /// The texture with all that was written to it.
  static OpenGlTexture& Update(Texture& texture, const OpenGlName::Discarded& discarded);

  const OpenGlName& Name() const { return name_; }
  bool IsDepth() const;
  bool CanBeDrawnTo() const { return !format_.IsCompressed(); }

  /// A texture that receives drawn pictures has `scale` times as many texels each way as the title knows of.
  void SetScale(uint32_t scale);
  /// As the framebuffer's color or depth-stencil buffer.
  void AttachTo(GLuint framebuffer, uint32_t level, uint32_t face);
  void Read(Texture& texture, uint32_t level, uint32_t face, void* texels) override;

 private:
  OpenGlTexture(const TextureDescription& description, const OpenGlName::Discarded& discarded);
  void MakeStorage();
  void Attach(GLuint framebuffer, GLuint texture, uint32_t level, uint32_t face) const;
  void Write(Texture& texture, uint32_t level, uint32_t face);
  /// Red and blue are exchanged on their way, not by the swizzle, so that drawn pictures can be copied here.
  bool IsBlueFirst() const;
  GLenum PixelFormat() const { return IsBlueFirst() ? GL_BGRA : format_.format; }

  const OpenGlName::Discarded discarded_;
  const TextureDescription description_;
  const TextureFormat& format_;
  OpenGlName name_;
  uint32_t scale_ = 1;
  bool isEmpty_ = true;
};

}  // namespace graphics
