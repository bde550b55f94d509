#include "title/transform/matrix_stack.h"

namespace title {

Matrix MatrixStore() { return Matrix::Identity(); }

}  // namespace title
