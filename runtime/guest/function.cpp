/*
 * Hands out guest addresses for host functions, four bytes apart from kFunctionsBegin, and fills
 * the table that leads back from address to function. Only the handing out takes the lock;
 * FunctionAt reads the table directly, where entries not yet given are zero and end in
 * ResolveIndirectFunction.
 */
#include "runtime/guest/function.h"

#include <sys/mman.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <unordered_map>

namespace guest {
namespace {

class Functions {
 public:
  Functions() {
    void* wanted = reinterpret_cast<void*>(kFunctionTable);
    constexpr size_t kSize = size_t{(kFunctionsEnd - kFunctionsBegin) / 4} * sizeof(HostFunction);
    void* table = mmap(wanted, kSize, PROT_READ | PROT_WRITE,
                       MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE | MAP_FIXED_NOREPLACE, -1, 0);
    // FunctionAt has the table's place compiled in, so a mapping elsewhere is useless. Kernels
    // that don't know MAP_FIXED_NOREPLACE may return one instead of failing.
    if (table != wanted) {
      std::fprintf(stderr, "Cannot reserve the title's function table: %s\n", std::strerror(errno));
      std::abort();
    }
    table_ = static_cast<HostFunction*>(table);
  }

  uint32_t AddressOf(HostFunction function) {
    std::lock_guard lock(mutex_);
    // A function stored again keeps its first address, which lets Fn compare functions by address.
    auto [entry, isNew] = addresses_.try_emplace(function, next_);
    if (isNew) {
      table_[(next_ - kFunctionsBegin) / 4] = function;
      next_ += 4;
    }
    return entry->second;
  }

 private:
  HostFunction* table_;
  std::mutex mutex_;
  std::unordered_map<HostFunction, uint32_t> addresses_;
  uint32_t next_ = kFunctionsBegin;
};

Functions& Table() {
  // Never destroyed, so functions can still be stored while static objects are torn down.
  static Functions& functions = *new Functions;
  return functions;
}

}  // namespace

uint32_t FunctionAddress(HostFunction function) { return Table().AddressOf(function); }

void ResolveIndirectFunction(uint32_t address) {
  std::fprintf(stderr, "Title: there is no function at 0x%08X\n", address);
  std::abort();
}

}  // namespace guest
