#include "title/models/model_manager.h"

#include "title/models/model_bank_file.h"

namespace title {

void ModelBankFileStart() {}
bool ModelBankFileReady() { return true; }
void ModelBankFileRelease() {}

void ModelManagerCreateTask(uint32_t) {}

}  // namespace title
