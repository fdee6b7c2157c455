/*
 * Finds points and directions on a line of points by binary search over the running lengths that
 * Add stores.
 */
#include "sim/state/Track.h"

#include <algorithm>

namespace Dravo::Sim {

void Track::Add(Vec2 p) {
  const float step = pts.empty() ? 0 : Dist(pts.back(), p);
  // A piece without length would make Pos divide by zero.
  if (!pts.empty() && step < 0.001f) return;
  length += step;
  pts.push_back(p);
  at.push_back(length);
}

int Track::Seg(float& s) const {
  if (loop) {
    // On a loop of length 10, s = -3 becomes 7.
    s = std::fmod(s, length);
    if (s < 0) s += length;
  } else {
    s = Clamp(s, 0.f, length);
  }
  int lo = 0, hi = int(pts.size()) - 2;
  while (lo < hi) {
    // Rounds up: with hi at lo + 1, rounding down would give lo again and never end.
    const int mid = (lo + hi + 1) / 2;
    if (at[size_t(mid)] <= s) {
      lo = mid;
    } else {
      hi = mid - 1;
    }
  }
  return lo;
}

Vec2 Track::Pos(float s) const {
  const size_t i = size_t(Seg(s));
  const float t = Clamp01((s - at[i]) / (at[i + 1] - at[i]));
  return Lerp(pts[i], pts[i + 1], t);
}

Vec2 Track::Dir(float s) const {
  const size_t i = size_t(Seg(s));
  return Normalized(pts[i + 1] - pts[i]);
}

}  // namespace Dravo::Sim
