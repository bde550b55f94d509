/*
 * Holds an empty list of models and answers so that nothing has to wait: the bank file is ready at
 * once, ModelCreate gives 0 and ModelFind gives null.
 */
#include "title/models/model_manager.h"

#include "title/models/model_bank_file.h"
#include "title/models/model_records.h"

namespace title {

void ModelBankFileStart() {}
bool ModelBankFileReady() { return true; }
void ModelBankFileRelease() {}

void ModelManagerCreateTask(uint32_t) {}
uint32_t ModelCreate(uint32_t, const Vec3&, const Vec3&) { return 0; }
void ModelRemove(uint32_t) {}

List<ModelInstance>& ModelInstances() {
  // Allocated on first use and never deleted, so the reference stays valid even while other static
  // objects are destroyed at exit.
  static List<ModelInstance>& none = *new List<ModelInstance>;
  return none;
}
ModelInstance* ModelFind(uint32_t) { return nullptr; }
void ModelTreeBuild(ModelInstance&, const ModelTransform&) {}
void ModelRecordTreeDraw(const ModelRecord&, float) {}

}  // namespace title
