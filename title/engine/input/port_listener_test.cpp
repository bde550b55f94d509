/*
 * Registers callbacks that append their context's letter to a string, which then shows who was
 * called and in what order.
 */
#include "title/engine/input/port_listener.h"

#include <gtest/gtest.h>

#include <string>

namespace title {
namespace {

std::string told;

void Note(void* context, const void*) { told += static_cast<const char*>(context); }
// Removes itself while the listeners are being told, which must not make the one after it miss its
// turn.
void Leave(void* context, const void* event) {
  Note(context, event);
  PortListenerRemove(0, Leave, context);
}

TEST(PortListeners, AreToldInTheirOrder) {
  static char a[] = "a", b[] = "b", c[] = "c", d[] = "d";
  PortListenerInit();
  EXPECT_TRUE(PortListenerAdd(0, Note, a));
  EXPECT_TRUE(PortListenerAdd(0, Leave, b));
  EXPECT_TRUE(PortListenerAdd(1, Note, c));
  EXPECT_TRUE(PortListenerAdd(0, Note, d));
  EXPECT_FALSE(PortListenerAdd(0, Note, a));
  EXPECT_FALSE(PortListenerAdd(3, Note, a));
  EXPECT_FALSE(PortListenerRemove(1, Note, a));
  // The first round gives "abd" and the second "ad", as Leave has gone; c listens to channel 1.
  for (int i = 0; i < 2; ++i) PadPortNotify(0, nullptr);
  EXPECT_EQ(told, "abdad");

  PortListenerShutdown();
  PadPortNotify(0, nullptr);
  EXPECT_FALSE(PortListenerAdd(0, Note, a));
  EXPECT_EQ(told, "abdad");
}

}  // namespace
}  // namespace title
