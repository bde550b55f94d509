// Globals of the title that live in guest memory: records, and the tables and constants of its data.
#pragma once

#include <cstddef>
#include <iterator>
#include <new>
#include <source_location>
#include <type_traits>
#include <vector>

#include "runtime/guest/memory.h"
#include "runtime/guest/number.h"
#include "runtime/guest/pointer.h"
#include "runtime/guest/release.h"

namespace guest {

/// Room for a global without a place in the title's data.
void* AllocateStatic(size_t size, size_t alignment);
/// The place in the title's data, committed.
void* TitleData(uint32_t address, size_t size);
/// Where in the source a constant is declared.
using Declaration = std::source_location;
/// Puts the stand-in for a constant where the image will hold its value. Refuses a second, different one. Where that
/// place isn't known the stand-in stays the value.
const void* DeclareConstant(DataAddress where, const void* standIn, size_t size, const Declaration& declaration,
                            bool isText = false);
/// The same for a text whose address the image will hold. The stand-in itself lies outside the image.
const Ptr<const char>* DeclareNamedText(DataAddress where, const char* standIn, size_t size,
                                        const Declaration& declaration);
/// All those addresses, for whoever writes an image: it has to hold the texts too.
std::vector<Ptr<const char>*>& NamedTexts();

/// A global record or table. With an address, the image fills it when it is loaded.
template <class T>
class Static {
 public:
  Static() : object_(new (AllocateStatic(sizeof(T), alignof(T))) T{}) {}
  explicit Static(DataAddress address) : object_(static_cast<T*>(TitleData(address, sizeof(T)))) {}
  Static(const Static&) = delete;

  T& operator*() const { return *object_; }
  T* operator->() const { return object_; }
  T* operator&() const { return object_; }

 private:
  T* object_;
};

template <class T, size_t N>
class Static<T[N]> {
 public:
  Static() : elements_(static_cast<T*>(AllocateStatic(sizeof(T[N]), alignof(T)))) {
    for (size_t i = 0; i < N; ++i) new (elements_ + i) T{};
  }
  explicit Static(DataAddress address) : elements_(static_cast<T*>(TitleData(address, sizeof(T[N])))) {}
  Static(const Static&) = delete;

  template <class Index>
  T& operator[](Index index) const {
    return elements_[index];
  }
  operator T*() const { return elements_; }
  T* begin() const { return elements_; }
  T* end() const { return elements_ + N; }
  static constexpr size_t size() { return N; }

 private:
  T* elements_;
};

/// A value of the title's data: `const Constant<float> kFireInterval{0x82000F34, 2};`. Without a game it is the
/// stand-in given here.
template <class T>
class Constant {
  using Stored = std::conditional_t<std::is_arithmetic_v<T> && sizeof(T) != 1, Big<T>, T>;

 public:
  Constant(DataAddress address, const T& standIn, const Declaration& declaration = Declaration::current()) {
    const Stored stored = standIn;
    value_ = static_cast<const Stored*>(DeclareConstant(address, &stored, sizeof stored, declaration));
  }

  operator T() const { return *value_; }
  T operator+() const { return *value_; }
  const Stored* operator->() const { return value_; }

 private:
  const Stored* value_;
};

/// A text of the title's data.
template <>
class Constant<const char*> {
 public:
  template <size_t N>
  Constant(DataAddress address, const char (&standIn)[N], const Declaration& declaration = Declaration::current())
      : text_(static_cast<const char*>(DeclareConstant(address, standIn, N, declaration, true))) {}

  operator const char*() const { return text_; }

 private:
  const char* text_;
};

/// A text for `printf`: `const Constant<Format> kCount{0x820018C8, "%d"};`. The image's own holds only if it takes the
/// same arguments.
struct Format;

template <>
class Constant<Format> {
 public:
  template <size_t N>
  Constant(DataAddress address, const char (&standIn)[N], const Declaration& declaration = Declaration::current())
      : text_(address, standIn, declaration), standIn_(standIn) {}

  operator const char*() const { return TakeSameArguments(text_, standIn_) ? text_ : standIn_; }

 private:
  static bool TakeSameArguments(const char* format, const char* other);

  const Constant<const char*> text_;
  const char* standIn_;
};

/// A text that the title's data names by its address.
template <>
class Constant<Ptr<const char>> {
 public:
  template <size_t N>
  Constant(DataAddress address, const char (&standIn)[N], const Declaration& declaration = Declaration::current())
      : text_(DeclareNamedText(address, standIn, N, declaration)) {}

  operator const char*() const { return *text_; }

 private:
  const Ptr<const char>* text_;
};

}  // namespace guest
