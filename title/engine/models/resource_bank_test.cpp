/*
 * Drives the resource banks with small files that it writes itself, and checks what the lookups
 * and the renderer have afterwards. The fixture gives three banks the same content, lists one
 * model name and empties the banks before each test. Background loads advance with FileLoaderTick,
 * so a test can stop between ticks; LoadAll ticks until no bank is loading or queued. ExpectLoaded
 * and ExpectEmpty compare a bank with the fixture's content.
 */
#include "title/engine/models/resource_bank.h"

#include "sample/writers/data_block_writer.h"
#include "sample/writers/model_bank_writer.h"
#include "sample/writers/texture_writer.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

/// Each look at its clock takes a millisecond.
class SlowDisplay : public TestDisplay {
 public:
  uint32_t Clock() override {
    Work(1000);
    return TestDisplay::Clock();
  }
};

constexpr int kBanks = 3, kModels = 9, kTextures = 4;

/// Three banks with the same content, under the names "a", "b" and "c".
class ResourceBankTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    for (int bank = 0; bank < kBanks; ++bank) {
      resourceBankNames[bank] = &names_[2 * bank];
      files_.Write(ModelFile(bank), models_);
      files_.Write(TextureFile(bank), textures_);
    }
    // The value 5 is model 5 of bank 0. The file has to exist before ResourceBanksInit, which
    // loads it.
    files_.Write("bank/names.bin", sample::MakeIndexedBlock({{"listed", 5}}, true));
    ResourceBanksInit();
  }

  void TearDown() override {
    // Frees what a failed assertion left in use, however many users there are.
    for (int bank = 0; bank < kBanks; ++bank) {
      while (ResourceBankInUse(bank)) ResourceBankUnref(bank);
    }
  }

  std::string ModelFile(int bank) const { return std::string("bank/") + &names_[2 * bank] + ".mdl"; }
  std::string TextureFile(int bank) const { return std::string("bank/") + &names_[2 * bank] + ".tex"; }

  static void LoadAll() {
    while (ResourceBankIsLoading(kAnyBank)) FileLoaderTick();
  }
  // Sums the builtInstances of the models that can be looked up. A model without an entry adds
  // nothing, and the unlisted one has none.
  static int PreparedModels(int bank) {
    int count = 0;
    for (int i = 0; i < kModels; ++i) {
      const ModelListCache* const lists = ResourceGetEntry(bank << 16 | i);
      if (lists) count += lists->builtInstances;
    }
    return count;
  }
  /// The ids of what the renderer has of the bank.
  static std::vector<uint32_t> Textures(int bank) {
    const std::span<const u32> table = ResourceBankGetTable(bank);
    return {table.begin(), table.end()};
  }
  static std::vector<uint32_t> Buffers(int bank) {
    std::vector<uint32_t> buffers;
    for (int i = 0; i < kModels; ++i) {
      for (const auto list : {ResourceGetListItemA(bank << 16 | i), ResourceGetListItemB(bank << 16 | i)}) {
        buffers.insert(buffers.end(), list.begin(), list.end());
      }
    }
    return buffers;
  }

  void ExpectLoaded(int bank) {
    EXPECT_TRUE(ResourceBankInUse(bank));
    EXPECT_FALSE(ResourceBankIsLoading(bank));
    EXPECT_FALSE(ResourceBankNotReady(bank));
    // The unlisted model is left out, so 8 of 9 are built. Each has one mesh with a vertex and an
    // index buffer, which makes 16 buffers.
    EXPECT_EQ(PreparedModels(bank), kModels - 1);
    EXPECT_EQ(Textures(bank).size(), kTextures);
    EXPECT_TRUE(std::ranges::all_of(Textures(bank), GfxIsTexture));
    EXPECT_EQ(Buffers(bank).size(), 2 * (kModels - 1));
    EXPECT_TRUE(std::ranges::all_of(Buffers(bank), GfxIsBuffer));
  }
  void ExpectEmpty(int bank) {
    EXPECT_FALSE(ResourceBankIsLoading(bank));
    EXPECT_EQ(ResourceLookup(bank << 16), nullptr);
    EXPECT_TRUE(Textures(bank).empty());
    EXPECT_TRUE(Buffers(bank).empty());
  }

  const GameFiles files_;
  const Vector<char> names_{'a', 0, 'b', 0, 'c', 0};
  const std::string models_ = [] {
    const sample::Mesh mesh{0, {{{0, 0, 0}}, {{0, 2, 0}}, {{2, 0, 0}}}, {0, 1, 2}};
    // All have the same name and mesh; then the last one gets a name that the list lacks.
    std::vector<sample::Model> models(kModels, {"listed", {sample::MakeMaterial("", 0)}, {mesh}});
    models.back().name = "unlisted";
    return sample::MakeModelBank(models);
  }();
  const std::string textures_ = sample::MakeTexturePackage(
      std::vector<sample::TextureImage>(kTextures, {{{1, 1, "x", sample::TexelFormat::Alpha}}}));
};

