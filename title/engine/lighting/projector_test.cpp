/*
 * Builds a resource bank with a one-pixel texture, runs the projector's task and reads back the
 * matrix it binds. A fixed point of the ground is followed through frames in which the world
 * shifts, first without drift and then with it, and finally the bank is given back.
 */
#include "title/engine/lighting/projector.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/models/square_bank_test_util.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

/// The second material of model 19 has the texture.
class CloudBank {
 public:
  CloudBank() {
    std::vector<sample::Model> models(20, {"model"});
    // The first material has no texture, so the search has to go on to the second.
    models[19].materials = {sample::MakeMaterial("", -1), sample::MakeMaterial("", 0)};
    files_.Write("bank/clouds.mdl", sample::MakeModelBank(models));
    files_.Write("bank/clouds.tex", sample::MakeTexturePackage({{{{1, 1, "\1\2\3\4"}}}}));
    files_.Write("bank/names.bin", sample::MakeIndexedBlock({{"model", 0}}, true));
    resourceBankNames[21] = name_.data();
    ResourceBanksInit();
  }

 private:
  const GameFiles files_;
  const Vector<char> name_{'c', 'l', 'o', 'u', 'd', 's', 0};
};

using ProjectorTest = RenderTest;

/// From the world to the texture; all 0 when there is no texture.
Matrix BoundMatrix() {
  GfxMatrixMode(kGfxProgramMatrix0 + 3);
  // Zeros are loaded first, so they remain when SdclProjectorBind returns early.
  GfxLoadMatrix({});
  SdclProjectorBind();
  SdclProjectorUnbind();
  Matrix matrix;
  GfxMatrixMode(kGfxProgramMatrix0 + 3);
  GfxGetFloats(kGfxCurrentMatrix, matrix[0]);
  GfxMatrixMode(kGfxModelView);
  return MatrixTranspose(matrix);
}

TEST_F(ProjectorTest, TheTextureStaysOnTheGroundAndDrifts) {
  const CloudBank bank;
  OnlyEnvironment().projector = {.halfSize = 100, .eye = {0.5f, 1, 0}, .velocity = {0, 0, 0}};
  TaskSystemInit(nullptr, nullptr);
  Task55Reset();
  SdclCreate(0);
  const Vec3 move{1, 0, -4}, ground{10, -3, -20};
  GameStateSetAnchor(move);
  TaskRunFrame();
  EXPECT_EQ(BoundMatrix()[0][0], 0) << "the bank isn't loaded";

  ASSERT_TRUE(ResourceBankLoadNow(21));
  TaskRunFrame();
  const Vec3 place = BoundMatrix().TransformPoint(ground);
  TaskRunFrame();
  // The ground has shifted by -move and the offset has grown by move, so the texture coordinates
  // must be the same.
  const Vec3 next = BoundMatrix().TransformPoint(ground - move);  // as the player sees it from where he is now
  EXPECT_NEAR(next.x, place.x, 1e-5f);
  EXPECT_NEAR(next.y, place.y, 1e-5f);
  // 50 along z is 50 * 0.5 / 100 = 0.25 of the texture, which shows that the matrix does tell
  // places apart.
  EXPECT_GT(Length(BoundMatrix().TransformPoint(ground + Vec3{0, 0, 50}) - next), 0.2f);

  OnlyEnvironment().projector.velocity = {0, 0, 10};
  Task55Reset();
  TaskRunFrame();
  // With this eye, the texture's vertical side runs along z, so a drift of 10 is 10 * 0.5 / 100 =
  // 0.05.
  EXPECT_NEAR(std::abs(BoundMatrix().TransformPoint(ground - move - move).y - place.y), 0.05f, 1e-4f);

  SdclProjectorBind();
  GfxActiveTexture(kGfxTexture0 + 8);
  for (const uint32_t wrap : {kGfxTextureWrapS, kGfxTextureWrapT}) {
    int32_t mode = 0;
    GfxGetTexLevelParameter(kGfxTexture2D, 0, wrap, &mode);
    EXPECT_EQ(mode, int32_t{kGfxRepeat}) << "it covers the whole stage";
  }
  SdclProjectorUnbind();

  ResourceBankUnref(21);
  // The update has to see that the bank is gone before the texture is dropped.
  TaskRunFrame();
  EXPECT_EQ(BoundMatrix()[0][0], 0);
}

}  // namespace
}  // namespace title
