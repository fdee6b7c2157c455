#pragma once
#include <algorithm>
#include <iterator>

namespace Dravo::Sim {

template <class List, class Item>
constexpr bool Has(const List& list, const Item& item) {
  return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

}  // namespace Dravo::Sim
