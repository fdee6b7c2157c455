// The finished picture of the world: lights, sprites, and what the grade makes of them.
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "engine/App.h"
#include "engine/Gpu.h"
#include "engine/Scene.h"
#include "engine/Subsystems.h"

namespace Engine {

// Lamps add up to more than a picture can hold, so each is drawn with only a share of its strength.
constexpr float MostLight = 8;

// Where lamps add up to more than 1, the largest colour becomes 1 and the others keep their share of it: where ambers
// meet, the light stays amber.
constexpr char LightFragment[] = R"(
uniform sampler2DArray tex;
in vec2 uv; flat in vec4 vParams[3];
out vec4 result;
void main() {
  vec3 sum = texture(tex, vec3(uv, 0.0)).rgb * vParams[0].x;
  result = vec4(sum / max(max(sum.r, sum.g), max(sum.b, 1.0)), 1.0);
})";

// How the light meets the world, whose alpha tells how much of a pixel is still to be lit.
constexpr char Lighting[] = R"(
uniform sampler2DArray light;
vec3 lit(vec4 c, vec3 by) {
  return c.rgb * (1.0 - c.a + c.a * by);
}
)";

// Keeps what is brighter than the threshold, in a picture a quarter as wide and high.
// vParams: size of a texel, threshold.
constexpr char BrightFragment[] = R"(
uniform sampler2DArray tex;
in vec2 uv; flat in vec4 vParams[3];
out vec4 result;
vec3 bright(vec2 at, vec3 by) {
  vec4 t = texture(tex, vec3(at, 0.0));
#ifdef LIGHT
  vec3 c = lit(t, by);
#else
  vec3 c = t.rgb;
#endif
  float top = max(c.r, max(c.g, c.b));
  return c * (max(top - vParams[0].z, 0.0) / max(top, 0.001));
}
void main() {
  vec2 texel = vParams[0].xy;
#ifdef LIGHT
  vec3 by = texture(light, vec3(uv, 0.0)).rgb;
#else
  vec3 by = vec3(0.0);
#endif
  vec3 c = bright(uv - texel, by) + bright(uv + texel, by);
  c += bright(uv + vec2(texel.x, -texel.y), by) + bright(uv + vec2(-texel.x, texel.y), by);
  result = vec4(c * 0.25, 1.0);
})";

// The mean of four points around a place; halves a picture, and spreads a smaller one over a larger. Its alpha tells
// how much vignette and rim darken the place, as the grade reads this picture anyway.
// vParams: size of a texel; from where on the vignette darkens, how much, and how much the rim does.
constexpr char SpreadFragment[] = R"(
uniform sampler2DArray tex;
in vec2 uv; flat in vec4 vParams[3];
out vec4 result;
void main() {
  vec2 texel = vParams[0].xy;
  vec3 dark = vParams[1].rgb;
  vec3 c = texture(tex, vec3(uv - texel, 0.0)).rgb + texture(tex, vec3(uv + texel, 0.0)).rgb;
  c += texture(tex, vec3(uv + vec2(texel.x, -texel.y), 0.0)).rgb;
  c += texture(tex, vec3(uv + vec2(-texel.x, texel.y), 0.0)).rgb;
  vec2 p = uv * 2.0 - 1.0;
  float vignette = dark.y * smoothstep(dark.x, 1.0, length(p) * 0.70710678);
  float rim = dark.z * smoothstep(0.55, 1.35, length(vec2(p.x * 0.894427, p.y)));
  result = vec4(c * 0.25, 1.0 - (1.0 - vignette) * (1.0 - rim));
})";

// One program for each need: where the processor draws, a part that is merely skipped costs as much as one that is
// used. Filter, exposure and contrast together are one factor and one number to add.
// vParams: that factor and the glow's; that number, saturation and fringe; the vignette's colour.
constexpr char GradeFragment[] = R"(
uniform sampler2DArray tex; uniform sampler2DArray pixels; uniform sampler2DArray glow;
in vec2 uv; flat in vec4 vParams[3];
out vec4 result;
void main() {
  vec4 factor = vParams[0], tone = vParams[1];
  vec4 t = texture(pixels, vec3(uv, 0.0));
#ifdef FRINGE
  vec2 off = (uv * 2.0 - 1.0) * tone.zw;
  t.r = texture(tex, vec3(uv + off, 0.0)).r;
  t.b = texture(tex, vec3(uv - off, 0.0)).b;
#endif
#ifdef LIGHT
  vec3 c = lit(t, texture(light, vec3(uv, 0.0)).rgb);
#else
  vec3 c = t.rgb;
#endif
#ifdef GRADE
  vec4 g = texture(glow, vec3(uv, 0.0));
  c = max((c + g.rgb * factor.a) * factor.rgb + tone.x, 0.0);
  c = mix(vec3(dot(c, vec3(0.2126, 0.7152, 0.0722))), c, tone.y);
  c = mix(c, vParams[2].rgb, g.a);
#endif
  result = vec4(c, 1.0);
})";

