/*
 * Checks what a bound material leaves in the renderer: how textures go on past their edges, which
 * texture an animation picks, the program switches, the program constants, and the state after
 * unbinding. Draw binds the material, puts the fixture's own program in place and draws one quad,
 * so that the pixels read back are texel numbers. The checks of switches and constants bind
 * without drawing and read the values back.
 */
#include "title/engine/models/material.h"

#include "sample/writers/model_bank_writer.h"
#include "title/engine/lighting/constants_test_util.h"
#include "title/engine/models/program_switches.h"

namespace title {
namespace {

constexpr int kTexels = 4, kTiles = 3;

/// Draws a texture of four by four texels, whose colors are their numbers, three times in each direction.
class MaterialTest : public ConstantsTest {
 protected:
  void SetUp() override {
    ConstantsTest::SetUp();
    // Twelve by twelve pixels for three tiles of four texels, so one pixel shows exactly one
    // texel.
    GfxViewport(0, 0, kTiles * kTexels, kTiles * kTexels);
    // The textures begin at 0, 100 and 200, so the first texel tells which one was bound.
    for (int texture = 0; texture < 3; ++texture) textures_[texture] = MakeTexture(uint8_t(100 * texture));
    // Coordinates run from 0 to 3, so two of the three tiles in each direction lie beyond the
    // texture's edge and show its wrapping.
    program_ = PassProgramCreate(
        "sampler2D colors : register(s0);"
        "float4 main(float2 at : TEXCOORD0) : COLOR0 { return tex2D(colors, 3 * at); }",
        kGfxFragmentProgram);
  }

  // The fixture's program is bound after MaterialBind, so it replaces the one that the material
  // chose, while the material's texture and its wrapping stay in effect. Culling is turned off
  // after it for the same reason.
  void Draw(int textureOffset = -1) {
    const ModelDrawInfo info{.group = &group_,
                             .part = &part_,
                             .material = &material_,
                             .textures = textures_,
                             .textureOffset = textureOffset};
    MaterialBind(info, nullptr);
    GfxDisable(kGfxCullFace);
    GfxActiveTexture(kGfxTexture0);
    GfxEnable(kGfxTexture2D);
    GfxEnable(kGfxFragmentProgram);
    GfxBindProgram(kGfxFragmentProgram, program_);
    DrawQuad({1, 1, 1, 1});
    GfxProgramsDisable();
    MaterialUnbind(material_);
  }
  // The low byte of a pixel is its blue, which is where MakeTexture puts the number.
  std::vector<int> Texels(int width, int height) {
    std::vector<int> texels;
    for (const uint32_t pixel : Pixels(0, 0, width, height)) texels.push_back(int(pixel & 0xFF));
    return texels;
  }

  ModelGroup group_{};
  ModelPart part_{};
  Material material_ = sample::MakeMaterial("", 0);

 private:
  static uint32_t MakeTexture(uint8_t first) {
    std::vector<uint8_t> texels;
    // Numbers go row by row: the second row of the first texture holds 4 to 7. The highest, 200 +
    // 15, still fits into a byte.
    for (int i = 0; i < kTexels * kTexels; ++i) texels.insert(texels.end(), {0, 0, uint8_t(first + i), 255});
    u32 id;
    GfxGenTextures(1, &id);
    GfxBindTexture(kGfxTexture2D, id);
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kTexels, kTexels, kGfxUnsignedByte, texels);
    // With filtering between texels the colors would be mixtures and no longer exact numbers.
    GfxTexParameter(kGfxTexture2D, kGfxTextureMinFilter, kGfxNearest);
    GfxTexParameter(kGfxTexture2D, kGfxTextureMagFilter, kGfxNearest);
    return id;
  }

