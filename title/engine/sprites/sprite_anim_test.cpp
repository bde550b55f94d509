/*
 * Builds small sprite and image banks with the sample writers, loads them through the real file
 * loader and checks what the sprites do with them. Playing is compared frame by frame, drawing by
 * the pixels that arrive on the screen, and node places by their coordinates. One fixture owns the
 * bank file and a single sprite, which the table tests set up anew for each case; a second one
 * adds pictures and a flat projection. In the tables a case's place in the list is also its
 * layout's number, so both lists have to keep the same order. The last test feeds damaged files to
 * the converter and plays what it still accepts.
 */
#include "title/engine/sprites/sprite_anim.h"

#include <cmath>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/spline.hpp>

#include "sample/writers/image_bank_writer.h"
#include "sample/writers/sprite_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_object.h"
#include "title/engine/sprites/sprite_test_util.h"

namespace title {
namespace {

using sample::Animation;
using sample::Layout;

/// One bank of sprites.
class SpriteTest : public RenderTest {
 protected:
  // Puts the layouts into bank 0, so a layout's index in the list is its whole id. The file has to
  // be written before the request, and the loader has to be ticked here because nothing else in a
  // test runs it.
  void Load(const std::vector<Layout>& layouts) {
    WriteSpriteBanks(files_, sample::MakeSpriteBank(layouts));
    SpriteBankLoad(0);
    while (SpriteBankIsLoading(0)) FileLoaderTick();
  }
  // The sprite goes first, since it uses layouts that lie in the bank's file.
  void TearDown() override {
    SpriteAnimDestroy(sprite_);
    SpriteBankRelease(0);
  }

