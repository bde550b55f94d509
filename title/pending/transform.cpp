#include <initializer_list>

#include "title/families/render_passes.h"
#include "title/transform/image_bank.h"
#include "title/transform/system_load.h"

namespace title {

void SysLoadTaskCreate() {
  for (const int bank : {2, 3, 7}) ImageBankLoad(bank);
  for (const int pass : {kBackdropPass, kElementsPass}) BrmvSetFlag(pass, true);
}
void SysSharedDataRelease() {}

}  // namespace title
