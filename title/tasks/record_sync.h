// Exchanges the tables of records with another machine.
#pragma once

namespace title {

void RecordSyncCreate();

}  // namespace title