  GameFiles files_;
  Ptr<SpriteAnim> sprite_ = nullptr;
};

// A segment's end is exclusive: from label 10 to label 13 at rate 1 it shows 11 and 12, then stays
// at 12, or returns to 10 when it loops. With a next segment a looping sprite goes on at 20
// instead. Backwards, the start is the exclusive side, so 11 is followed by 12. An unknown start
// label leaves the sprite at the animation's own start, 2, so the first update gives 3. For a
// group the label of the inner animation counts, 30, and not the group's 50.
TEST_F(SpriteTest, PlaysBetweenLabels) {
  const std::vector<Animation::Label> labels{{"a", 10}, {"b", 13}, {"c", 20}, {"d", 22}};
  Load({{.end = 4,
         .animations = {
             {.name = "panel", .start = 2, .end = 6, .labels = labels},
             {.name = "group", .labels = {{"a", 50}}, .group = {{.name = "inner", .labels = {{"a", 30}}}}}}}});
  const SpriteSegment none{nullptr, nullptr}, first{"a", "b"}, second{"c", "d"};
  const struct {
    const char* what;
    SpriteDesc description;
    const char* animation;
    SpriteSegment segment, next;
    std::vector<float> frames;  ///< after each update
    bool isFinished;            ///< after the last one
  } cases[] = {
      {"all of the layout", {}, nullptr, none, none, {1, 2, 3, 3}, true},
      {"all of an animation", {}, "panel", none, none, {3, 4, 5}, false},
      {"a segment", {}, "panel", first, second, {11, 12, 12, 12}, true},
      {"again and again", {.flags = kSpriteLoops}, "panel", first, none, {11, 12, 10, 11, 12, 10}, false},
      {"another one next", {.flags = kSpriteLoops}, "panel", first, second, {11, 12, 20, 21, 20, 21}, false},
      {"slowly", {.rate = 0.5f}, "panel", first, none, {10.5f, 11, 11.5f, 12, 12}, true},
      {"backwards", {.flags = kSpriteLoops | kSpriteBackwards, .rate = -1}, "panel", first, none, {12, 11, 12}, false},
      {"not yet", {.flags = kSpritePaused}, "panel", first, none, {10, 10}, false},
      {"from an unknown label", {}, "panel", {"x", "b"}, none, {3, 4}, false},
      {"by labels in the group", {}, "group", {"a", nullptr}, none, {31, 32}, false},
      {"a layout that isn't there", {.layout = 1}, nullptr, none, none, {-1, -1}, true},
  };
  for (const auto& [what, description, animation, segment, next, frames, isFinished] : cases) {
    SCOPED_TRACE(what);
    // The first case makes the sprite, the later ones reuse it, so this also checks that a set-up
    // leaves nothing of the case before.
    SpriteAnimSetup(sprite_, description);
    if (animation) SpriteAnimSetAnim(sprite_, animation);
    // Has to follow the choice of the animation, because labels are looked up in the animation
    // that is set: "a" is 10 in one and 30 in the other.
    SpriteAnimPlaySegmentThen(sprite_, segment, next);
    std::vector<float> played;
    for (size_t i = 0; i < frames.size(); ++i) {
      // A sprite may be finished before the last two updates at the earliest. With the four frames
      // 11, 12, 12, 12 this checks the state before the first and the second update. The missing
      // layout has just two frames, so it may be finished from the start.
      EXPECT_FALSE(SpriteAnimIsFinished(sprite_) && i + 2 < frames.size());
      SpriteAnimUpdate(sprite_);
      played.push_back(SpriteAnimGetFrame(sprite_));
    }
    EXPECT_EQ(played, frames);
    EXPECT_EQ(SpriteAnimIsFinished(sprite_), isFinished);
  }
}

// Compares the track with glm's Hermite curve, within the keys and beyond both ends, where the
// first or last value holds.
TEST(SpriteTrack, PassesThroughItsKeys) {
  const sample::Track::Key keys[] = {{-3, 2, 0.5f}, {0, -1, 0}, {1, 4, 2}, {8, 4, -1}, {20, 0, 0.25f}};
  constexpr int kCount = std::size(keys);
  Vector<f32> numbers;
  for (const auto& key : keys) numbers.push_back(key.frame);
  // A track's numbers are the frames of its keys, followed by a value and a slope for each. With
  // five keys the first value is therefore at index 5.
  for (const auto& key : keys) numbers.insert(numbers.end(), {key.value, key.slope});
  const SpriteTrack track{kCount, numbers.data()};
  for (const auto& key : keys) EXPECT_EQ(SpriteTrackEval(track, key.frame), key.value);
  // Steps of an eighth are exact in binary, so the loop also lands precisely on the keys.
  for (float frame = -5; frame < 25; frame += 0.125f) {
    int next = 1;
    while (next < kCount - 1 && keys[next].frame <= frame) ++next;
    const auto &a = keys[next - 1], &b = keys[next];
    // Clamping makes the curve flat outside the keys: frame -5 gives part 0 and the value 2, frame
    // 24 gives part 1 and the value 0.
    const float length = b.frame - a.frame, part = std::clamp((frame - a.frame) / length, 0.f, 1.f);
    // The keys' slopes are per frame, while glm wants them for the whole way from 0 to 1, hence
    // the factor. Between frames -3 and 0 a slope of 0.5 becomes 1.5.
    const glm::vec1 expected = glm::hermite(glm::vec1(a.value), glm::vec1(a.slope * length), glm::vec1(b.value),
                                            glm::vec1(b.slope * length), part);
    EXPECT_NEAR(SpriteTrackEval(track, frame), expected.x, 1e-4f) << frame;
  }
  EXPECT_EQ(SpriteTrackEval({1, &numbers[5]}, 7), 2) << "a single key is a value without a frame";
  EXPECT_EQ(SpriteTrackEval({0, nullptr}, 7), 0);
}

constexpr int kSize = 64;                // of what is looked at, from the screen's top left corner
constexpr int kWidth = 16, kHeight = 8;  // of each picture
// Index of the white picture, which is added after the three colored ones.
constexpr int kMask = 3;

/// Has a red, a green and a blue picture, whose left halves are darker, and a white one that ends before its edges.
class SpriteDrawTest : public SpriteTest {
 protected:
  void SetUp() override {
    SpriteTest::SetUp();
    std::vector<sample::TextureImage> textures;
    std::vector<sample::Picture> pictures;
    // Adds a texture and a picture that covers it. The color depends on the column alone, so a
    // picture looks the same in each row.
    const auto add = [&](auto color) {
      std::string texels;
      for (int i = 0; i < kWidth * kHeight; ++i) {
        // Colors are written here as alpha, red, green, blue from the top bits down, but the
        // texels are stored as red, green, blue, alpha.
        for (const int shift : {16, 8, 0, 24}) texels.push_back(static_cast<char>(color(i % kWidth) >> shift));
      }
      // Has to come before the texture is added: the list's size is still the index that the
      // texture is about to get.
      pictures.push_back({static_cast<uint32_t>(textures.size()), 0, 0, kWidth, kHeight});
      textures.push_back({{{kWidth, kHeight, texels}}});
    };
    for (const uint32_t color : {kRed, kGreen, kBlue}) {
      // The mask halves a full channel, 0xFF to 0x7F, and keeps alpha. Unequal halves let a test
      // see which way round a picture lies.
      add([color](int x) { return x < kWidth / 2 ? color & 0xFF7F7F7F : color; });
    }
    // Opaque in columns 2 to 11. Elsewhere alpha is 0 although the color stays white, so a mask
    // has to go by alpha to cut anything off.
    add([](int x) { return x > 1 && x < 12 ? 0xFFFFFFFF : 0x00FFFFFF; });
    std::strcpy(imageFileName_, "images");
    // The table holds a pointer to the name, not the text, so the name lives in a member for as
    // long as the test runs. It has to be set before the bank is loaded.
    imageBankNames[0] = &imageFileName_[0];
    files_.Write("data/images.bin", sample::MakeImageBank(textures, pictures));
    ImageBankLoad(0);
    while (ImageBankGetState(0)) FileLoaderTick();

    RenderPassesSetup();
    for (const uint32_t capability : {kGfxCullFace, kGfxLighting, kGfxDepthTest}) GfxDisable(capability);
    GfxEnable(kGfxBlend);
    GfxMatrixMode(kGfxProjection);
    GfxLoadIdentity();
    // One unit is one pixel, with y growing downwards from the top left corner. The depth range
    // leaves room for pictures that are tilted out of the plane.
    GfxOrtho(0, kScreenWidth, kScreenHeight, 0, -kSize, kSize);
    GfxMatrixMode(kGfxModelView);
  }
  void TearDown() override {
    RenderPassesTeardown();
    ImageBankRelease(0);
    SpriteTest::TearDown();
  }

