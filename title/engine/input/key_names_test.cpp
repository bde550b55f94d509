/*
 * Checks NameKeys against the keybind settings, with a key set, changed and emptied.
 */
#include "title/engine/input/key_names.h"

#include <gtest/gtest.h>

#include "runtime/app/cvar.h"

namespace title {
namespace {

TEST(KeyNames, AreThoseThatAreSet) {
  const std::string before = *rex::cvar::GetFlagByName("keybind_a");
  EXPECT_EQ(NameKeys("Gun: {a}, up: {lstick_up}."), "Gun: " + before + ", up: Up.");
  rex::cvar::SetFlagByName("keybind_a", "Space");
  EXPECT_EQ(NameKeys("{a}"), "Space");
  rex::cvar::SetFlagByName("keybind_a", "");
  // An empty key, an unknown control and an unclosed brace all leave the text alone.
  EXPECT_EQ(NameKeys("{a} {wings} {a"), "{a} {wings} {a");
  EXPECT_EQ(NameKeys("A/{a} Confirm  Up/{lstick_up}"), "A Confirm  Up/Up");
  // The settings are global, so the old key is put back for other tests.
  rex::cvar::SetFlagByName("keybind_a", before);
}

}  // namespace
}  // namespace title
