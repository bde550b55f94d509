/*
 * These tests build small model banks in memory, load them, and compare the resulting records with
 * what went in. Most of them use the same bank of three models and a text that names each model
 * with its programs. They cover the compact copy, groups without a material, both ways to number
 * matrices, and files with odd or damaged contents.
 */
#include "title/engine/models/bank_data.h"

#include "sample/writers/model_bank_writer.h"
#include "title/engine/files/damage_test_util.h"

namespace title {
namespace {

// `lastMaterial` is that of the last triangle of "two", which has the materials 0 and 1. Higher
// numbers have no material.
std::string MakeBank(uint32_t lastMaterial = 1) {
  const Material red = sample::MakeMaterial("red", 0), blue = sample::MakeMaterial("blue", -1);
  const auto triangle = [](uint32_t material) {
    return sample::Mesh{material, {{{0, 0, 1}}, {{0, 2, 0}}, {{3, 0, 0}}}, {0, 1, 2}};
  };
  return sample::MakeModelBank(
      {{"one", {red}, {triangle(0)}}, {"empty", {}, {}}, {"two", {red, blue}, {triangle(0), triangle(lastMaterial)}}});
}

/// Each model with the programs that draw it.
std::string Describe(const BankDataHeader& bank) {
  std::string text;
  for (int i = 0; i < bank.modelCount; ++i) {
    const BankModel& model = *bank.models[i];
    text += bank.names[i];
    for (int j = 0; j < model.partCount; ++j) {
      const ModelPart& part = model.parts[j];
      for (int k = 0; k < part.groupCount; ++k) {
        // Groups without indices draw nothing and are left out of the text.
        if (part.groups[k].indexCount == 0) continue;
        const char* const program = model.materials[part.groups[k].material].program;
        // The name fills up to 8 characters and then has no zero at its end.
        text += " " + std::string(program, strnlen(program, 8));
      }
    }
    text += "; ";
  }
  return text;
}

TEST(BankData, KeepsAllButTheGeometry) {
  const LoadedBytes loaded(MakeBank());
  LoadedFile file("bank", loaded.Data(), loaded.Size());
  ASSERT_TRUE(ResourceBankBuild(file));
  auto& bank = *static_cast<BankDataHeader*>(loaded.Data());
  const ModelPart& part = bank.models[2]->parts[0];
  // Three floats make a position: number 2 is z of the first corner, number 6 is x of the third.
  EXPECT_EQ(part.streams[0][2], 1);
  EXPECT_EQ(part.streams[0][6], 3);

  const UniquePtr<BankDataHeader> kept = BankDataCompact(bank);
  // The source is overwritten, so a copy that still pointed into it would give a different text.
  std::memset(loaded.Data(), 0xAA, loaded.Size());
  EXPECT_EQ(Describe(*kept), "one red; empty; two red blue; ");
  // The corners span 3, 2 and 1 along the axes, and the centre is half of each.
  EXPECT_EQ(kept->models[2]->sphere.center, (Vec3{1.5f, 1, 0.5f}));
  EXPECT_EQ(kept->models[2]->parts[0].streams[0], nullptr);
}

TEST(BankData, LeavesOutWhatHasNoMaterial) {
  // 1 is the last material there is, 2 is the first beyond it, and the last value is -1 when read
  // with a sign. The model and its first group must stay in each case.
  for (const uint32_t material : {1u, 2u, 0xFFFFFFFFu}) {
    const LoadedBytes loaded(MakeBank(material));
    LoadedFile file("bank", loaded.Data(), loaded.Size());
    ASSERT_TRUE(ResourceBankBuild(file));
    const auto& bank = *static_cast<const BankDataHeader*>(loaded.Data());
    EXPECT_EQ(Describe(bank), material < 2 ? "one red; empty; two red blue; " : "one red; empty; two red; ")
        << material;
  }
}

TEST(BankData, CountsMatricesOrTheirRows) {
  const sample::Mesh bent{0, {{.secondShare = 0.5f}}, {0, 0, 0}};
  const std::string counted = sample::MakeModelBank({{"bent", {sample::MakeMaterial("", -1)}, {bent}}});
  const float matrices[] = {0, 1, 0, 0}, rows[] = {0, 3, 0, 0};
  const auto bytesOf = [](const float(&numbers)[4]) {
    return std::string(reinterpret_cast<const char*>(numbers), sizeof numbers);
  };
  for (const auto& numbers : {bytesOf(matrices), bytesOf(rows)}) {
    std::string bank = counted;
    // The four matrix numbers of the vertex are found by their bytes and replaced by as many, so
    // nothing else in the file moves. The first round puts back what was there.
    bank.replace(bank.find(bytesOf(matrices)), numbers.size(), numbers);
    const LoadedBytes loaded(bank);
    LoadedFile file("bank", loaded.Data(), loaded.Size());
    ASSERT_TRUE(ResourceBankBuild(file));
    constexpr int kMatrices = 11;
    // Both files must end up with rows: 1 becomes 3, and 3 stays 3.
    EXPECT_EQ(static_cast<BankDataHeader*>(loaded.Data())->models[0]->parts[0].streams[kMatrices][1], rows[1]);
  }
}

TEST(BankData, MayHoldAndCountMoreThanIsDrawn) {
  const std::string plain = MakeBank();
  const LoadedBytes known(plain);
  LoadedFile knownFile("bank", known.Data(), known.Size());
  // This bank is built only to learn where its fields are.
  ASSERT_TRUE(ResourceBankBuild(knownFile));
  const ModelPart& part = static_cast<const BankDataHeader*>(known.Data())->models[2]->parts[0];
  const struct {
    const char* name;
    const void* place;
    uint32_t value;
  } cases[] = {{"a stream of no component", &part.streams[13], 64},
               {"a reference that nobody follows", &part.groups[0].unused36, 0xCDCDCDCD},
               {"indices that aren't there", &part.groups[0].indices, 0}};
  for (const auto& [name, place, value] : cases) {
    const LoadedBytes loaded(plain);
    // Both blocks have the same layout, so a field's distance from the start of the known bank is
    // its place in this one. The value has to be written before the bank is built.
    std::memcpy(static_cast<char*>(loaded.Data()) + (GuestAddress(place) - GuestAddress(known.Data())), &value,
                sizeof value);
    LoadedFile file("bank", loaded.Data(), loaded.Size());
    EXPECT_TRUE(ResourceBankBuild(file)) << name;
  }
}

TEST(BankData, SurvivesDamage) {
  // What the build accepts is described, copied, and described again. This walks through names,
  // models, parts, groups and materials, so a bad count or reference that got through would be
  // followed here.
  ExpectSurvivesDamage(MakeBank(), ResourceBankBuild, [](void* data) {
    auto& bank = *static_cast<BankDataHeader*>(data);
    Describe(bank);
    Describe(*BankDataCompact(bank));
  });
}

}  // namespace
}  // namespace title
