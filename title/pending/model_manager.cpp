#include "title/models/model_manager.h"

#include "title/models/model_bank_file.h"
#include "title/models/model_queries.h"

namespace title {

void ModelBankFileStart() {}
bool ModelBankFileReady() { return true; }
void ModelBankFileRelease() {}

void ModelManagerCreateTask(uint32_t) {}
uint32_t ModelCreate(uint32_t, const Vec3&, const Vec3&) { return 0; }
void ModelRemove(uint32_t) {}

}  // namespace title
