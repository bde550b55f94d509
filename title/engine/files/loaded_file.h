// Turns a file that was loaded whole into records, in place: numbers become the title's, offsets become pointers.
//
// A converter says what leads where; the records' own members say the rest:
//
//   bool ConvertBank(LoadedFile& file) {
//     const Bank& bank = file.Header<Bank>();
//     for (const Model* model : file.FollowEach(bank.models, ListEnd::Zero)) {  // a list of references
//       file.Follow(model->vertices, model->vertexCount);
//       if (!file.HasFollowed(model->path)) file.FollowList(model->path, ListEnd::MinusOne);  // others share it
//     }
//     file.FollowMixedList(bank.script, ListEnd::MinusOne, [&](Event& event) {  // each has its own size
//       if (event.kind == kSpeak) file.Follow(Ptr<Speech>::At(GuestAddress(&event + 1)));  // behind the event
//       return event.size;
//     });
//     return file.Intact();
//   }
//
// Files are little-endian unless the converter starts with SetBigEndian(). Whatever a file holds, the converter ends
// and stays inside it; the records are sound once Intact() has said so. ExpectSurvivesDamage() tests that.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "title/engine/core/guest.h"
#include "title/engine/files/members.h"

namespace title {

/// What the first word of the element behind a list's last one holds.
enum class ListEnd : uint8_t { Zero = 0x00, MinusOne = 0xFF };

class LoadedFile {
 public:
  LoadedFile(std::string_view name, void* data, uint32_t size);

  void SetBigEndian() { isBigEndian_ = true; }
  bool IsBigEndian() const { return isBigEndian_; }  ///< for tests, which damage numbers

  std::span<const uint8_t> Bytes() const { return {Start<uint8_t>().get(), end_ - begin_}; }
  /// Whether the file's first number is this one. Converts nothing.
  bool StartsWith(uint32_t number) const;
  /// The record at the start of the file.
  template <class T>
  T& Header() {
    T* header = Follow(Start<T>());
    return header ? *header : Blank<T>();
  }
  /// For `Follow` and `FollowList`: what the file starts with.
  template <class T>
  Ptr<T> Start() const {
    return Ptr<T>::At(begin_);
  }

  /// Converts the record that a reference leads to. Null when it leads nowhere.
  template <class T>
  T* Follow(Ptr<T> reference) {
    return reference ? Follow(reference, 1).data() : nullptr;
  }
  /// The same for `count` records in a row: none when it is 0 or less.
  template <class T>
  std::span<T> Follow(Ptr<T> reference, int64_t count) {
    static_assert(std::has_unique_object_representations_v<T>, "a gap in the record: a member is missing");
    if (!Claim<T>(reference.Address(), count)) return {};
    std::span<T> records(reference.get(), static_cast<size_t>(count));
    for (T& record : records) Convert(record);
    return records;
  }
  /// The same for records in a row up to the list's end, which isn't part of the result.
  template <class T>
  std::span<T> FollowList(Ptr<T> reference, ListEnd end) {
    size_t count = 0;
    FollowMixedList(reference, end, [&count](T&) { return ++count, sizeof(T); });
    return damage_.empty() ? std::span(reference.get(), count) : std::span<T>();
  }
  /// The same for what the references in a list lead to.
  template <class T>
  std::vector<T*> FollowEach(Ptr<Ptr<T>> list, ListEnd end) {
    std::vector<T*> records;
    for (const Ptr<T>& reference : FollowList(list, end)) {
      if (T* record = Follow(reference)) records.push_back(record);
    }
    return records;
  }

  /// For records of different sizes in a row: converts what they have in common, and `follow(record)` the rest. It
  /// returns the size of all of the record.
  template <class T, class Follower>
  void FollowMixedList(Ptr<T> reference, ListEnd end, const Follower& follow) {
    constexpr uint32_t kEndSize = std::min<uint32_t>(sizeof(T), 4);
    constexpr Kind kEndKind = sizeof(T) == kEndSize ? &kKindOf<T> : nullptr;  // many short lists are then one range
    if (!reference) return;
    for (uint32_t next = reference.Address(); !ClaimListEnd(next, kEndSize, end, kEndKind, &kKindOf<T>);) {
      T* const record = Follow(Ptr<T>::At(next));
      if (!record) return;
      const uint64_t size = follow(*record);
      if (size < sizeof(T) || size > end_ - next) return Refuse("a record's size is out of its range", next);
      next += static_cast<uint32_t>(size);
    }
  }

