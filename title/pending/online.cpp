#include "title/online/options_record.h"

namespace title {
namespace {

OptionsRecord options{};

}  // namespace

const OptionsRecord& OptGetRecord() { return options; }
void OptSetRecord(const OptionsRecord& record) { options = record; }

}  // namespace title
