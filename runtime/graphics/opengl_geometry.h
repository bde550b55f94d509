// Vertices and indices on their way from guest memory to OpenGL, and the draw itself.
#pragma once

#include <vector>

#include "runtime/graphics/backend.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/opengl_stream.h"

namespace graphics {

class OpenGlGeometry {
 public:
  OpenGlGeometry(const OpenGlName::Discarded& discarded, StreamBuffer& stream);
  /// The state has a vertex shader and a declaration.
  void Draw(const DeviceState& state, const DrawCall& call);

 private:
  struct BufferHost;
  struct VertexArray;
  struct DeclarationHost;

  const BufferHost& Update(Buffer& buffer, ByteOrder order);
  VertexArray& FindVertexArray(VertexDeclaration& declaration, Shader& shader);
  VertexArray MakeVertexArray(const VertexDeclaration& declaration, Shader& shader);
  void BindStreams(VertexArray& array, const DeviceState& state);
  void DrawQuads(VertexArray& array, const DrawCall& call);
  void DrawIndexedQuads(VertexArray& array, const IndexBuffer& indices, const DrawCall& call);

  const OpenGlName::Discarded discarded_;
  StreamBuffer& stream_;
  const OpenGlName zeros_;        // what a stream without a buffer reads
  const OpenGlName quadIndices_;  // two triangles for each four vertices
  std::vector<char> swapped_;
};

}  // namespace graphics