constexpr int GlowLevels = 2;

namespace {

enum Needs { Light = 1, Fringe = 2, Colours = 4 };
constexpr int GradeKinds[] = {Light, Colours, Colours | Fringe, Colours | Light, Colours | Light | Fringe};

struct Grading {
  unsigned light = 0, bright[2] = {}, spread = 0;
  unsigned grades[8] = {};  // by the sum of their Needs; a picture without any takes no grade
  Buffer lamps, lightMap;   // as they add up, and as the world is lit
  Buffer world, glow[GlowLevels];
  Buffer kept;  // the finished picture while the stage is calm
  double keptUntil = 0;
  unsigned unblended = 0;  // a sampler, with which the grade reads the world pixel by pixel
  std::unique_ptr<Stage> stage;
};
Grading g;

void Bind(int unit, unsigned texture) {
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
}

unsigned Compile(const char* fragment, int needs) {
  std::string text;
  if (needs & Light) text += std::string("#define LIGHT\n") + Lighting;
  if (needs & Fringe) text += "#define FRINGE\n";
  if (needs & Colours) text += "#define GRADE\n";
  const unsigned program = CompileFullScreen((text + fragment).c_str());
  if (!program) return 0;
  glUseProgram(program);
  const char* const units[] = {"tex", "light", "glow", "pixels"};
  for (int i = 0; i < 4; i++) glUniform1i(glGetUniformLocation(program, units[i]), i);
  return program;
}

using PassParams = std::array<std::array<float, 4>, 3>;

void Paint(unsigned program, const Buffer& from, const Target& to, const PassParams& params = {}) {
  glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer);
  glViewport(0, 0, to.w, to.h);
  glUseProgram(program);
  Bind(0, from.texture);
  glUniform4fv(glGetUniformLocation(program, "params"), 3, params[0].data());
  DrawFullScreen();
}

void Pass(unsigned program, const Buffer& from, const Target& to, const PassParams& params = {}) {
  Paint(program, from, to, params);
  EndPass();
}

// Draws the shades into the small picture that has the vignette, too: over the full one they would cost as much as a
// layer of the world.
void AddShades(const std::vector<Shade>& shades, const Target& screen) {
  static Batch batch;
  for (const Shade& shade : shades) {
    const Sprite& s = *shade.sprite;
    const Surface surface = SurfaceOf(s);
    const Vec2 size{shade.area.w / s.w, shade.area.h / s.h};
    Vertex look;
    look.layer = surface.layer;
    SetTint(look, Color{0, 0, 0, shade.strength});
    DrawState state;
    state.array = surface.array;
    batch.Use(state);
    batch.Quad(uint32_t(batch.vertices.size()));
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
      const Vec2 in = corner * Vec2{s.visible.w, s.visible.h}, uv = (surface.corner + in) * surface.texel;
      Vertex& v = batch.vertices.emplace_back(look);
      v.x = shade.area.x + (s.visible.x + in.x) * size.x, v.y = shade.area.y + (s.visible.y + in.y) * size.y;
      v.u = uv.x, v.v = uv.y;
    }
  }
  const Target to = g.glow[0].AsTarget();
  batch.Draw(to, {}, {float(to.w) / float(screen.w), float(to.h) / float(screen.h)});
}

// Ever smaller pictures of the bright parts, then each spread over the next larger one.
void MakeGlow(const Grade& grade, bool lit) {
  const int w = g.world.w / 4, h = g.world.h / 4;
  for (int i = 0; i < GlowLevels; i++) g.glow[i].Resize(std::max(w >> i, 1), std::max(h >> i, 1), {});
  const auto texel = [](const Buffer& of, float more = 0) {
    return std::array{1 / float(of.w), 1 / float(of.h), more, 0.f};
  };
  Pass(g.bright[lit], g.world, g.glow[0].AsTarget(), {texel(g.world, grade.bloomAbove)});
  for (int i = 1; i < GlowLevels; i++) Pass(g.spread, g.glow[i - 1], g.glow[i].AsTarget(), {texel(g.glow[i - 1])});
  glEnable(GL_BLEND);
  glBlendColor(0, 0, 0, grade.bloomSpread);
  glBlendFuncSeparate(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA, GL_ONE, GL_ZERO);
  const std::array dark{1 - 2 * grade.vignetteSoftness, std::clamp(grade.vignette, 0.f, 1.f), grade.rim, 0.f};
  for (int i = GlowLevels - 1; i > 0; i--) {
    Pass(g.spread, g.glow[i], g.glow[i - 1].AsTarget(), {texel(g.glow[i]), dark});
  }
  if (!grade.shades.empty()) {
    AddShades(grade.shades, g.world.AsTarget());
    EndPass();
  }
  glDisable(GL_BLEND);
}

