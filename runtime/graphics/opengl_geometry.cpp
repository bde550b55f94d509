/*
 * Feeds vertices and indices to OpenGL and issues the draw. A draw finds the vertex array for its
 * declaration and shader, brings the buffers it reads up to date, binds those that differ from
 * last time and then draws directly, by index or as quads. Guest data is converted from big-endian
 * as it is copied, by 32-bit words for vertices and by 16-bit ones for indices. OpenGL copies hang
 * on the guest buffers, and vertex arrays on the declarations.
 */
#include "runtime/graphics/opengl_geometry.h"

#include <array>
#include <bit>

#include "runtime/graphics/byte_order.h"

namespace graphics {

namespace {

// 16384 quads, the last of which uses the indices 65532 to 65535.
constexpr uint32_t kQuadsAtOnce = 0x10000 / 4;  // as many as 16-bit indices reach

// The core profile has no quads. Draw sends them through DrawQuads or DrawIndexedQuads, which make
// triangles of them.
GLenum PrimitiveMode(Primitive primitive) {
  switch (primitive) {
    case Primitive::Points:
      return GL_POINTS;
    case Primitive::Lines:
      return GL_LINES;
    case Primitive::LineStrip:
      return GL_LINE_STRIP;
    case Primitive::TriangleFan:
      return GL_TRIANGLE_FAN;
    case Primitive::TriangleStrip:
      return GL_TRIANGLE_STRIP;
    case Primitive::Triangles:
    case Primitive::Quads:
      break;
  }
  return GL_TRIANGLES;
}

struct ElementFormat {
  GLint size;
  GLenum type;
  GLboolean normalized;
};

ElementFormat FindElementFormat(VertexType type) {
  switch (type) {
    case VertexType::Float1:
      return {1, GL_FLOAT, GL_FALSE};
    case VertexType::Float2:
      return {2, GL_FLOAT, GL_FALSE};
    case VertexType::Float3:
      return {3, GL_FLOAT, GL_FALSE};
    case VertexType::Byte4:
      return {4, GL_UNSIGNED_BYTE, GL_TRUE};
    case VertexType::Color:
      // GL_BGRA in place of a count makes OpenGL read the bytes as blue, green, red, alpha. That
      // is how a word 0xAARRGGBB lies in little-endian memory.
      return {GL_BGRA, GL_UNSIGNED_BYTE, GL_TRUE};
    default:
      return {4, GL_FLOAT, GL_FALSE};
  }
}

// Both triangles share the diagonal from a to c and keep the winding of the quad: 4, 5, 6, 7
// becomes 4, 5, 6 and 4, 6, 7.
std::array<uint16_t, 6> QuadTriangles(uint16_t a, uint16_t b, uint16_t c, uint16_t d) { return {a, b, c, a, c, d}; }

}  // namespace

struct OpenGlGeometry::BufferHost : HostObject {
  OpenGlName name;
  char* memory = nullptr;  ///< mapped if the buffer is written piecewise
};

/// What feeds one vertex shader from one declaration.
struct OpenGlGeometry::VertexArray {
  // What was last bound to a stream. The serial stands for the buffer because a name can be reused
  // for another one.
  struct Binding {
    uint64_t serial = 0;
    uint32_t offset = 0, stride = 0;
    bool operator==(const Binding&) const = default;
  };