  u32 textures_[3];
  uint32_t program_;
};

TEST_F(MaterialTest, TexturesGoOnBeyondTheirEdges) {
  // Twelve texels along one line. Mirroring turns the middle tile around, and clamping repeats the
  // edge texel 3 from the fifth pixel on.
  const std::vector<int> repeated{0, 1, 2, 3, 0, 1, 2, 3, 0, 1, 2, 3}, mirrored{0, 1, 2, 3, 3, 2, 1, 0, 0, 1, 2, 3},
      clamped{0, 1, 2, 3, 3, 3, 3, 3, 3, 3, 3, 3};
  const struct {
    uint32_t flags;
    // References suffice, as the three vectors outlive the loop.
    const std::vector<int>&across, &down;
  } cases[] = {{0, clamped, clamped},
               {kTextureRepeatS, repeated, clamped},
               {kTextureRepeatT, clamped, repeated},
               {kTextureMirrorS | kTextureRepeatS | kTextureRepeatT, mirrored, repeated},
               {kTextureMirrorT, clamped, mirrored}};
  for (const auto& [flags, across, down] : cases) {
    material_.textures[0].flags = flags;
    Draw();
    EXPECT_EQ(Texels(kTiles * kTexels, 1), across) << flags;
    std::vector<int> rows = Texels(1, kTiles * kTexels);
    // The left column reads 0, 4, 8, 12 in the first tile. Divided by the four texels of a row
    // this gives 0, 1, 2, 3, which compares with the same lists as the rows.
    for (int& texel : rows) texel /= kTexels;
    EXPECT_EQ(rows, down) << flags;
  }
}

TEST_F(MaterialTest, AnAnimationShowsLaterTextures) {
  // A negative offset shows the same texture as 0; offset 2 leads from texture 0 to the third one,
  // which begins at 200.
  for (const auto& [offset, texel] : {std::pair(-1, 0), {0, 0}, {2, 200}}) {
    Draw(offset);
    EXPECT_EQ(Texels(1, 1)[0], texel) << offset;
  }
}

/// By its switches, which name the files of the title's programs.
TEST_F(MaterialTest, ChoosesItsPrograms) {
  // Binds the material as it is at the time of the call, so each call shows the changes made
  // before it.
  const auto switches = [this] {
    MaterialBind({.group = &group_, .part = &part_, .material = &material_}, nullptr);
    std::vector<int32_t> values;
    // The plus signs turn enumerators into plain numbers, which gives the list a single element
    // type.
    for (const int number : {+kSwitchLight, +kSwitchFog, +kSwitchVariant, +kSwitchShadow, +kSwitchVertexColors,
                             +kSwitchFirstTexture, kSwitchFirstTexture + 1, kSwitchFirstRelief + 1}) {
      values.push_back(ProgramSwitchGet(number));
    }
    return values;
  };
  EXPECT_EQ(switches(), (std::vector{1, 1, 0, 0, 0, 1, 0, 0}));
  // The assignment also drops kMaterialLit, which is why the light switch is expected to be 0
  // below.
  material_.programFlags = 3 << kMaterialVariantShift;
  material_.drawFlags = kMaterialNoFog;
  group_.flags = 1;
  part_.vertexFormat = kVertexColor;
  material_.textures[0].flags = 4 << kTextureModeShift;
  material_.textures[1] = {.flags = 1 << kTextureModeShift, .texture = 1, .type = kTextureShared};
  // The variant switch is 1 although the variant is 3: it tells just that there is one. The number
  // itself reaches the programs as a constant.
  EXPECT_EQ(switches(), (std::vector{0, 0, 1, 1, 1, 2, 3, 1}));
}

TEST_F(MaterialTest, ProgramsGetItsNumbers) {
  material_.programFlags = 3 << kMaterialVariantShift;
  material_.specular = {0.1f, 0.2f, 0.3f, 1};
  material_.emission = {0.4f, 0.5f, 0.6f, 1};
  material_.shininess = 20;
  MaterialBind({.group = &group_, .part = &part_, .material = &material_}, nullptr);
  // The material counts variants from 1, so its 3 arrives as 2.
  EXPECT_THAT(VertexConstant(64), IsColor(2, 0, 0, 0)) << "the variant, from 0 on";
  EXPECT_THAT(FragmentConstant(34), IsColor(0.1f, 0.2f, 0.3f, 1));
  EXPECT_THAT(FragmentConstant(35), IsColor(0.4f, 0.5f, 0.6f, 1));
  EXPECT_EQ(FragmentConstant(36).x, 20);
}

TEST_F(MaterialTest, NothingIsLeftOfItAfterwards) {
  GfxBlendFunc(kGfxSourceAlpha, kGfxInverseSourceAlpha);
  // A copy, since binding and unbinding work on the live state that it is compared with.
  const ColorBufferState before = attribState.colorBuffer;
  material_.drawFlags = kMaterialBlended | 2 << kMaterialEquationShift | 1 << kMaterialSourceShift;
  Draw();
  EXPECT_TRUE(attribState.colorBuffer == before);
  EXPECT_EQ(device->GetTexture(0), nullptr);
}

}  // namespace
}  // namespace title
