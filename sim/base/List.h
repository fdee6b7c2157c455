#pragma once
#include <algorithm>
#include <cstddef>
#include <iterator>

namespace Dravo::Sim {

template <class List, class Item>
constexpr bool Has(const List& list, const Item& item) {
  return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

// Whether a table has one row for each value of an enumeration, in the same order. If it has no last
// value `Count`, pass the number of values.
template <class Row, size_t N, class Key>
constexpr bool InOrder(const Row (&rows)[N], Key Row::*key, size_t count = size_t(Key::Count)) {
  for (size_t i = 0; i < N; ++i) {
    if (rows[i].*key != Key(i)) return false;
  }
  return N == count;
}

}  // namespace Dravo::Sim