  Reference<Shader> shader;
  OpenGlName name;
  uint32_t streams = 0;  ///< bits of those that are read
  std::array<Binding, kStreams> bindings{};
};

struct OpenGlGeometry::DeclarationHost : HostObject {
  std::vector<VertexArray> arrays;
};

OpenGlGeometry::OpenGlGeometry(const OpenGlName::Discarded& discarded, StreamBuffer& stream)
    : discarded_(discarded),
      stream_(stream),
      zeros_(OpenGlName::Buffer(discarded)),
      quadIndices_(OpenGlName::Buffer(discarded)) {
  constexpr float kZeros[4] = {};
  glNamedBufferStorage(zeros_, sizeof kZeros, kZeros, 0);

  std::vector<std::array<uint16_t, 6>> quads;
  // The third quad, for example, gets 8, 9, 10, 8, 10, 11. The pattern is the same for all draws
  // without indices, so it is stored once and can't be changed afterwards.
  for (uint32_t i = 0; i < kQuadsAtOnce; ++i) {
    const uint32_t first = i * 4;
    quads.push_back(QuadTriangles(first, first + 1, first + 2, first + 3));
  }
  glNamedBufferStorage(quadIndices_, quads.size() * sizeof quads[0], quads.data(), 0);
}

/// Brings OpenGL's copy up to date.
const OpenGlGeometry::BufferHost& OpenGlGeometry::Update(Buffer& buffer, ByteOrder order) {
  Buffer::Changes changes = buffer.TakeChanges();
  auto* host = static_cast<BufferHost*>(buffer.host.get());
  if (host && changes.begin == changes.end) return *host;

  constexpr uint32_t kWord = 4;
  // Rounded down to whole words, plus one more: 0 becomes 4, 10 becomes 12 and 12 becomes 16. It
  // is never 0, which OpenGL refuses, and has room for a last word that is only partly used.
  const uint32_t size = buffer.Size() / kWord * kWord + kWord;  // a buffer may be empty
  constexpr GLbitfield kMapping = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT | GL_MAP_COHERENT_BIT;
  // Besides the first time, a new buffer is made for piecewise changes that come with locked set
  // or find no mapped memory. Draws already given keep reading the old one, whose name goes to the
  // discarded list.
  if (!host || (changes.piecewise && (changes.locked || !host->memory))) {
    auto made = std::make_unique<BufferHost>();
    made->name = OpenGlName::Buffer(discarded_);
    glNamedBufferStorage(made->name, size, nullptr, changes.piecewise ? kMapping : GL_DYNAMIC_STORAGE_BIT);
    if (changes.piecewise) {
      made->memory = static_cast<char*>(glMapNamedBufferRange(made->name, 0, size, kMapping));
    }
    host = made.get();
    buffer.host = std::move(made);
    // The new storage is empty, so the whole buffer has to be copied and not just the part that
    // changed.
    changes = {0, buffer.Size()};
  }

  // Bytes are swapped within words, so the range grows to whole ones: a change from 6 to 9 copies
  // 8 bytes from 4 on.
  const uint32_t begin = changes.begin / kWord * kWord;
  const uint32_t count = (changes.end - begin + kWord - 1) / kWord * kWord;
  const char* const from = static_cast<const char*>(buffer.Data()) + begin;
  // Mapped memory is written at once, and OpenGL doesn't hold this back for earlier draws.
  // glNamedBufferSubData below takes its place in the order of commands.
  if (host->memory) {
    CopyNumbers(order, host->memory + begin, from, count);
  } else {
    // Only ever grows, so most updates need no new memory.
    swapped_.resize(std::max<size_t>(swapped_.size(), count));
    CopyNumbers(order, swapped_.data(), from, count);
    glNamedBufferSubData(host->name, begin, count, swapped_.data());
  }
  return *host;
}

// Searches by the address of the shader and makes an array if there is none. The reference lasts
// only until another array is added to the same declaration, as the vector may then move.
OpenGlGeometry::VertexArray& OpenGlGeometry::FindVertexArray(VertexDeclaration& declaration, Shader& shader) {
  if (!declaration.host) declaration.host = std::make_unique<DeclarationHost>();
  std::vector<VertexArray>& arrays = static_cast<DeclarationHost&>(*declaration.host).arrays;
  for (VertexArray& array : arrays) {
    if (array.shader == &shader) return array;
  }
  return arrays.emplace_back(MakeVertexArray(declaration, shader));
}

// The number of an attribute is its place in the shader's inputs. An input without a matching
// element stays disabled, and OpenGL then gives each vertex the same constant value.
OpenGlGeometry::VertexArray OpenGlGeometry::MakeVertexArray(const VertexDeclaration& declaration, Shader& shader) {
  VertexArray array{&shader, OpenGlName::VertexArray(discarded_)};
  const std::vector<VertexInput>& inputs = shader.Program().inputs;
  for (GLuint attribute = 0; attribute < inputs.size(); ++attribute) {
    for (const VertexElement& element : declaration.Elements()) {
      if (VertexInput{VertexUsage(element.usage), element.usageIndex} != inputs[attribute]) continue;
      const ElementFormat format = FindElementFormat(VertexType(+element.type));
      glEnableVertexArrayAttrib(array.name, attribute);
      glVertexArrayAttribFormat(array.name, attribute, format.size, format.type, format.normalized, element.offset);
      // The stream number serves as binding point, so BindStreams can change buffers without
      // touching the formats.
      glVertexArrayAttribBinding(array.name, attribute, element.stream);
      array.streams |= 1u << element.stream;
      break;
    }
  }
  return array;
}

void OpenGlGeometry::BindStreams(VertexArray& array, const DeviceState& state) {
  // Each step removes the lowest set bit: 0b101 visits stream 0, then stream 2.
  for (uint32_t left = array.streams; left; left &= left - 1) {
    const int stream = std::countr_zero(left);
    const StreamSource& source = state.streams[stream];
    if (!source.buffer) {
      // With a stride of 0 each vertex reads the same place. The record is emptied too, so that a
      // real buffer is bound again when it returns.
      glVertexArrayVertexBuffer(array.name, stream, zeros_, 0, 0);
      array.bindings[stream] = {};
      continue;
    }
    // Runs even if the binding stays the same, since the contents may have changed. It may also
    // replace the buffer, so the serial is read afterwards.
    const BufferHost& buffer = Update(*source.buffer, ByteOrder::Big32);
    const VertexArray::Binding binding{buffer.name.Serial(), source.offset, source.stride};
    if (binding == array.bindings[stream]) continue;
    glVertexArrayVertexBuffer(array.name, stream, buffer.name, source.offset, source.stride);
    array.bindings[stream] = binding;
  }
}

void OpenGlGeometry::Draw(const DeviceState& state, const DrawCall& call) {
  VertexArray& array = FindVertexArray(*state.declaration, *state.vertexShader);
  BindStreams(array, state);
  glBindVertexArray(array.name);
  const bool quads = call.primitive == Primitive::Quads;
  if (!call.indexed) {
    if (quads) return DrawQuads(array, call);
    glDrawArrays(PrimitiveMode(call.primitive), call.first, call.count);
    return;
  }

  IndexBuffer* const indices = state.indices;
  // Drops a draw that would read past the end of the indices. The sum is made in 64 bits because
  // 0xFFFFFFFF + 3 would wrap to 2 in 32.
  if (!indices || (uint64_t(call.first) + call.count) * sizeof(uint16_t) > indices->Size()) return;
  if (quads) return DrawIndexedQuads(array, *indices, call);
  // The index buffer is part of the vertex array, which quad draws also change, so it is set for
  // each draw.
  glVertexArrayElementBuffer(array.name, Update(*indices, ByteOrder::Big16).name);
  glDrawElementsBaseVertex(PrimitiveMode(call.primitive), call.count, GL_UNSIGNED_SHORT,
                           reinterpret_cast<void*>(call.first * sizeof(uint16_t)), call.baseVertex);
}

// The shared indices start at 0 and the base vertex moves them. 80000 vertices are 20000 quads:
// 16384 in the first draw, then 3616 with a base 65536 higher. One to three vertices left over are
// ignored.
void OpenGlGeometry::DrawQuads(VertexArray& array, const DrawCall& call) {
  glVertexArrayElementBuffer(array.name, quadIndices_);
  const uint32_t quads = call.count / 4;
  for (uint32_t drawn = 0; drawn < quads; drawn += kQuadsAtOnce) {
    const uint32_t now = std::min(quads - drawn, kQuadsAtOnce);
    glDrawElementsBaseVertex(GL_TRIANGLES, now * 6, GL_UNSIGNED_SHORT, nullptr, call.first + drawn * 4);
  }
}

// Reads the guest's indices directly and writes six for every four into the stream buffer, so
// these index buffers don't pass through Update. A full round takes 16384 * 12 = 196608 bytes.
void OpenGlGeometry::DrawIndexedQuads(VertexArray& array, const IndexBuffer& indices, const DrawCall& call) {
  glVertexArrayElementBuffer(array.name, stream_.Name());
  const guest::u16* index = static_cast<const guest::u16*>(indices.Data()) + call.first;
  const uint32_t quads = call.count / 4;
  for (uint32_t drawn = 0; drawn < quads; drawn += kQuadsAtOnce) {
    const uint32_t now = std::min(quads - drawn, kQuadsAtOnce);
    const StreamBuffer::Piece piece = stream_.Take(now * sizeof(std::array<uint16_t, 6>));
    auto* const triangles = static_cast<std::array<uint16_t, 6>*>(piece.memory);
    for (uint32_t i = 0; i < now; ++i, index += 4) triangles[i] = QuadTriangles(index[0], index[1], index[2], index[3]);
    // The pointer argument is the byte offset of the piece within the stream buffer, which was
    // bound for indices above.
    glDrawElementsBaseVertex(GL_TRIANGLES, now * 6, GL_UNSIGNED_SHORT, reinterpret_cast<void*>(piece.offset),
                             call.baseVertex);
  }
}

}  // namespace graphics
