/*
 * Accepts program and resource set requests without acting on them.
 */
#include "title/resources/program_selection.h"

namespace title {

void ProgramSelectReset() {}
void ResourceSetsBuild() {}
void ResourceSetSelectByName(std::string_view) {}

}  // namespace title