TEST_F(ResourceBankTest, LoadsOverFramesOrAtOnce) {
  SlowDisplay display;
  const struct {
    bool atOnce;
    // The first look at the clock sets the start and each model costs one more, so the third finds
    // 3000 microseconds gone and ends the pass. Textures have no time limit, but come one a call.
    int texturesInAFrame, modelsInAFrame;
  } cases[] = {{false, 1, 3}, {true, kTextures, kModels - 1}};
  for (const auto& [atOnce, texturesInAFrame, modelsInAFrame] : cases) {
    ResourceBankSetLoadAtOnce(atOnce);
    ResourceBankAcquire(0);
    int mostTextures = 0, mostModels = 0;
    while (ResourceBankIsLoading(0)) {
      const int texturesBefore = int(Textures(0).size()), modelsBefore = PreparedModels(0);
      FileLoaderTick();
      mostTextures = std::max(mostTextures, int(Textures(0).size()) - texturesBefore);
      mostModels = std::max(mostModels, PreparedModels(0) - modelsBefore);
    }
    EXPECT_EQ(mostTextures, texturesInAFrame);
    EXPECT_EQ(mostModels, modelsInAFrame);
    ExpectLoaded(0);
    ResourceBankUnref(0);
  }
}

TEST_F(ResourceBankTest, LastUserFreesIt) {
  ResourceBankAcquire(0);
  // Bank 0 has only begun to load, yet bank 1 is loaded at once beside it.
  ASSERT_TRUE(ResourceBankLoadNow(1));
  ExpectLoaded(1);
  // Returns without waiting and adds a second user, so LoadAll is still needed, and so are two
  // releases.
  EXPECT_TRUE(ResourceBankLoadNow(0)) << "it is in use";
  LoadAll();
  ExpectLoaded(0);
  const std::vector<uint32_t> textures = Textures(0), buffers = Buffers(0);
  const uint32_t list = ResourceGetEntry(0)->opaqueLists[0];

  ResourceBankUnref(0);
  ExpectLoaded(0);
  ResourceBankUnref(0);
  ExpectEmpty(0);
  EXPECT_TRUE(ResourceBankNotReady(0));
  EXPECT_TRUE(std::ranges::none_of(textures, GfxIsTexture));
  EXPECT_TRUE(std::ranges::none_of(buffers, GfxIsBuffer));
  // The numbers of the first model's lists are free again, so the next two lists get the same.
  EXPECT_EQ(GfxGenLists(2), list);
  // One release too many is ignored and doesn't make the count negative.
  ResourceBankUnref(0);
  EXPECT_FALSE(ResourceBankInUse(0));
  ExpectLoaded(1);
}

TEST_F(ResourceBankTest, FindsModels) {
  ASSERT_TRUE(ResourceBankLoadNow(1));
  // The list answers, not the loaded bank: 5 is an id in bank 0, which isn't even loaded.
  EXPECT_EQ(ResourceFindNamed("listed"), 5);
  EXPECT_EQ(ResourceFindNamed("unlisted"), kNoResource);
  const int32_t first = 1 << 16;
  // The middle of a triangle that reaches from 0 to 2 in x and y.
  EXPECT_EQ(ResourceGetParams(first)->center, (Vec3{1, 1, 0}));
  EXPECT_EQ(ResourceGetMaterial(first, 0), ResourceLookup(first)->materials);
  EXPECT_EQ(ResourceGetMaterial(first, 1), nullptr);
  EXPECT_EQ(ResourceBankGetCount(1), kModels);
  EXPECT_STREQ(ResourceGetName(first + kModels - 1), "unlisted");
  EXPECT_EQ(ResourceGetName(first + kModels), nullptr);
  // In turn the unlisted model, the number behind the last model, a bank that isn't loaded, the
  // number behind the last bank, and no resource.
  for (const int32_t id : {first + kModels - 1, first + kModels, 0, 49 << 16, kNoResource}) {
    EXPECT_EQ(ResourceLookup(id), nullptr) << id;
    EXPECT_EQ(ResourceGetEntry(id), nullptr) << id;
  }
  // Not -1, which ResourceBankIsLoading takes as kAnyBank.
  for (const int bank : {-2, 49}) {
    ResourceBankAcquire(bank);
    EXPECT_FALSE(ResourceBankLoadNow(bank));
    EXPECT_EQ(ResourceBankGetCount(bank), 0);
    EXPECT_FALSE(ResourceBankInUse(bank) || ResourceBankIsLoading(bank) || ResourceBankNotReady(bank));
    ResourceBankUnref(bank);
  }
}

