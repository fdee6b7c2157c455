// The finished picture of the world: lights, sprites, and what the grade makes of them.
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/App.h"
#include "engine/Gpu.h"
#include "engine/Scene.h"
#include "engine/Stages.h"

namespace Engine {

// A quarter of each side of what is brighter than the threshold.
static constexpr char BrightFragment[] = R"(
uniform sampler2DArray tex; uniform vec2 texel; uniform float above;
in vec2 uv;
out vec4 result;
vec3 bright(vec2 at) {
  vec3 c = min(texture(tex, vec3(at, 0.0)).rgb, 8.0);
  float top = max(c.r, max(c.g, c.b));
  return c * (max(top - above, 0.0) / max(top, 0.001));
}
void main() {
  vec3 c = bright(uv - texel) + bright(uv + texel);
  c += bright(uv + vec2(texel.x, -texel.y)) + bright(uv + vec2(-texel.x, texel.y));
  result = vec4(c * 0.25, 1.0);
})";

// The mean of four points around a place; halves a picture, and spreads a smaller one over a larger.
static constexpr char SpreadFragment[] = R"(
uniform sampler2DArray tex; uniform vec2 texel; uniform float above;
in vec2 uv;
out vec4 result;
void main() {
  vec3 c = texture(tex, vec3(uv - texel, 0.0)).rgb + texture(tex, vec3(uv + texel, 0.0)).rgb;
  c += texture(tex, vec3(uv + vec2(texel.x, -texel.y), 0.0)).rgb;
  c += texture(tex, vec3(uv + vec2(-texel.x, texel.y), 0.0)).rgb;
  result = vec4(c * 0.25, above);
})";

// One program for each need: where the processor draws, a part that is merely skipped costs as much as one that is
// used. Filter and exposure are linear quantities, so they come brought to the picture's scale.
static constexpr char GradeFragment[] = R"(
uniform sampler2DArray tex; uniform sampler2DArray glow;
uniform vec4 tint; uniform vec4 tone; uniform vec4 vignette; uniform vec2 fringe;
in vec2 uv;
out vec4 result;
void main() {
  vec2 off = uv * 2.0 - 1.0;
  vec3 c = texelFetch(tex, ivec3(gl_FragCoord.xy, 0), 0).rgb;
#ifdef FRINGE
  c.r = texture(tex, vec3(uv + off * fringe, 0.0)).r;
  c.b = texture(tex, vec3(uv - off * fringe, 0.0)).b;
#endif
#ifdef GLOW
  c += texture(glow, vec3(uv, 0.0)).rgb * tint.a;
#endif
  c = (c * tint.rgb - 0.5) * tone.x + 0.5;
  c = max(c, 0.0);
  c = mix(vec3(dot(c, vec3(0.2126, 0.7152, 0.0722))), c, tone.y);
  float far = length(off) * 0.70710678;
  c = mix(c, vignette.rgb, vignette.a * smoothstep(tone.z, 1.0, far));
  result = vec4(c, 1.0);
})";

static constexpr int GlowLevels = 5;

