/*
 * Loads the file of texts for the player's language and hands them out by number.
 * StrTableLoadStart asks for the file, StrTableLoadPoll tells when it is there, and StrGetById
 * then returns pointers into the data that the request holds.
 */
#include "title/engine/text/strings.h"

#include "title/engine/core/system.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/found_file.h"
#include "title/engine/input/key_names.h"
#include "title/engine/text/string_table.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"

namespace title {
namespace {

// Where the texts of each language class lie.
const Constant<const char*> kFolders[] = {{0x82000FBF, ""}, {0x820023FC, "en/"}};
const Constant<const char*> kFile{0x820023D0, "text/strings.dat"};

constexpr int32_t kTexts = 818;

const FoundFile kFound{"the texts", StrTableConvert, ""};

FileRequest request;

// Looks for the usual name in the language's folder, then for the found file in that folder, then
// takes the found file itself. With no file found, the usual name is returned even if nothing is
// there.
String FindFile() {
  const String folder(kFolders[SysGetLanguageClass()]), usual = folder + static_cast<const char*>(kFile);
  const auto exists = [](const String& name) { return FileExists(FileResolvePath(name)); };
  if (exists(usual) || kFound.Path().empty()) return usual;
  const String translated = folder + kFound.Path();
  return exists(translated) ? translated : kFound.Path();
}

}  // namespace

bool StrTableConvert(LoadedFile& file) {
  file.SetBigEndian();
  // More texts are allowed, fewer are not: StrGetById checks numbers against kTexts alone.
  file.Require(file.FollowList(file.Start<Ptr<const char>>(), ListEnd::Zero).size() >= kTexts);
  return file.Intact();
}

void StrTableLoadStart() {
  if (request.GetData()) return;
  request.Load(FindFile(), kHeapMainTop,
               [](LoadedFile& file) { return StrTableConvert(file) ? LoadStep::Done : LoadStep::Damaged; });
}

bool StrTableLoadPoll() { return !request.GetData(); }

const char* StrGetById(int32_t id) {
  const auto texts = static_cast<const Ptr<const char>*>(request.GetData());
  if (!texts || id < 0 || id >= kTexts) return nullptr;
  // The first kButtonTexts texts exist twice, and the second set is for buttons that aren't
  // swapped.
  return texts[!SysGetButtonSwap() && id < kButtonTexts ? id + kButtonTexts : id];
}

void TextPrintById(int32_t id, const Constant<Format>& format) {
  // The text is an argument, not the format, so a percent sign in it is harmless.
  if (const char* text = StrGetById(id)) TextPrintf(format, NameKeys(text).c_str());
}

}  // namespace title
