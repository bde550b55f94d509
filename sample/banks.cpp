#include "sample/data_block_writer.h"
#include "sample/model_bank_writer.h"
#include "sample/sample.h"
#include "sample/texture_writer.h"
#include "title/resources/resource_bank.h"

namespace sample {
namespace {

/// The title loads banks that have no models in the sample game.
const Step kUnusedBanks{"unused banks", [](Folder& game) {
                          for (guest::Ptr<const char>& name : title::resourceBankNames) {
                            if (!name) name = AddText("unused");
                          }
                          game.Write("bank/unused.mdl", MakeModelBank({}));
                          game.Write("bank/unused.tex", MakeTexturePackage({}));
                          game.Write("bank/names.bin", MakeIndexedBlock({}, true));
                        }};

}  // namespace
}  // namespace sample
