#pragma once
#include <algorithm>
#include <vector>

// The middle value of all in order; it sorts them only as far as it needs to.
template <class T>
T Median(std::vector<T>& all) {
  const auto middle = all.begin() + long(all.size() / 2);
  std::nth_element(all.begin(), middle, all.end());
  return *middle;
}