/// The names are those of the title's files.
TEST_F(ResourceBankTest, SomeModelsAreDrawnInTheirOwnWay) {
  const struct {
    int bank;
    const char* name;
    uint32_t flags;
  } cases[] = {{21, "cloud_sea_far", kModelListPlain},
               {21, "cloud", 0},
               {5, "land_terrain", kModelListSwitch5},
               {15, "landb_horizon", kModelListSwitch5},
               {10, "land_tower", 0},
               {6, "land_terrain", 0},
               {47, "anything", kModelListShadow2},
               {48, "anything", kModelListShadow2}};
  // The flags depend on bank and name together: "land_terrain" has one in bank 5 but none in bank
  // 6, while in banks 47 and 48 even a made-up name has one.
  for (const auto& [bank, name, flags] : cases) {
    SCOPED_TRACE(testing::Message() << name << " of bank " << bank);
    const sample::Mesh mesh{0, {{{0, 0, 0}}, {{0, 2, 0}}, {{2, 0, 0}}}, {0, 1, 2}};
    files_.Write(ModelFile(0), sample::MakeModelBank({{name, {sample::MakeMaterial("", 0)}, {mesh}}}));
    files_.Write("bank/names.bin", sample::MakeIndexedBlock({{name, bank << 16}}, true));
    ResourceBanksInit();
    // The bank borrows the name, and with it the files, of bank 0.
    resourceBankNames[bank] = &names_[0];
    ASSERT_TRUE(ResourceBankLoadNow(bank));
    EXPECT_EQ(ResourceGetEntry(bank << 16)->flags, flags);
    // GfxSlotSetWord does nothing to a locked switch, so reading 1 shows that the load left no
    // lock behind.
    GfxSlotSetWord(kSwitchShadow, 1);
    EXPECT_EQ(ProgramSwitchGet(kSwitchShadow), 1) << "other models choose their shadows again";
    ResourceBankUnref(bank);
  }
}

TEST_F(ResourceBankTest, GoesOnWithTheNextBankWhenFilesAreMissingOrDamaged) {
  const std::string half = models_.substr(0, models_.size() / 2);
  const struct {
    const char* name;
    std::string file;
    std::string content;  ///< empty: there is no file
  } cases[] = {{"no models", ModelFile(0), ""},
               {"no textures", TextureFile(0), ""},
               {"damaged models", ModelFile(0), half},
               {"damaged textures", TextureFile(0), textures_.substr(0, 20)}};
  for (const auto& [name, file, content] : cases) {
    SCOPED_TRACE(name);
    files_.Remove(file);
    if (!content.empty()) files_.Write(file, content);
    for (const int bank : {0, 1}) ResourceBankAcquire(bank);
    LoadAll();
    // Also when only the models are bad: the textures that were made before are gone.
    ExpectEmpty(0);
    EXPECT_FALSE(ResourceBankNotReady(0)) << "nobody should wait for it";
    ExpectLoaded(1);
    for (const int bank : {0, 1}) ResourceBankUnref(bank);

    // The failed call takes its own user off again, so no release follows.
    EXPECT_FALSE(ResourceBankLoadNow(0));
    EXPECT_FALSE(ResourceBankInUse(0));
    // A failure isn't remembered: with the file restored, the same bank loads.
    files_.Write(file, file == ModelFile(0) ? models_ : textures_);
    EXPECT_TRUE(ResourceBankLoadNow(0));
    ExpectLoaded(0);
    ResourceBankUnref(0);
  }
}

/// At every step of the first bank's load, that bank or the next one is released, and perhaps acquired again.
TEST_F(ResourceBankTest, CanBeReleasedWhileItIsLoaded) {
  for (const auto& [released, again] : {std::pair(0, false), {0, true}, {1, false}, {1, true}}) {
    bool isLoaded = false;
    // Each round ticks once more than the one before, until the bank was already loaded when
    // released. The round with 0 steps releases it before the first tick.
    for (int steps = 0; !isLoaded; ++steps) {
      SCOPED_TRACE(testing::Message() << "bank " << released << " after " << steps << " steps");
      for (int bank = 0; bank < kBanks; ++bank) ResourceBankAcquire(bank);
      for (int i = 0; i < steps; ++i) FileLoaderTick();
      isLoaded = !ResourceBankIsLoading(released);
      ResourceBankUnref(released);
      EXPECT_FALSE(ResourceBankInUse(released));
      ExpectEmpty(released);
      // Joins the queue anew, behind the banks that still wait.
      if (again) ResourceBankAcquire(released);
      LoadAll();
      for (int bank = 0; bank < kBanks; ++bank) {
        if (bank == released && !again) continue;
        ExpectLoaded(bank);
        ResourceBankUnref(bank);
        ExpectEmpty(bank);
      }
    }
  }
}

}  // namespace
}  // namespace title