void MakeLight(Stage& stage, const Target& screen) {
  const int w = std::max(1, screen.w / 8), h = std::max(1, screen.h / 8);
  g.lamps.Resize(w, h, {.fine = true});
  g.lightMap.Resize(w, h, {});
  Camera camera = stage.camera;
  const Color ambient = *stage.ambient;
  camera.clear = {ambient.r / MostLight, ambient.g / MostLight, ambient.b / MostLight, 1};
  // This small picture may have a slightly different shape from the screen, but must show the same part of the world.
  stage.lights.Render(camera, g.lamps.AsTarget());
  glDisable(GL_BLEND);
  Pass(g.light, g.lamps, g.lightMap.AsTarget(), {{{MostLight}}});
}

PassParams Colouring(const Grade& grade, const Target& screen) {
  const float contrast = 1 + std::clamp(grade.contrast, -100.f, 100.f) / 100,
              saturation = 1 + std::clamp(grade.saturation, -100.f, 100.f) / 100;
  // Filter and exposure are linear quantities, the picture is not.
  const auto scaled = [&](float channel) {
    return contrast * std::pow(std::max(channel, 0.f) * std::exp2(grade.exposure), 1 / 2.2f);
  };
  const Color v = grade.vignetteColor;
  // At full strength red and blue each move by six pixels, in opposite directions, at the edge of a picture 1080 high.
  const float fringe = std::clamp(grade.fringe, 0.f, 1.f) * 6.25f / 1080;
  return {{{scaled(grade.filter.r), scaled(grade.filter.g), scaled(grade.filter.b), grade.bloom},
           {0.5f - 0.5f * contrast, saturation, fringe * float(screen.h) / float(std::max(screen.w, 1)), fringe},
           {v.r, v.g, v.b, 0}}};
}

void Compose(Stage& stage, const Target& screen) {
  const bool able = CanGrade(), lit = able && stage.ambient, graded = able && stage.grade.on;
  if (!lit) stage.lights.Forget();
  if (!lit && !graded) return stage.world.Render(stage.camera, screen);
  if (lit) MakeLight(stage, screen);
  g.world.Resize(screen.w, screen.h, {.mask = true});
  stage.world.Render(stage.camera, g.world.AsTarget(), lit ? stage.litBelow : 32767);

  glDisable(GL_BLEND);
  if (lit) Bind(1, g.lightMap.texture);
  if (graded) MakeGlow(stage.grade, lit);
  const int needs = (lit ? Light : 0) + (graded ? Colours : 0) + (graded && stage.grade.fringe > 0 ? Fringe : 0);
  if (graded) Bind(2, g.glow[0].texture);
  Bind(3, g.world.texture);
  // The pass does not end here: the interface, which comes on top, would have to fetch the whole picture again.
  Paint(g.grades[needs], g.world, screen, Colouring(stage.grade, screen));
}

}  // namespace

void StartStage() {
  g.light = Compile(LightFragment, 0);
  for (int i = 0; i < 2; i++) g.bright[i] = Compile(BrightFragment, i);
  g.spread = Compile(SpreadFragment, 0);
  for (int i : GradeKinds) g.grades[i] = Compile(GradeFragment, i);
  if (!CanGrade()) Warn("Light and post effects are off: this device cannot run them");
  glGenSamplers(1, &g.unblended);
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glSamplerParameteri(g.unblended, filter, GL_NEAREST);
  }
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glSamplerParameteri(g.unblended, side, GL_CLAMP_TO_EDGE);
  }
  glBindSampler(3, g.unblended);
  g.stage = std::make_unique<Stage>();
  g.stage->lights.strength = 1 / MostLight;
}

void StopStage() {
  for (unsigned program : {g.light, g.bright[0], g.bright[1], g.spread}) glDeleteProgram(program);
  for (unsigned program : g.grades) glDeleteProgram(program);
  glDeleteSamplers(1, &g.unblended);
  for (Buffer* buffer : {&g.lamps, &g.lightMap, &g.world, &g.kept}) buffer->Free();
  for (Buffer& buffer : g.glow) buffer.Free();
  g = {};
}

Stage& TheStage() {
  return *g.stage;
}

bool CanGrade() {
  return g.light && g.bright[0] && g.bright[1] && g.spread &&
         std::all_of(std::begin(GradeKinds), std::end(GradeKinds), [](int i) { return g.grades[i] != 0; });
}

void DrawStage(const Target& screen) {
  Stage& stage = *g.stage;
  if (!stage.calm) {
    if (g.kept.framebuffer) g.kept.Free();
    return Compose(stage, screen);
  }
  if (g.kept.w == screen.w && g.kept.h == screen.h && Now() < g.keptUntil) {
    stage.world.Forget(), stage.lights.Forget();
  } else {
    g.kept.Resize(screen.w, screen.h, {.mask = true});
    g.keptUntil = Now() + 0.9 / CalmRate;  // a little early, as frames are never quite even
    Compose(stage, g.kept.AsTarget());
    EndPass();
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, g.kept.framebuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, screen.framebuffer);
  glBlitFramebuffer(0, 0, screen.w, screen.h, 0, 0, screen.w, screen.h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  EndPass();
}

}  // namespace Engine