  // Drawing a sprite hands its pictures to the 2D layers, and drawing the layers brings them to
  // the screen. The reset keeps them out of the next case.
  void Draw() {
    GfxClear(kGfxColor);
    SpriteAnimDraw(sprite_);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    Draw2DLayersReset();
  }

  const Static<char[8]> imageFileName_;
};

// These build the expected matrices. In a product the rightmost one acts on a point first.
glm::mat4 Move(float x, float y) { return glm::translate(glm::mat4(1), {x, y, 0}); }
glm::mat4 Turn(float degrees, const glm::vec3& axis = {0, 0, 1}) {
  return glm::rotate(glm::mat4(1), glm::radians(degrees), axis);
}
glm::mat4 Scale(float x, float y) { return glm::scale(glm::mat4(1), {x, y, 1}); }

// Each case gives the matrix that should take the picture's pixels to the screen. The layouts are
// 20 by 12, so the middle is (10, 6) and the middle of the lower edge (10, 12). In the case with
// keys, frame 0 lies halfway from -2 to 2 and from 0 to 0 on the other track, which gives x 20 and
// y 15.
TEST_F(SpriteDrawTest, PlacesPictures) {
  const Animation picture{.images = {0}};
  const Animation moved{.images = {0}, .pivotX = 8, .pivotY = 4, .x = 30, .y = 20, .rotation = 30, .scaleX = 2};
  // The pivot (8, 4) goes to the origin, is stretched and turned there, and ends at (30, 20).
  const glm::mat4 movedMatrix = Move(30, 20) * Turn(30) * Scale(2, 1) * Move(-8, -4);
  const struct {
    const char* what;
    SpriteDesc sprite;
    std::vector<Animation> animations;
    glm::mat4 matrix;  ///< from the picture to the screen
  } cases[] = {
      {"where it is", {.position = {10, 20}}, {picture}, Move(10, 20)},
      {"turned about its pivot",
       {.position = {30, 30}, .rotation = {0, 0, 0.5f}, .pivot = {8, 4}, .scale = {2, 3, 1}},
       {picture},
       Move(30, 30) * Turn(glm::degrees(0.5f)) * Scale(2, 3) * Move(-8, -4)},
      {"about the layout's middle",
       {.flags = kSpritePivotCenter, .position = {30, 30}, .scale = {2, 2, 1}},
       {picture},
       Move(30, 30) * Scale(2, 2) * Move(-10, -6)},
      {"above its position", {.flags = kSpritePivotBottom, .position = {30, 30}}, {picture}, Move(30 - 10, 30 - 12)},
      {"mirrored",
       {.flags = kSpriteMirrorX, .position = {40, 30}, .rotation = {0, 0, 0.5f}, .scale = {2, 2, 1}},
       {picture},
       Move(40, 30) * Turn(glm::degrees(-0.5f)) * Scale(-2, 2)},
      {"an animation", {}, {moved}, movedMatrix},
      {"in a group",
       {.position = {2, 1}},
       {{.group = {moved}, .x = 30, .y = 5, .rotation = 20, .scaleY = 1.5f}},
       Move(2, 1) * Move(30, 5) * Turn(20) * Scale(1, 1.5f) * movedMatrix},
      {"linked to another animation",
       {},
       {{.images = {0}, .x = -5, .y = 10, .link = 1}, {.images = {-1}, .x = 30, .y = 20, .scaleX = 2}},
       Move(30, 20) * Scale(2, 1) * Move(-5, 10)},
      {"on its way", {}, {{.images = {0}, .x = {{-2, 10}, {2, 30}}, .y = {{0, 15}, {1, 0}}}}, Move(20, 15)},
      {"tilted",
       {},
       {{.images = {0},
         .pivotX = 8,
         .x = 30,
         .y = 20,
         .rotation = 20,
         .scaleY = 3,
         .depth = sample::Depth{.orbitX = 30, .rotationY = 50}}},
       Move(30, 20) * Turn(-30, {1, 0, 0}) * Turn(-50, {0, 1, 0}) * Turn(20) * Scale(1, 3) * Move(-8, 0)},
  };
  std::vector<Layout> layouts;
  for (const auto& test : cases) layouts.push_back({.width = 20, .height = 12, .animations = test.animations});
  Load(layouts);

  uint32_t layout = 0;
  // The cases are copied rather than referenced because the description gets its layout number
  // here.
  for (auto [what, description, animations, matrix] : cases) {
    SCOPED_TRACE(what);
    description.layout = layout++;
    SpriteAnimSetup(sprite_, description);
    Draw();
    const std::vector<uint32_t> pixels = Pixels(0, 0, kSize, kSize);
    // The picture is flat: only the first two columns and the translation matter.
    const glm::mat3 toPicture =
        glm::inverse(glm::mat3(glm::vec3(matrix[0].x, matrix[0].y, 0), glm::vec3(matrix[1].x, matrix[1].y, 0),
                               glm::vec3(matrix[3].x, matrix[3].y, 1)));
    // Counts the pixels that were compared within the picture. Without it a picture that lies off
    // the screen would pass, as black would be expected everywhere.
    int inside = 0;
    // Ends at the first wrong pixel instead of reporting up to 4096 of them.
    for (int i = 0; i < kSize * kSize && !HasFailure(); ++i) {
      // Goes backwards from the middle of a screen pixel to the place in the picture that should
      // be seen there.
      glm::vec3 at = toPicture * glm::vec3(i % kSize + 0.5f, i / kSize + 0.5f, 1);
      // The layout is mirrored, but the picture in it is not. At a scale of 2 from x 40, the
      // screen column at 9 maps to 15.5, and flipping gives 0.5: the dark half is still on the
      // left.
      if (description.flags & kSpriteMirrorX) at.x = kWidth - at.x;  // it can still be read
      // Distance to the nearest edge, negative outside: (3, 4) gives 3 and (-2, 4) gives -2.
      const float depth = std::min({at.x, at.y, kWidth - at.x, kHeight - at.y});
      // Leaves out the edges and the seam between the halves, where filtering and rounding may mix
      // colors.
      if (std::abs(depth) < 0.8f || std::abs(at.x - kWidth / 2) < 1.5f) continue;
      const uint32_t expected = depth < 0 ? kBlack : at.x < kWidth / 2 ? 0xFF7F0000 : kRed;
      EXPECT_EQ(pixels[i], expected) << i % kSize << ", " << i / kSize;
      inside += depth > 0;
    }
    EXPECT_GT(inside, 20);
  }
}

// The first animation of a layout lies on top, and a mask cuts the one animation or group right
// before it in the list. So with red, green and a mask, red stays whole; with green, a mask and
// red, red shows where green is cut off.
TEST_F(SpriteDrawTest, ShowsWhatBelongsToItsFrame) {
  const Animation red{.name = "red", .images = {0}}, green{.name = "green", .images = {1}};
  // The picture's index is the frame times the speed: frame 2 gives 1, green, and frame 6 gives 3,
  // which is past the last one, so nothing is shown.
  const Animation film{.name = "film", .images = {0, 1, 2}, .imageSpeed = 0.5f};
  // Shown from frame 5 up to but not including 8. Its own count starts at 2, so at frame 5 it
  // already has the third picture.
  const Animation late{.start = 5, .end = 8, .innerStart = 2, .images = {0, 1, 2}, .imageSpeed = 1};
  const Animation group{.name = "group", .group = {red}, .opacity = 0.5f};
  const Animation mask{.images = {kMask}, .isMask = true}, maskGroup{.group = {{.images = {kMask}}}, .isMask = true};
  const auto nothing = [](SpriteAnim*) {};
  const struct {
    const char* what;
    std::vector<Animation> animations;
    float frame;
    void (*change)(SpriteAnim*);
    uint32_t left, right;  ///< colors; the masks cover the left one only
  } cases[] = {
      {"the first one on top", {red, green}, 0, nothing, kRed, kRed},
      {"a film", {film}, 2, nothing, kGreen, kGreen},
      {"after the film", {film}, 6, nothing, kBlack, kBlack},
      {"not yet", {late}, 4, nothing, kBlack, kBlack},
      {"with frames of its own", {late}, 5, nothing, kBlue, kBlue},
      {"no longer", {late}, 8, nothing, kBlack, kBlack},
      {"half of it", {group}, 0, nothing, 0xFF7F0000, 0xFF7F0000},
      {"never", {{.flags = kSpriteAnimPlaced, .images = {0}}}, 0, nothing, kBlack, kBlack},
      {"one of two", {red, green}, 0, [](SpriteAnim* sprite) { SpriteAnimSetAnim(sprite, "green"); }, kGreen, kGreen},
      {"a hidden part",
       {red, green},
       0,
       [](SpriteAnim* sprite) { SpriteAnimSetPartHidden(sprite, "red", true); },
       kGreen,
       kGreen},
      {"a hidden group itself",
       {group, green},
       0,
       [](SpriteAnim* sprite) { SpriteAnimSetPartHidden(sprite, "group", true); },
       0xFF7F8000,
       0xFF7F8000},
      {"a hidden group",
       {group, green},
       0,
       [](SpriteAnim* sprite) { SpriteAnimSetPartTreeHidden(sprite, "group", true); },
       kGreen,
       kGreen},
      {"one part of many",
       {red, group, green},
       0,
       [](SpriteAnim* sprite) {
         // The order matters: hiding every part afterwards would hide the green one again.
         SpriteAnimSetPartHidden(sprite, nullptr, true);
         SpriteAnimSetPartHidden(sprite, "green", false);
       },
       kGreen,
       kGreen},
      {"a frame for a part",
       {film},
       0,
       [](SpriteAnim* sprite) { SpriteAnimSetPartFrame(sprite, "film", 4); },
       kBlue,
       kBlue},
      {"a part that was let go again",
       {film},
       0,
       [](SpriteAnim* sprite) {
         // Frame 4 at half speed is picture 2, blue. Taking the frame back makes the part follow
         // the sprite again, which is at frame 0, red.
         SpriteAnimSetPartFrame(sprite, "film", 4);
         SpriteAnimSetPartFrame(sprite, "film", {});
       },
       kRed,
       kRed},
      {"behind a mask", {red, green, mask}, 0, nothing, kRed, kRed},
      {"through a mask", {green, mask}, 0, nothing, kGreen, kBlack},
      {"a group through a mask", {{.group = {green}}, mask}, 0, nothing, kGreen, kBlack},
      {"through a mask of many pictures", {green, maskGroup, red}, 0, nothing, kGreen, kRed},
      {"nothing of an unknown animation",
       {green, maskGroup, red},
       0,
       [](SpriteAnim* sprite) { sprite->isUnseen = true; },
       kBlack,
       kBlack},
  };
  std::vector<Layout> layouts;
  // The long end gives the cases room, since a frame that is set stays within the segment.
  for (const auto& test : cases) layouts.push_back({.end = 100, .animations = test.animations});
  Load(layouts);

  uint32_t layout = 0;
  for (const auto& [what, animations, frame, change, left, right] : cases) {
    SCOPED_TRACE(what);
    SpriteAnimCreateSimple(sprite_, layout++, 3);
    change(sprite_);
    // Comes after the change because choosing an animation moves the sprite to that animation's
    // start.
    SpriteAnimSetFrame(sprite_, frame);
    Draw();
    // Both points lie in the bright right half of a picture, but column 10 is within the mask and
    // column 14 beyond it. The screen's alpha is of no interest, so it is set to full before
    // comparing.
    EXPECT_EQ(Pixel(10, 4) | 0xFF000000, left);
    EXPECT_EQ(Pixel(14, 4) | 0xFF000000, right);
  }
}

TEST_F(SpriteDrawTest, FadesFromPictureToPicture) {
  Load({{.end = 100,
         .animations = {{.flags = kSpriteAnimShown | kSpriteAnimFades, .images = {0, 1, 2}, .imageSpeed = 0.25f}}}});
  SpriteAnimCreateSimple(sprite_, 0, 3);
  // A picture lasts four frames at this speed. Frame 2 is halfway from red to green, and frame 4
  // is green alone.
  for (const auto& [frame, red, green] : {std::tuple{0.f, 255, 0}, {2.f, 116, 122}, {4.f, 0, 255}}) {
    SpriteAnimSetFrame(sprite_, frame);
    Draw();
    const uint32_t pixel = Pixel(14, 4);
    EXPECT_NEAR(int(pixel >> 16 & 0xFF), red, 2) << frame;
    EXPECT_NEAR(int(pixel >> 8 & 0xFF), green, 2) << frame;
  }
}

// A node's place is its pivot, so the pivot of 2 does not shift it: 100 plus 10 times 3 is 130.
// The place comes out in whole pixels, 107.4 as 107, and the opacity of the group passes on to the
// node.
TEST_F(SpriteDrawTest, KnowsWhereItsNodesAre) {
  Load({{.end = 9,
         .animations = {{.name = "n_b", .x = 7.4f, .y = 5},
                        {.name = "n_late", .start = 5},
                        {.name = "other", .x = 1},
                        {.group = {{.name = "n_a", .pivotX = 2, .x = 3}}, .scaleX = 10, .opacity = 0.5f}}}});
  SpriteAnimCreateSimple(sprite_, 0, 3);
  EXPECT_EQ(SpriteAnimFindNodePos(sprite_, "n_a"), nullptr) << "it hasn't been drawn yet";
  SpriteAnimSetPosition(sprite_, {100, 200, 0});
  SpriteAnimDraw(sprite_);
  const SpriteNode *a = SpriteAnimFindNodePos(sprite_, "n_a"), *b = SpriteAnimFindNodePos(sprite_, "n_b");
  ASSERT_TRUE(a && b);
  EXPECT_EQ(*a, (Vec3{130, 200, 0}));
  EXPECT_EQ(a->alpha, 0.5f);
  EXPECT_EQ(*b, (Vec3{107, 205, 0}));
  // The first starts at frame 5 while the sprite is at 0, the second lies in the layout but isn't
  // named like a node, and the others don't exist.
  for (const char* missing : {"n_late", "other", "n_", "n_c"}) {
    EXPECT_EQ(SpriteAnimFindNodePos(sprite_, missing), nullptr) << missing;
  }
  constexpr SpriteNode kLate{{1, 2, 0}, "n_late", {}, 1}, kMissing{{1, 2, 0}, "n_c", {}, 1};
  // A node that the layout has but doesn't show yet gives null, so that nothing is drawn at the
  // usual place too early. The fallback is for a layout without such a node.
  EXPECT_EQ(SpriteAnimFindPlace(sprite_, kLate), nullptr) << "it comes later";
  EXPECT_EQ(SpriteAnimFindPlace(sprite_, kMissing), &kMissing);
  SpriteAnimSetFrame(sprite_, 6);
  // Nodes are still placed when the sprite shows no pictures, so what is drawn instead can find
  // its position.
  sprite_->isUnseen = true;
  SpriteAnimDraw(sprite_);
  EXPECT_NE(SpriteAnimFindNodePos(sprite_, "n_late"), nullptr);
}

// The file mixes names, labels, keys, groups, links, masks and depth, so that damage can hit many
// kinds of data.
TEST(SpriteLayouts, SurviveDamage) {
  const Animation picture{.name = "picture", .labels = {{"in_s", 3}}, .images = {0, 1}, .x = {{0, 1}, {9, 5}}};
  const std::string file = sample::MakeSpriteBank(
      {{.animations = {picture, {.name = "group", .group = {picture, {.name = "n_node"}}, .isMask = true}, picture}},
       {.animations = {{.group = {{.group = {picture}, .link = 1}, picture}, .depth = sample::Depth{}}}}});
  Vector<Ptr<SpriteLayout>> layouts;
  ExpectSurvivesDamage(
      file,
      [&](LoadedFile& bank) {
        const auto converted = SpriteLayoutsConvert(bank);
        // The list is copied because the converted one ends with this callback, while the next
        // callback goes through the layouts.
        if (converted) layouts.assign(converted->begin(), converted->end());
        return converted.has_value();
      },
      [&](void*) {
        for (const SpriteLayout* layout : layouts) {
          Ptr<SpriteAnim> sprite = nullptr;
          SpriteAnimCreate(sprite);
          // Binds the layout directly, without a bank, so a converted file needs no loading.
          SpriteAnimBind(*sprite, {}, layout);
          // Even the undamaged file has no "in_e", so this also takes the way of an unknown label.
          SpriteAnimPlaySegment(sprite, {"in_s", "in_e"});
          SpriteAnimUpdate(sprite);
          SpriteAnimDraw(sprite);
          // The second layout has no animation of this name, so both a found and a missing
          // animation get drawn.
          SpriteAnimSetAnim(sprite, "group");
          SpriteAnimDraw(sprite);
          SpriteAnimDestroy(sprite);
          // Nothing draws the layers here, so they are emptied before the next sprite adds to
          // them.
          Draw2DLayersReset();
        }
      });
}

}  // namespace
}  // namespace title
