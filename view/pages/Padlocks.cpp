/*
 * Plays the opening of padlocks laid over newly unlocked items. Add hangs a lock that waits, and
 * Update starts at most one waiting lock per call and then moves every started one according to
 * its age. Clear belongs before the Adds of a freshly built page, since it also sets the pause
 * before the first lock. Slots and locks are held weakly, so those of a closed page drop out, but
 * an item's `icon` and `reveal` are plain pointers that must live as long as its slot.
 */
#include "view/pages/Padlocks.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"
#include "view/pages/UnlockBox.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

// Seconds of a lock's age at which each movement ends, then between two locks, and before the first one.
constexpr float ShakeEnd = 0.2f, SwellEnd = 0.32f, FloatEnd = 0.78f, Interval = 0.16f, FirstDelay = 0.35f;

// How far `time` has come between the two, from 0 to 1: 0.26 between 0.2 and 0.32 gives 0.5.
// `from` and `to` must differ.
float InverseLerp(float time, float from, float to) {
  return Clamp01((time - from) / (to - from));
}

}  // namespace

void Padlocks::Clear() {
  locks.clear();
  nextStart = Engine::Now() + FirstDelay;
}

void Padlocks::Add(std::string key, Node& slot, const Item& item) {
  if (item.icon) item.icon->color = item.locked;
  for (Engine::Graphic* hidden : item.reveal) hidden->color.a = 0;
  Picture& lock = Draw(slot, "ui_lock", Centred(item.lockSize, item.lockSize));
  locks.push_back({std::move(key), slot, lock, item});
}

void Padlocks::Update(const Node* view) {
  StartNext(view);
  // After a long frame the movement goes on slowly instead of jumping to its end.
  const float dt = std::min(Engine::Delta(), 0.05f);
  // Backwards, because erasing shifts only the locks already handled.
  for (size_t i = locks.size(); i-- > 0;) {
    if (!Animate(locks[i], dt)) locks.erase(locks.begin() + std::ptrdiff_t(i));
  }
}

void Padlocks::StartNext(const Node* view) {
  const double now = Engine::Now();
  if (now < nextStart) return;
  for (Lock& it : locks) {
    const Node* slot = it.slot.Get();
    // Locks that are hidden or out of view keep waiting and do not hold up those behind them.
    // `nextStart` is left alone when none fits, so a lock scrolled into view later opens at once.
    if (it.age >= 0 || !slot || !slot->Visible()) continue;
    if (view && !view->Contains(slot->ScreenCentre())) continue;
    it.age = 0;
    nextStart = now + Interval;
    Snd::Play("Key", 0.35f, 1.5f, 0.05f);
    if (onSeen) onSeen(it.key);
    return;
  }
}

// Returns false when the lock has floated away, or its page has closed.
bool Padlocks::Animate(Lock& it, float dt) {
  Picture* lock = it.lock.Get();
  if (!lock || !it.slot.Get()) return false;
  if (it.age < 0) return true;
  // Comparing the ages before and after this step makes each change of picture, and the chime,
  // happen just once, in the frame that crosses the limit.
  const float before = it.age, t = it.age += dt;
  const auto show = [&](const char* sprite) {
    if (const Sprite* picture = Art::TryGet(sprite)) lock->sprite = picture;
  };
  if (t < ShakeEnd) {
    lock->angle = std::sin(70 * t) * 14 * (1 - 0.4f * t / ShakeEnd);
    return true;
  }
  if (before < ShakeEnd) show("ui_lock_1"), lock->angle = 0;
  if (t < SwellEnd) {
    const float size = 1 + 0.25f * InverseLerp(t, ShakeEnd, SwellEnd);
    lock->scale = {size, size};
    return true;
  }
  if (before < SwellEnd) {
    show("ui_unlock");
    lastNote = UnlockBox::PlayChime(lastNote, 0.4f);
    // `it` lies in the vector and is used again below, so this callback must not add or clear
    // locks.
    if (it.item.onOpened) it.item.onOpened();
  }
  // The icon lights up and hops faster than the lock leaves. At 0.55 s `gone` is 0.5 and `light`
  // already 1: the lock is at 1.125 of its size, 8.5 up and 0.75 opaque.
  const float gone = InverseLerp(t, SwellEnd, FloatEnd), light = InverseLerp(t, SwellEnd, 0.54f),
              hop = InverseLerp(t, SwellEnd, 0.62f);
  lock->scale = {1.25f - 0.25f * gone, 1.25f - 0.25f * gone};
  lock->pos = {10 * gone, 34 * gone * gone};
  lock->angle = -24 * gone;
  lock->color = {1, 1, 1, 1 - gone * gone};
  for (Engine::Graphic* hidden : it.item.reveal) hidden->color.a = light;
  if (Picture* icon = it.item.icon) {
    const float size = 1 + 0.16f * std::sin(Pi * hop);
    icon->color = Mix(it.item.locked, it.item.open, light);
    icon->scale = {size, size};
  }
  if (gone < 1) return true;
  lock->Destroy();
  return false;
}

}  // namespace Dravo::View
