// Walks through the members of a plain record in order, without a list of them: members can't be forgotten.
#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace title {
namespace members {

/// Stands for a value of whatever type a member has.
struct Any {
  template <class Member>
  operator Member() const;
};

template <class Record, size_t... I>
consteval bool TakesValues(std::index_sequence<I...>) {
  return requires { Record{(static_cast<void>(I), Any{})...}; };
}

/// How many values initialise the record: one for each member, and for each element of a member that is an array.
template <class Record, size_t Low = 1, size_t High = sizeof(Record)>
consteval size_t Count() {
  if constexpr (Low == High) {
    return Low;
  } else if constexpr (constexpr size_t middle = (Low + High + 1) / 2;
                       TakesValues<Record>(std::make_index_sequence<middle>{})) {
    return Count<Record, middle, High>();
  } else {
    return Count<Record, Low, middle - 1>();
  }
}

/// Given as the value of every member, it is asked for each member's type in turn, and so knows where the member lies.
template <class Visit>
struct Cursor {
  std::byte* next;
  Visit& visit;

  template <class Member>
  operator Member() {
    const size_t misfit = reinterpret_cast<uintptr_t>(next) % alignof(Member);
    if (misfit) next += alignof(Member) - misfit;
    visit(*reinterpret_cast<Member*>(next));
    next += sizeof(Member);
    return Member{};
  }
};

}  // namespace members

/// Calls `visit(member)` for each member; an array counts as its elements.
template <class Record, class Visit>
void ForEachMember(Record& record, Visit&& visit) {
  static_assert(std::is_aggregate_v<Record> && std::is_trivially_copyable_v<Record>, "only plain records");
  members::Cursor<Visit> cursor{reinterpret_cast<std::byte*>(&record), visit};
  [&]<size_t... I>(std::index_sequence<I...>) { static_cast<void>(Record{(static_cast<void>(I), cursor)...}); }
  (std::make_index_sequence<members::Count<Record>()>{});
}

}  // namespace title
