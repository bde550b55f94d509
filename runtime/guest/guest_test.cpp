/*
 * Checks the guest types against real guest memory: byte order, pointers, callbacks, constants
 * that live in the title's image, and page allocation. The death tests match the message as well,
 * so a wrong access must fail for the expected reason.
 */
#include "runtime/guest/guest.h"

#include <gtest/gtest.h>

#include <cstring>

namespace guest {
namespace {

struct Node {
  u32 flags;
  f32 weight;
  s16 small;
  u8 bytes[2];
  Ptr<Node> next;
  Fn<int(void* work, int step)> update;
};
// Pointers and callbacks take four bytes in a record, not the host's eight.
static_assert(sizeof(Node) == 20);

struct Work {
  int total;
};
int AddStep(Work* work, int step) { return work->total += step; }

const Constant<float> kRate{0x82000F34, 2};
const Constant<const char*> kLabel{0x82001248, "loop_e"};
Static<Node> head;
Static<Node[4]> table{0x82540E20};

TEST(Guest, NumbersAreStoredBigEndian) {
  Node node{};
  node.flags = 0x01020304;
  node.flags |= 0x80000000;
  node.weight = 1.5f;
  node.weight *= 2;
  node.small = -2;
  node.small++;
  // 0x01020304 with the top bit set begins with 0x81, 3.0f is 0x40400000, and -1 is 0xFFFF.
  const uint8_t expected[] = {0x81, 2, 3, 4, 0x40, 0x40, 0, 0, 0xFF, 0xFF};
  EXPECT_EQ(std::memcmp(&node, expected, sizeof expected), 0);
  EXPECT_EQ(node.small, -1);
  EXPECT_EQ(node.weight + node.flags * 0.f, 3.f);
}

TEST(Guest, PointersNameLocalsGlobalsAndTables) {
  Node local{};
  head->next = &local;
  local.next = &table[3];
  table[3].flags = 7;
  EXPECT_EQ(head->next->next->flags, 7u);
  // Node is 20 bytes, so the fourth entry lies at 0x82540E5C.
  EXPECT_EQ(local.next.Address(), 0x82540E20 + 3 * sizeof(Node));
  EXPECT_FALSE(table[3].next);
}

TEST(Guest, StrayPointersFailAtThePlace) {
  static int outside;
  EXPECT_DEATH(Ptr<int>{&outside}, "outside guest memory");
  EXPECT_DEATH(head->next->flags = 1, "null");
  // Address 0 minus kFunctionsBegin wraps to 0x7F800000, far beyond the table, so FunctionAt
  // reports it without reading an entry.
  EXPECT_DEATH(head->update(nullptr, 1), "no function at 0x00000000");
}

TEST(Guest, CallbacksTakeTheirOwnWorkType) {
  Work work{40};
  Node node{};
  node.update = AddStep;
  EXPECT_EQ(node.update(&work, 2), 42);
  // Both sides hold the address that AddStep was given once.
  EXPECT_EQ(node.update, (Fn<int(void*, int)>{AddStep}));
}

TEST(Guest, ConstantsStandWhereTheImageHoldsThem) {
  EXPECT_EQ(kRate, 2.f);
  EXPECT_STREQ(kLabel, "loop_e");
  *static_cast<f32*>(HostPointer(0x82000F34)) = 3;
  // The constant is read from the image's memory each time, so a change there shows.
  EXPECT_EQ(kRate, 3.f);
  *static_cast<f32*>(HostPointer(0x82000F34)) = 2;
  EXPECT_DEATH((Constant<float>{0x82000F34, 5}), "guest_test.cpp.*guest_test.cpp.*disagree");
}

TEST(Guest, FormatsOfTheImageHoldIfTheyTakeTheSameArguments) {
  const Constant<Format> time{0x82000F40, "%d.%03d %s %-*c %% %5.1f"};
  // The first format differs in text but takes the same arguments in the same order. The others
  // fail by an extra width argument, a lone percent sign, a string for a number, a long for an
  // int, %n, or no arguments at all.
  for (const auto& [image, holds] : {std::pair{"%u:%02x %s%*d%g", true},
                                     {"%d.%03d %s %-*c %.*f", false},
                                     {"%d.%03d %s %-*c %", false},
                                     {"%s.%03d %s %-*c %f", false},
                                     {"%ld.%03d %s %-*c %f", false},
                                     {"%d%d%s%*d%f%n", false},
                                     {"", false}}) {
    std::strcpy(static_cast<char*>(HostPointer(0x82000F40)), image);
    EXPECT_EQ(std::string(time) == image, holds) << image;
  }
}

TEST(Guest, RegionsHandOutPagesWithGapsBetweenThem) {
  // 16 pages. The first block takes three and the page behind it, 0x30003000, stays unmapped as
  // its gap.
  Region region(0x30000000, 0x30010000);
  auto* first = static_cast<char*>(region.Allocate(10000));
  EXPECT_EQ(GuestAddress(first), 0x30000000u);
  EXPECT_EQ(GuestAddress(region.Allocate(4096, 0x8000)), 0x30008000u);
  // Between the two blocks only 0x30004000 to 0x30006FFF is left once the gaps are kept, and from
  // 0x3000A000 to the end there are 0x6000 bytes, so 0x7000 fit nowhere.
  EXPECT_EQ(region.Allocate(0x7000), nullptr);
  EXPECT_EQ(GuestAddress(region.Allocate(0x6000)), 0x3000A000u);
  EXPECT_DEATH(first[3 * 4096] = 1, "unmapped guest address");
  EXPECT_EQ(GuestAddress(region.Allocate(0x3000)), 0x30004000u);
  first[0] = 7;
  region.Free(first);
  EXPECT_DEATH(first[0] = 1, "unmapped guest address");
  // Freed pages come back zeroed: the 7 written above is gone.
  EXPECT_EQ(static_cast<char*>(region.Allocate(4096))[0], 0);
}

}  // namespace
}  // namespace guest
