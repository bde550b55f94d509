// Turns records into a file of the title, as LoadedFile reads it: plain pointers become offsets.
//
//   FileWriter file;
//   file.Add(bank);
//   file.Add(models);
//   for (const Model& model : models) file.Add(model.vertices.get(), model.vertexCount);
//   game.Write("bank.bin", file.Finish());
//
// Records lie in the file in the order in which they were added, without gaps. Finish reads them: until then they may
// change, but must stay in memory. Texts need not be added: they follow the records.
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <ranges>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "title/engine/core/guest.h"
#include "title/engine/files/members.h"

namespace sample {

class FileWriter {
 public:
  /// `order` is that of the file's numbers.
  explicit FileWriter(std::endian order = std::endian::little) : order_(order) {}

  template <class T>
  void Add(const T* records, size_t count) {
    static_assert(std::has_unique_object_representations_v<T>, "a gap in the record: a member is missing");
    const uint32_t size = static_cast<uint32_t>(count * sizeof(T));
    blocks_.push_back({guest::GuestAddress(records), size, size_, base_, [this, count](std::byte* bytes) {
                         for (size_t i = 0; i < count; ++i) Convert(reinterpret_cast<T*>(bytes)[i]);
                       }});
    size_ += size;
  }
  template <class T>
  void Add(const T& record) {
    if constexpr (std::ranges::contiguous_range<T>) {
      Add(std::ranges::data(record), std::ranges::size(record));
    } else {
      Add(&record, 1);
    }
  }

  /// Offsets in records that are added from now on count from here; at first from the start of the file.
  void OffsetsFromHere() { base_ = size_; }
  uint32_t Size() const { return size_; }

  std::string Finish() {
    file_.assign(size_, '\0');
    for (const Block& block : blocks_) {
      if (!block.size) continue;
      std::vector<std::byte> records(block.size);
      std::memcpy(records.data(), guest::HostPointer(block.address), block.size);
      block_ = &block;
      block.convert(records.data());
      std::memcpy(&file_[block.place], records.data(), block.size);
    }
    return std::move(file_);
  }

 private:
  struct Block {
    uint32_t address, size;
    uint32_t place;  ///< in the file
    uint32_t base;   ///< what its offsets count from
    std::function<void(std::byte*)> convert;
  };

  template <class T>
  void Convert(T& member) {
    if constexpr (std::is_class_v<T>) {
      title::ForEachMember(member, [this](auto& inner) { Convert(inner); });
    } else {
      static_assert(sizeof(T) == 1, "a number of a file is u16, u32, f32 ...");
    }
  }
  template <class T>
  void Convert(guest::Big<T>& number) {
    if (order_ != std::endian::big) std::ranges::reverse(std::as_writable_bytes(std::span(&number, 1)));
  }
  template <class T>
  void Convert(guest::Ptr<T>& reference) {
    if (!reference) return;
    guest::u32 offset = PlaceOf(reference) - block_->base;
    Convert(offset);
    reference = guest::Ptr<T>::At(offset);
  }

  template <class T>
  uint32_t PlaceOf(guest::Ptr<T> reference) {
    const uint32_t address = reference.Address();
    for (const Block& block : blocks_) {
      if (address - block.address < block.size) return block.place + (address - block.address);
    }
    if constexpr (std::is_same_v<std::remove_const_t<T>, char>) return PlaceOfText(reference.get());
    throw std::logic_error("a record leads to one that the file doesn't hold");
  }
  uint32_t PlaceOfText(const char* text) {
    const auto [known, isNew] = texts_.try_emplace(text, static_cast<uint32_t>(file_.size()));
    if (isNew) file_.append(text).push_back('\0');
    return known->second;
  }

  const std::endian order_;
  uint32_t size_ = 0;
  uint32_t base_ = 0;
  std::vector<Block> blocks_;

  // While the file is being finished:
  std::string file_;
  const Block* block_ = nullptr;
  std::map<std::string, uint32_t> texts_;
};

}  // namespace sample
