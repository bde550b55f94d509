// The file of all models, from which each stage takes its own.
#pragma once

namespace title {

void ModelBankFileStart();
/// Whether it is loaded. To be asked in every frame until then.
bool ModelBankFileReady();
void ModelBankFileRelease();

}  // namespace title
