/*
 * Reads the directory of a sound archive and tells where the bytes of its entries lie. Open begins
 * to load, and Step has to be called until the tables are there; then Read fills entries_, paths_
 * and ids_ and opens the tables of the groups. Entries are found by path, identifier, row or
 * group, and none before that. The pointers handed out point into entries_ or ids_, so they end
 * with the next Open.
 */
#include "title/engine/mixer/sound_archive.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "runtime/app/log.h"

namespace title {
namespace {

using Entry = SoundArchive::Entry;

constexpr uint32_t kFirstBytes = 2048;

// A missing column reads as 0, as it reads as empty text in Text, so archives may leave columns
// out.
uint64_t Number(const UtfTable& table, uint32_t row, std::string_view column) {
  const auto found = table.FindColumn(column);
  return found ? table.Number(row, *found) : 0;
}
std::string_view Text(const UtfTable& table, uint32_t row, std::string_view column) {
  const auto found = table.FindColumn(column);
  return found ? table.Text(row, *found) : std::string_view();
}
/// Of a row to another one, or 0.
int64_t Link(const UtfTable& table, int64_t row, uint32_t column) {
  // The table's number is taken as 32 bits with a sign: 0xFFFFFFFB is -5, a link to row 5 with a
  // minus.
  return static_cast<int32_t>(table.Number(static_cast<uint32_t>(row), column));
}

/// As paths are compared.
String Normal(std::string_view path) {
  // One slash at the start is dropped and only ASCII letters become small: "/Music/A.bin" gives
  // "music/a.bin". Both sides of a comparison must pass through here.
  if (path.starts_with('/') || path.starts_with('\\')) path.remove_prefix(1);
  String normal(path);
  for (char& character : normal) {
    if (character == '\\') character = '/';
    if (character >= 'A' && character <= 'Z') character += 'a' - 'A';
  }
  return normal;
}
String PathOf(const Entry& entry) {
  String path(entry.folder);
  if (!path.empty()) path += '/';
  return Normal(path += entry.name);
}

FilePlace PlaceOf(const String& path, uint64_t offset, uint32_t storedBytes, uint32_t bytes) {
  // An unpacked size of 0 marks bytes that are stored as they are: 900 of 900 give 0, while 600 of
  // 900 give 900.
  return {.path = path, .offset = offset, .bytes = storedBytes, .unpackedBytes = bytes == storedBytes ? 0 : bytes};
}

}  // namespace

void SoundArchive::Open(const String& path) {
  path_ = path;
  Clear();
  isLoading_ = FileExists(path);
  loadedBytes_ = kFirstBytes;
  if (isLoading_) file_.Load({.path = path, .bytes = loadedBytes_});
}

void SoundArchive::Clear() {
  entries_.clear();
  paths_.clear();
  ids_.clear();
  groups_.reset();
  members_.reset();
  attributes_.reset();
}

// Works in two passes, without waiting: the first bytes tell how large the whole table is, and if
// that is more than was loaded, the file is loaded again up to there. The second time the size is
// no larger than loadedBytes_, so the tables are read.
void SoundArchive::Step() {
  if (!isLoading_ || file_.Step() == SoundFile::State::Loading) return;
  const auto start = UtfTable::OpenStart(file_.Bytes());
  if (start && start->Size() > loadedBytes_) {
    loadedBytes_ = start->Size();
    file_.Load({.path = path_, .bytes = loadedBytes_});
    return;
  }
  // Copied before file_ is closed, since Read opens the archive's table on this copy.
  tables_.assign(file_.Bytes().begin(), file_.Bytes().end());
  if (!Read()) {
    rex::Log("sound").warn("{} is missing or damaged: nothing is found in it", path_);
    Clear();
  }
  file_.Close();
  isLoading_ = false;
}

// The first row of the outer table holds the other tables as data. False comes back only if the
// outer table doesn't open; inner ones that are missing are passed over. ReadFiles must run before
// ReadIds, which looks up the entries by their row.
bool SoundArchive::Read() {
  const auto archive = UtfTable::Open(tables_);
  if (!archive) return false;
  const auto open = [&](std::string_view column) -> std::optional<UtfTable> {
    const auto found = archive->FindColumn(column);
    const std::span<const uint8_t> data = found ? archive->Data(0, *found) : std::span<const uint8_t>();
    return UtfTable::Open(data);
  };
  const auto files = open("files"), ids = open("ids"), small = open("small"), large = open("large");
  groups_ = open("groups");
  members_ = open("members");
  attributes_ = open("attributes");

  const uint64_t start = Number(*archive, 0, "start");
  if (files) ReadFiles(*files, start);
  if (ids) {
    ReadIds(*ids);
    return true;
  }
  if (small) ReadNameless(*small);
  if (large) ReadNameless(*large);
  // They lie one behind the other, by their identifiers.
  const uint64_t alignment = std::max<uint64_t>(Number(*archive, 0, "alignment"), 1);
  uint64_t offset = start + Number(*archive, 0, "first");
  for (auto& [id, entry] : ids_) {
    entry.place.offset = offset;
    // The stored size is rounded up: with an alignment of 32, an entry of 100 bytes puts the next
    // one 128 further on. Small and large entries share ids_, so they are counted in one sequence.
    offset += (entry.place.bytes + alignment - 1) / alignment * alignment;
  }
  return true;
}

void SoundArchive::ReadFiles(const UtfTable& files, uint64_t start) {
  for (uint32_t row = 0; row < files.RowCount(); ++row) {
    const auto number = [&](std::string_view column) { return Number(files, row, column); };
    const auto stored = static_cast<uint32_t>(number("stored"));
    const Entry& entry = entries_.emplace_back(
        Entry{.folder = Text(files, row, "folder"),
              .name = Text(files, row, "name"),
              .id = static_cast<uint16_t>(number("id")),
              .text = Text(files, row, "text"),
              .value = stored ? static_cast<uint32_t>(number("value")) : 0,
              .place = PlaceOf(path_, start + number("offset"), stored, static_cast<uint32_t>(number("bytes")))});
    // Each row adds one entry to a list that was empty, so the row is also the index in entries_.
    // FindByIndex and the links of the groups rely on this too.
    paths_.emplace(PathOf(entry), row);
  }
}

void SoundArchive::ReadIds(const UtfTable& ids) {
  for (uint32_t row = 0; row < ids.RowCount(); ++row) {
    if (const Entry* entry = FindByIndex(static_cast<uint32_t>(ids.Number(row, 1)))) {
      // A copy, so FindById and FindByIndex return different pointers for the same file. Rows that
      // lead to no entry are skipped.
      ids_.emplace(static_cast<uint16_t>(ids.Number(row, 0)), *entry);
    }
  }
}

// Columns go by their place here: identifier, stored size, unpacked size, value. The offset stays
// 0 until Read has both tables and can add up the sizes.
void SoundArchive::ReadNameless(const UtfTable& files) {
  for (uint32_t row = 0; row < files.RowCount(); ++row) {
    const auto number = [&](uint32_t column) { return static_cast<uint32_t>(files.Number(row, column)); };
    const auto id = static_cast<uint16_t>(number(0));
    ids_.emplace(id,
                 Entry{.id = id, .value = number(1) ? number(3) : 0, .place = PlaceOf(path_, 0, number(1), number(2))});
  }
}

const Entry* SoundArchive::Find(std::string_view path) const {
  constexpr std::string_view kIdMark = "ID:";
  if (const size_t mark = path.find(kIdMark); mark != path.npos) {
    const String number(path.substr(mark + kIdMark.size()));
    char* end;
    // Base 0 takes decimal, hexadecimal and octal: "ID:16", "ID:0x10" and "ID:020" are the same.
    // Without a number, or with a negative one, the text is looked up as a path; an unknown
    // identifier finds nothing.
    const long id = std::strtol(number.c_str(), &end, 0);
    if (end != number.c_str() && id >= 0) return FindById(static_cast<uint16_t>(id));
  }
  const auto found = paths_.find(Normal(path));
  return found == paths_.end() ? nullptr : &entries_[found->second];
}

const Entry* SoundArchive::FindByIndex(uint32_t index) const {
  return index < entries_.size() ? &entries_[index] : nullptr;
}

const Entry* SoundArchive::FindById(uint16_t id) const {
  const auto found = ids_.find(id);
  return found == ids_.end() ? nullptr : &found->second;
}

const Entry* SoundArchive::FindInGroup(std::string_view group, std::string_view attribute,
                                       std::string_view path) const {
  const Vector<const Entry*> list = ListGroup(group, attribute);
  // Without a path the answer must be clear, so the group has to list exactly one entry.
  if (path.empty()) return list.size() == 1 ? list.front() : nullptr;
  const auto found = std::ranges::find(list, Normal(path), [](const Entry* entry) { return PathOf(*entry); });
  return found == list.end() ? nullptr : *found;
}

const Entry* SoundArchive::FindInGroup(std::string_view group, std::string_view attribute, uint16_t id) const {
  const Vector<const Entry*> list = ListGroup(group, attribute);
  const auto found = std::ranges::find(list, id, &Entry::id);
  return found == list.end() ? nullptr : *found;
}

// A group's row has its name, the next one beside it, and what is in it: with a minus the first group, else the first
// of its lists. A list's row leads to the next list, if there is one right behind it, and with a minus to its first
// member; a member's to the next one, and to its entry.

std::optional<int64_t> SoundArchive::FindGroup(std::string_view path) const {
  // Row 0 is the root, which an empty path means. Each name is sought among the groups inside the
  // last one found; an empty name, as in "a//b" or "a/", finds nothing. The caller makes sure that
  // groups_ is there.
  int64_t group = 0;
  while (!path.empty()) {
    if (path.starts_with('/')) path.remove_prefix(1);
    const std::string_view name = path.substr(0, path.find('/'));
    path.remove_prefix(name.size());
    if (name.empty()) return {};

    int64_t inside = -Link(*groups_, group, 2);
    // The count of rows limits the walk, so that links in a circle come to an end.
    for (uint32_t i = 0; inside > 0 && Normal(groups_->Text(static_cast<uint32_t>(inside), 0)) != Normal(name); ++i) {
      inside = i < groups_->RowCount() ? Link(*groups_, inside, 1) : 0;
    }
    if (inside <= 0) return {};
    group = inside;
    if (Link(*groups_, group, 2) >= 0) break;  // there are no groups in it
  }
  return group;
}

Vector<const Entry*> SoundArchive::ListGroup(std::string_view path, std::string_view attribute) const {
  Vector<const Entry*> list;
  if (!groups_ || !members_) return list;
  const auto top = FindGroup(path);
  if (!top) return list;
  std::optional<uint32_t> wanted;
  if (!attribute.empty()) {
    for (uint32_t row = 0; attributes_ && row < attributes_->RowCount() && !wanted; ++row) {
      // Members hold the row of their attribute, not its name. An unknown name gives an empty
      // list, and no name lets every member through.
      if (Text(*attributes_, row, "name") == attribute) wanted = row;
    }
    if (!wanted) return list;
  }

  int64_t steps = int64_t{groups_->RowCount()} + members_->RowCount();  // a damaged archive may lead in a circle
  // Adds the members of one list and of those behind it. A list's link only tells whether another
  // follows; that one is simply the next row.
  const auto addMembers = [&](int64_t head) {
    do {
      for (int64_t member = -Link(*members_, head, 2); member > 0 && steps > 0;
           member = Link(*members_, member, 1), --steps) {
        const Entry* entry = FindByIndex(static_cast<uint32_t>(std::abs(Link(*members_, member, 2))));
        if (entry && (!wanted || members_->Number(static_cast<uint32_t>(member), 0) == *wanted)) list.push_back(entry);
      }
    } while (Link(*members_, head++, 1) > 0 && --steps > 0);
  };
  Vector<int64_t> open{*top};
  for (; !open.empty() && steps > 0; --steps) {
    const int64_t group = open.back();
    open.pop_back();
    const int64_t next = Link(*groups_, group, 1), inside = Link(*groups_, group, 2);
    // The siblings of the group that was asked for don't belong to it. Those of a group inside are
    // pushed before its own content, which is thus taken first and keeps the archive's order.
    if (group != *top && next > 0) open.push_back(next);
    if (inside < 0) {
      open.push_back(-inside);
    } else {
      addMembers(inside);
    }
  }
  return list;
}

FilePlace SoundArchive::Locate(std::string_view path) const {
  if (const Entry* entry = Find(path)) return entry->place;
  // What the archive doesn't have is taken for a file in the same folder: "c.bin" beside "a/b.bin"
  // is "a/c.bin". With no folder in path_, npos + 1 is 0 and the path stays as it is.
  String beside = path_.substr(0, path_.find_last_of("\\/") + 1);
  return {.path = beside.append(path)};
}

}  // namespace title
