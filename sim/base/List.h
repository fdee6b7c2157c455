#pragma once
#include <algorithm>
#include <cstddef>
#include <iterator>

namespace Dravo::Sim {

template <class List, class Item>
constexpr bool Has(const List& list, const Item& item) {
  return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

// Whether a table has a row for each value of the enumeration that it is read by, in the same order. The enumeration's
// last value is its `Count`.
template <class Row, size_t N, class Key>
constexpr bool InOrder(const Row (&rows)[N], Key Row::*key) {
  for (size_t i = 0; i < N; ++i) {
    if (rows[i].*key != Key(i)) return false;
  }
  return N == size_t(Key::Count);
}

}  // namespace Dravo::Sim
