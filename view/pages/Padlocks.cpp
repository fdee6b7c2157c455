#include "view/pages/Padlocks.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "view/base/Snd.h"
#include "view/pages/UnlockBox.h"

namespace Dravo::View {

using namespace UiKit;

namespace {

constexpr float Shaken = 0.2f, Lifted = 0.32f, Gone = 0.78f, Every = 0.16f, LeadIn = 0.35f;  // seconds

// How much of the way from one moment to another has passed.
float Between(float time, float from, float to) {
  return Clamp01((time - from) / (to - from));
}

}  // namespace

void Padlocks::Clear() {
  locks.clear();
  nextAt = Engine::Now() + LeadIn;
}

void Padlocks::Add(std::string key, Node& slot, const Look& look) {
  if (look.icon) look.icon->color = look.locked;
  for (Engine::Graphic* hidden : look.reveal) hidden->color.a = 0;
  Picture& lock = Draw(slot, "ui_lock", Centred(look.size, look.size));
  locks.push_back({std::move(key), slot, lock, look});
}

void Padlocks::Update(const Node* view) {
  Start(view);
  const float dt = std::min(Engine::Delta(), 0.05f);
  for (size_t i = locks.size(); i-- > 0;) {
    if (!Advance(locks[i], dt)) locks.erase(locks.begin() + std::ptrdiff_t(i));
  }
}

void Padlocks::Start(const Node* view) {
  const double now = Engine::Now();
  if (now < nextAt) return;
  for (Lock& it : locks) {
    const Node* slot = it.slot.Get();
    if (it.t >= 0 || !slot || !slot->Visible()) continue;
    if (view && !view->Contains(slot->ScreenCentre())) continue;
    it.t = 0;
    nextAt = now + Every;
    Snd::Play("Key", 0.35f, 1.5f, 0.05f);
    if (seen) seen(it.key);
    return;
  }
}

// False once it has floated away, or its page has gone.
bool Padlocks::Advance(Lock& it, float dt) {
  Picture* lock = it.lock.Get();
  if (!lock || !it.slot.Get()) return false;
  if (it.t < 0) return true;
  const float before = it.t, t = it.t += dt;
  const auto show = [&](const char* sprite) {
    if (const Sprite* picture = Art::TryGet(sprite)) lock->sprite = picture;
  };
  if (t < Shaken) {
    lock->angle = std::sin(70 * t) * 14 * (1 - 0.4f * t / Shaken);
    return true;
  }
  if (before < Shaken) show("ui_lock_1"), lock->angle = 0;
  if (t < Lifted) {
    const float size = 1 + 0.25f * Between(t, Shaken, Lifted);
    lock->scale = {size, size};
    return true;
  }
  if (before < Lifted) {
    show("ui_unlock");
    lastNote = UnlockBox::Ching(lastNote, 0.4f);
    if (it.look.opened) it.look.opened();
  }
  const float gone = Between(t, Lifted, Gone), light = Between(t, Lifted, 0.54f), hop = Between(t, Lifted, 0.62f);
  lock->scale = {1.25f - 0.25f * gone, 1.25f - 0.25f * gone};
  lock->pos = {10 * gone, 34 * gone * gone};
  lock->angle = -24 * gone;
  lock->color = {1, 1, 1, 1 - gone * gone};
  for (Engine::Graphic* hidden : it.look.reveal) hidden->color.a = light;
  if (Picture* icon = it.look.icon) {
    const float size = 1 + 0.16f * std::sin(Pi * hop);
    icon->color = Mix(it.look.locked, it.look.open, light);
    icon->scale = {size, size};
  }
  if (gone < 1) return true;
  lock->Destroy();
  return false;
}

}  // namespace Dravo::View
