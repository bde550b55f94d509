// Models that tests can draw as long as banks can't be loaded.
#pragma once

#include <map>

#include "title/resources/resource_bank.h"

namespace title {

/// A model with one part.
struct StandInModel {
  const BankModel* model;
  ModelListCache* lists;
  u32 vertexBuffer, indexBuffer;
};
extern std::map<int32_t, StandInModel> standInModels;  ///< by id

}  // namespace title
