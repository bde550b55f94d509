#include "title/core/application.h"

namespace title {

int TitleMain() { return 0; }

}  // namespace title
