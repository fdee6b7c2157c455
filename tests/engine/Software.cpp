// Pictures drawn by the processor. Its threads tell that they are done, and may lose their turn in the middle of it: as
// rarely as once in an evening, and in this test all the time.
#include <dlfcn.h>
#include <pthread.h>
#include <unistd.h>
#include <atomic>
#include <string_view>

#include "engine/Scene.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

std::atomic<bool> slow = false;
std::atomic<pthread_cond_t*> told = nullptr;  // by a thread that has lost its turn
std::atomic<int> calls = 0, lost = 0;

int Real(const char* name, pthread_cond_t* which) {
  return reinterpret_cast<int (*)(pthread_cond_t*)>(dlsym(RTLD_NEXT, name))(which);
}

bool Draws() {
  char name[16] = "";
  pthread_getname_np(pthread_self(), name, sizeof name);
  return std::string_view(name).starts_with("llvmpipe");
}

}  // namespace

// The driver finds these before the system's own.
extern "C" int pthread_cond_broadcast(pthread_cond_t* which) noexcept {
  if (slow && Draws() && ++calls % 9 == 0) {
    told = which;
    usleep(3000);
    told = nullptr;
  }
  return Real("pthread_cond_broadcast", which);
}
extern "C" int pthread_cond_destroy(pthread_cond_t* which) noexcept {
  if (told == which) lost++;
  return Real("pthread_cond_destroy", which);
}

TEST(Software, NothingIsThrownAwayWhileAThreadStillNeedsIt) {
  slow = true;
  RunFrames({.frames = 150}, {}, [] {
    TheStage().ambient = Color{0.5f, 0.5f, 0.5f, 1};
    usleep(1000);
  });
  slow = false;
  if (calls == 0) GTEST_SKIP() << "a graphics card draws";
  EXPECT_EQ(lost, 0);
}
