#include "title/tasks/flow_controller.h"

#include <set>
#include <string>

#include "title/core/memory.h"
#include "title/resources/resource_bank.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/task_manager.h"
#include "title/transform/image_bank.h"
#include "title/ui2d/sprite_bank.h"

namespace title {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

/// What the title holds: the blocks of its heaps, and the banks in use.
struct Possessions {
};

class FlowController : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
  }
};

}  // namespace
}  // namespace title
