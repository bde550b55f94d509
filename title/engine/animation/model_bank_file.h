// The file of all animated models. It stays loaded, and the stages share it.
#pragma once

#include "title/engine/animation/model_records.h"
#include "title/engine/core/containers.h"
#include "title/engine/files/loaded_file.h"

namespace title {

void ModelBankFileStart();
/// Whether it is loaded. To be asked in every frame until then.
bool ModelBankFileReady();
void ModelBankFileRelease();

/// Turns the file into records. False when it is damaged.
bool ModelBankConvert(LoadedFile& file);
/// Finds what the nodes draw, and measures the models by it: only by resources whose banks are loaded.
void ModelBankPrepare();
/// Null when there is no such model.
const ModelHeader* ModelBankFind(uint32_t number);

/// What a node blends: the resources with its name and a number. None when one of them is missing.
Vector<s32> ModelFramesOf(const ModelNode& node);

}  // namespace title
