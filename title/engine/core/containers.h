// The standard containers on the title's memory. Their elements lie in guest memory, so records can point to them.
#pragma once

#include <deque>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "title/engine/core/memory.h"

namespace title {

/// Storage of containers. Small blocks are kept for the next container, so that most calls never reach the heap.
void* MemContainerAlloc(size_t size);
void MemContainerFree(void* block, size_t size);

template <class T>
struct ContainerAllocator {
  using value_type = T;

  ContainerAllocator() = default;
  template <class U>
  ContainerAllocator(const ContainerAllocator<U>&) {}

  T* allocate(size_t count) { return static_cast<T*>(MemContainerAlloc(count * sizeof(T))); }
  void deallocate(T* block, size_t count) { MemContainerFree(block, count * sizeof(T)); }
  bool operator==(const ContainerAllocator&) const { return true; }
};

template <class T>
using Vector = std::vector<T, ContainerAllocator<T>>;
template <class T>
using Deque = std::deque<T, ContainerAllocator<T>>;
template <class T>
using List = std::list<T, ContainerAllocator<T>>;
template <class Key, class Value, class Less = std::less<>>
using Map = std::map<Key, Value, Less, ContainerAllocator<std::pair<const Key, Value>>>;
template <class Key, class Value, class Less = std::less<>>
using MultiMap = std::multimap<Key, Value, Less, ContainerAllocator<std::pair<const Key, Value>>>;
template <class Key, class Less = std::less<>>
using Set = std::set<Key, Less, ContainerAllocator<Key>>;
using String = std::basic_string<char, std::char_traits<char>, ContainerAllocator<char>>;
using WString = std::basic_string<char16_t, std::char_traits<char16_t>, ContainerAllocator<char16_t>>;

struct MemDeleter {
  template <class T>
  void operator()(T* object) const {
    MemDelete(object);
  }
};
/// Owns an object that MemNew made: `UniquePtr<Screen> screen{MemNew<Screen>(...)};`
template <class T>
using UniquePtr = std::unique_ptr<T, MemDeleter>;

}  // namespace title