  /// Whether the records that this leads to were converted before, for what several references may share.
  template <class T>
  bool HasFollowed(Ptr<T> reference) const {
    constexpr Kind kKind = &kKindOf<std::remove_const_t<T>>;
    return LeadsToRecord(reference.Address(), kKind) || LeadsToEmptyList(reference.Address(), kKind);
  }
  /// Converted copies of records that hold only numbers, for formats that put them at any address.
  template <class T>
  std::vector<T> Copy(Ptr<const void> place, int64_t count) {
    if (!Claim(place.Address(), count, sizeof(T), &kKindOf<T>)) return {};
    std::vector<T> copies(static_cast<size_t>(count));
    std::memcpy(copies.data(), place, copies.size() * sizeof(T));
    for (T& copy : copies) Convert(copy);
    return copies;
  }
  /// Zeros when it isn't there.
  template <class T>
  T Copy(Ptr<const void> place) {
    const std::vector<T> copies = Copy<T>(place, 1);
    return copies.empty() ? T{} : copies.front();
  }
  /// For bytes that need no converting: those from `place` to the end of the file. Others may lead to the same.
  std::span<const uint8_t> BytesFrom(Ptr<const void> place);
  /// For a reference that isn't followed, because others lead to the same record: it leads to one in the end.
  template <class T>
  void Link(Ptr<T> reference) {
    if (reference) links_.push_back({reference.Address(), &kKindOf<std::remove_const_t<T>>});
  }
  /// For references whose target depends on the kind of their record.
  template <class T>
  static Ptr<T> As(Ptr<void> reference) {
    return Ptr<T>::At(reference.Address());
  }

  /// Offsets in the records converted from now on count from here; at first from the start of the file.
  void OffsetsFrom(Ptr<const void> place) { base_ = place.Address(); }
  /// What the format demands beyond that.
  void Require(bool holds) {
    if (!holds) Refuse("a value is out of its range", begin_);
  }

  /// Whether all of it holds together: every reference to a type leads to a record of it that was converted, once, and
  /// every text ends. Logs what doesn't.
  bool Intact();

 private:
  /// Says apart the types of records.
  using Kind = const void*;
  template <class T>
  static constexpr char kKindOf = 0;

  struct Range {
    uint32_t end;
    uint32_t recordSize;
    Kind kind;
  };
  struct Reference {
    uint32_t place;
    Kind kind;
  };

  template <class T>
  bool Claim(uint32_t address, int64_t count) {
    static_assert(alignof(T) == 1, "files hold records at any address");
    return Claim(address, count, sizeof(T), &kKindOf<T>);
  }
  bool Claim(uint32_t address, int64_t count, uint32_t recordSize, Kind kind);
  bool ClaimListEnd(uint32_t address, uint32_t size, ListEnd end, Kind endKind, Kind kind);
  std::map<uint32_t, Range>::const_iterator FindClaim(uint32_t address) const;
  bool LeadsToRecord(uint32_t address, Kind kind) const;
  bool LeadsToEmptyList(uint32_t address, Kind kind) const { return empty_.contains({address, kind}); }
  bool LeadsToText(uint32_t address) const;
  void Refuse(const char* reason, uint32_t address);

  template <class T>
  void Convert(T& member) {
    if constexpr (std::is_class_v<T>) {
      ForEachMember(member, [this](auto& inner) { this->Convert(inner); });
    } else {
      static_assert(sizeof(T) == 1, "a number of a file is u16, u32, f32 ...");
    }
  }
  template <class T>
  void Convert(Big<T>& number) {
    // As an integer: a float may change on the way.
    using Bits = std::conditional_t<sizeof(T) == 2, uint16_t, std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>;
    auto& bits = reinterpret_cast<Big<Bits>&>(number);
    if (!isBigEndian_) bits = SwapBytes(+bits);
  }
  template <class T>
  void Convert(Ptr<T>& reference) {
    u32 offset = reference.Address();
    Convert(offset);
    reference = Ptr<T>::At(offset ? base_ + offset : 0);
    if constexpr (!std::is_void_v<T>) {  // the others count where they are followed
      if (reference) references_.push_back({GuestAddress(&reference), &kKindOf<std::remove_const_t<T>>});
    }
  }

  /// What converters see in place of a header that isn't there: zeros.
  template <class T>
  static T& Blank() {
    static Static<T> blank;
    return *blank = T{};
  }

  const std::string name_;
  const uint32_t begin_, end_;
  bool isBigEndian_ = false;
  uint32_t base_;
  std::map<uint32_t, Range> claims_;  ///< what was converted, by its first byte; neighbours of one kind are one range
  std::set<std::pair<uint32_t, Kind>> empty_;  ///< where lists end: references may lead there though no record begins
  std::vector<Reference> references_;
  std::vector<std::pair<uint32_t, Kind>> links_;
  std::string damage_;
};

}  // namespace title