namespace {

struct Grading {
  unsigned bright = 0, spread = 0;
  unsigned grades[4] = {};  // with fringe: 1, with glow: 2
  Buffer world, glow[GlowLevels];
  std::unique_ptr<Texture> light;
  std::unique_ptr<Stage> stage;
};
Grading g;

void Bind(int unit, unsigned texture) {
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
}

void Into(const Target& target) {
  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  glViewport(0, 0, target.w, target.h);
}

void Pass(unsigned program, const Buffer& from, const Buffer& to, float value) {
  Into(to.AsTarget());
  glUseProgram(program);
  Bind(0, from.texture);
  glUniform2f(glGetUniformLocation(program, "texel"), 1 / float(from.w), 1 / float(from.h));
  glUniform1f(glGetUniformLocation(program, "above"), value);
  DrawFullScreen();
}

// Ever smaller pictures of the bright parts, then each spread over the next larger one.
void MakeGlow(const Grade& grade) {
  int w = g.world.w / 4, h = g.world.h / 4;
  for (int i = 0; i < GlowLevels; i++) {
    g.glow[i].Resize(std::max(w >> i, 1), std::max(h >> i, 1), true, false);
    if (i == 0) {
      Pass(g.bright, g.world, g.glow[0], grade.bloomAbove);
    } else {
      Pass(g.spread, g.glow[i - 1], g.glow[i], 1);
    }
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
  for (int i = GlowLevels - 1; i > 0; i--) Pass(g.spread, g.glow[i], g.glow[i - 1], grade.bloomSpread);
  glDisable(GL_BLEND);
}

}  // namespace

void StartStage() {
  g.bright = CompileFullScreen(BrightFragment);
  g.spread = CompileFullScreen(SpreadFragment);
  const char* const needs[4] = {"", "#define FRINGE\n", "#define GLOW\n", "#define FRINGE\n#define GLOW\n"};
  for (int i = 0; i < 4; i++) g.grades[i] = CompileFullScreen((std::string(needs[i]) + GradeFragment).c_str());
  if (!CanGrade()) Warn("Post effects are off: this device cannot run them");
  g.stage = std::make_unique<Stage>();
}

void StopStage() {
  glDeleteProgram(g.bright);
  glDeleteProgram(g.spread);
  for (unsigned program : g.grades) glDeleteProgram(program);
  g.world.Free();
  for (Buffer& canvas : g.glow) canvas.Free();
  g = {};
}

Stage& TheStage() {
  return *g.stage;
}

bool CanGrade() {
  return g.bright && g.spread && std::find(std::begin(g.grades), std::end(g.grades), 0u) == std::end(g.grades);
}

void DrawStage(const Target& screen) {
  Stage& stage = *g.stage;
  unsigned light = 0;
  if (stage.ambient) {
    const int w = std::max(64, screen.w / 2), h = std::max(64, screen.h / 2);
    if (!g.light || g.light->w != w || g.light->h != h) g.light = std::make_unique<Texture>(w, h, Filter::Linear);
    Camera camera = stage.camera;
    camera.clear = *stage.ambient;
    // Half the pixels need not make quite the same shape, but must see the same part of the world.
    const Target target{TextureAccess::Framebuffer(*g.light), w, h};
    stage.lights.Render(camera, target, camera.Aspect(), 0);
    light = TextureAccess::Array(*g.light);
  } else {
    stage.lights.Forget();
  }
  const Grade& grade = stage.grade;
  if (!grade.on || !CanGrade()) {
    stage.world.Render(stage.camera, screen, stage.camera.Aspect(), light);
    return;
  }
  g.world.Resize(screen.w, screen.h, true, true);
  stage.world.Render(stage.camera, g.world.AsTarget(), stage.camera.Aspect(), light);

  glDisable(GL_BLEND);
  if (grade.bloom > 0) MakeGlow(grade);
  Into(screen);
  const unsigned program = g.grades[(grade.fringe > 0 ? 1 : 0) + (grade.bloom > 0 ? 2 : 0)];
  glUseProgram(program);
  Bind(1, grade.bloom > 0 ? g.glow[0].texture : g.world.texture);
  Bind(0, g.world.texture);
  const auto place = [&](const char* name) { return glGetUniformLocation(program, name); };
  const auto scaled = [&](float channel) {
    return std::pow(std::max(channel, 0.f) * std::exp2(grade.exposure), 1 / 2.2f);
  };
  const float contrast = std::clamp(grade.contrast, -100.f, 100.f),
              saturation = std::clamp(grade.saturation, -100.f, 100.f);
  const Color v = grade.vignetteColor;
  // At full strength red and blue part by six pixels at the edge of a picture 1080 high.
  const float fringe = std::clamp(grade.fringe, 0.f, 1.f) * 6.25f / 1080;
  glUniform1i(place("tex"), 0);
  glUniform1i(place("glow"), 1);
  glUniform4f(place("tint"), scaled(grade.filter.r), scaled(grade.filter.g), scaled(grade.filter.b), grade.bloom);
  glUniform4f(place("tone"), 1 + contrast / 100, 1 + saturation / 100, 1 - 2 * grade.vignetteSoftness, 0);
  glUniform4f(place("vignette"), v.r, v.g, v.b, std::clamp(grade.vignette, 0.f, 1.f));
  glUniform2f(place("fringe"), fringe * float(screen.h) / float(std::max(screen.w, 1)), fringe);
  DrawFullScreen();
}

}  // namespace Engine
