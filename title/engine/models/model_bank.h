// A model bank: models as their data file holds them. A model is made of parts, each with its vertices, and a part of
// groups, each drawn with one material.
#pragma once

#include "title/engine/math/shapes.h"

namespace title {

struct TextureSlot {
  uint32_t Type() const { return type & 0xF; }

  u32 flags;    ///< TextureSlotFlag bits
  s32 texture;  ///< in the bank; -1: none
  u32 type;     ///< the lowest four bits are a TextureSlotType
  u8 unused12[8];
  f32 unused20;
  Matrix matrix;  ///< moves the texture coordinates
};
static_assert(sizeof(TextureSlot) == 88);

enum TextureSlotFlag : uint32_t {
  kTextureRepeatS = 0x1,
  kTextureRepeatT = 0x2,
  kTextureMirrorS = 0x4,
  kTextureMirrorT = 0x8,
  kTextureModeShift = 5,   ///< five bits: how programs mix the texture in
  kTextureBiasShift = 22,  ///< seven bits: steps towards more detailed levels
};

enum TextureSlotType : uint32_t {
  kTextureShared = 2,       ///< may share the texture coordinates of a slot before it
  kTextureSharedOther = 3,  ///< the same, with a choice of its own
  kTextureGenerated = 8,    ///< has no texture coordinates of its own
  kTextureCube = 9,
};

struct Material {
  u32 unused0;
  u32 unused4;
  char program[8];   ///< the name of the programs that draw it; ends with a zero when shorter
  u32 programFlags;  ///< MaterialProgramFlag bits
  TextureSlot textures[8];
  u32 drawFlags;  ///< MaterialDrawFlag bits
  Vec4 diffuse, ambient, specular, emission;
  f32 shininess;
  f32 unused796;
  f32 unused800[4];
};
static_assert(sizeof(Material) == 816);

enum MaterialProgramFlag : uint32_t {
  kMaterialLit = 0x10,
  kMaterialVariantShift = 10,  ///< four bits: the variant of the program, counted from 1; 0: it has none
};

enum MaterialDrawFlag : uint32_t {
  kMaterialCutOut = 0x1,   ///< blended, unless it is also opaque
  kMaterialBlended = 0x2,  ///< blended in any case
  kMaterialOpaque = 0x4,
  kMaterialTwoSided = 0x8,
  kMaterialSourceShift = 5,       ///< four bits: blend factor of what is drawn
  kMaterialDestinationShift = 9,  ///< four bits: blend factor of the picture
  kMaterialEquationShift = 13,    ///< three bits
  kMaterialNoFog = 0x100000,
};

struct ModelGroup {
  u32 unused0;
  Sphere sphere;
  u32 material;              ///< below the model's `materialCount`
  u8 textureCoordinates[8];  ///< the part's set for each texture of the material; 255: none
  u32 unused32;
  Ptr<void> unused36;
  u32 unused40;
  u32 primitive;
  u32 indexType;  ///< ModelIndexType
  s32 indexCount;
  Ptr<void> indices;
  u32 flags;  ///< not 0: it casts shadows; bit 0 goes to the programs
  u32 unused64[6];
  u32 indexOffset;  ///< in the part's index buffer, in bytes
};
static_assert(sizeof(ModelGroup) == 92);

enum ModelIndexType : uint32_t { kModelIndexNone, kModelIndex16, kModelIndex32 };

/// A part's vertices: for each component, an array with all of them.
struct ModelPart {
  u32 unused0;
  Sphere sphere;
  s32 groupCount;
  Ptr<ModelGroup> groups;
  u32 vertexFormat;  ///< VertexComponent bits
  u32 vertexSize;    ///< bytes of a vertex in the part's vertex buffer
  u32 vertexCount;
  Ptr<f32> streams[20];  ///< by the number of the component's bit
  u32 unused120[8];
  u8 unused152[32];
};
static_assert(sizeof(ModelPart) == 184);

struct BankMatrixRecord {
  u32 unused0;
  Matrix matrix;
  u8 unused68[32];
};
static_assert(sizeof(BankMatrixRecord) == 100);

struct BankModel {
  u32 unused0;
  u32 unused4;
  Sphere sphere;
  s32 partCount;
  Ptr<ModelPart> parts;
  s32 materialCount;
  Ptr<Material> materials;
  s32 matrixCount;
  Ptr<BankMatrixRecord> matrices;
};
static_assert(sizeof(BankModel) == 48);

struct BankDataHeader {
  u32 type;  ///< kModelBank; a bank of another type holds no models
  s32 modelCount;
  u32 unused8;
  Ptr<Ptr<BankModel>> models;
  Ptr<Ptr<char>> names;
};
static_assert(sizeof(BankDataHeader) == 20);

constexpr uint32_t kModelBank = 14;

/// What was drawn.
struct DrawCounters {
  u32 draws;  ///< requests
  u32 parts, materials, vertices;
  u32 groups;
  u32 indices, triangles;

  DrawCounters& operator+=(const DrawCounters& other);
};

constexpr int kMaxInstances = 8;

/// What a bank keeps of each of its models: the command lists that draw up to eight instances with one call.
struct ModelListCache {
  u32 opaqueLists[kMaxInstances];   ///< by the number of instances, from 1 on
  u32 blendedLists[kMaxInstances];  ///< 0: there is none
  u32 unused64[2];
  s32 maxInstances;
  s32 builtInstances;
  DrawCounters opaque, blended;  ///< what the lists of one instance draw
  u32 unused136[14];
  u32 flags;  ///< ModelListFlag bits
};
static_assert(sizeof(ModelListCache) == 196);

enum ModelListFlag : uint32_t {
  kModelListPlain = 0x80000000,    ///< drawn by the plain programs, whatever the materials name
  kModelListSwitch5 = 0x40000000,  ///< the programs' switch 5 is on
  kModelListShadow2 = 0x20000000,  ///< the shadow switch is 2, whatever the groups say
};

}  // namespace title
