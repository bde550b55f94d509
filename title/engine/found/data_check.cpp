#include "title/engine/found/data_check.h"

#include <vector>

#include "runtime/app/log.h"

namespace title {
namespace {

std::vector<void (*)()>& Checks() {
  static std::vector<void (*)()> checks;
  return checks;
}

const Static<char> kNoText;
int strays = 0;

}  // namespace

DataCheck::DataCheck(void (*check)()) { Checks().push_back(check); }

void DataCheck::Run() {
  int all = 0;
  do {  // what is left out may lie in what was whole before
    strays = 0;
    for (void (*const check)() : Checks()) check();
    for (const Ptr<const char>* const text : guest::NamedTexts()) {
      if (DataAt(Ptr<const Ptr<const char>>(text))) KeepText(*text);  // others stand in for what has no known place
    }
    all += strays;
  } while (strays);
  if (all) rex::Log("files").warn("default.xex is damaged: {} of its pointers lead nowhere", all);
}

bool DataKeep(const Ptr<const void>& place, bool isThere) {
  if (!place.Address() || isThere) return place.Address();
  const_cast<Ptr<const void>&>(place) = nullptr;
  ++strays;
  return false;
}

void KeepText(const Ptr<const char>& text) {
  const bool isText = !text.Address() || text.get() == &kNoText || KeepRecords(text);
  if (!isText) const_cast<Ptr<const char>&>(text) = &kNoText;
}

}  // namespace title
