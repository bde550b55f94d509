// Textures and sampler states on their way to the texture units.
#pragma once

#include <map>

#include "runtime/graphics/backend.h"
#include "runtime/graphics/opengl_context.h"

namespace graphics {

class OpenGlSamplers {
 public:
  explicit OpenGlSamplers(const OpenGlName::Discarded& discarded) : discarded_(discarded) {}
  /// Shows these samplers' textures to the shaders.
  void Bind(DeviceState& state, uint32_t samplers);

 private:
  GLuint Find(StateWords<SamplerState> states);

  const OpenGlName::Discarded discarded_;
  std::array<uint64_t, kSamplers> shown_{};              // serials of the textures
  std::map<StateWords<SamplerState>, GLuint> samplers_;  // as many as the title has combinations: few
};

}  // namespace graphics
