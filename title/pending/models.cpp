#include "title/models/model_bank_file.h"
#include "title/models/stage_data.h"

namespace title {

void ModelBankFileStart() {}
bool ModelBankFileReady() { return true; }
void ModelBankFileRelease() {}

bool StageLoadedGet() { return true; }

}  // namespace title
