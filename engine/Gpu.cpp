/*
 * Compiles the shaders and turns batches of triangles into OpenGL calls. StartGpu, which needs a
 * current context, fills the shared `device` with programs and eight sets of vertex and index
 * buffers. A Batch then gathers vertices, indices and runs of equal state on the processor; Draw
 * uploads them into the next set, issues one call per run that has triangles and empties the
 * batch. Masks live in the stencil buffer of the target, so a target needs one before masks are
 * drawn into it. StopGpu frees what StartGpu made.
 */
#include "engine/Gpu.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cassert>
#include <cstddef>
#include <string>
#include <string_view>

#include "engine/Files.h"

namespace Engine {

// Fragment shaders get numbers that are the same for all pixels from the vertices, not as uniforms. Without a graphics
// card the processor draws, and it looks up each number of a uniform anew for every few pixels: ten of them cost as
// much as a texture.
constexpr char SpriteVertex[] = R"(
uniform vec4 view; uniform vec4 params[5];
in vec2 pos; in vec2 uv; in vec4 mul; in vec4 add; in float layer;
AFFINE out vec4 vMul; AFFINE out vec4 vAdd; AFFINE out vec2 vUv; AFFINE out vec2 vPos;
flat out float vLayer; flat out vec4 vParams[5];
void main() {
  vParams = params;
  vMul = mul * (1.0 / 16384.0);
  vAdd = add * (1.0 / 16384.0);
  vUv = uv;
  vLayer = layer;
  vPos = pos;
  gl_Position = vec4(pos * view.xy + view.zw, 0.0, 1.0);
})";

// Texels have their alpha multiplied in, so `t.a * vAdd` puts the added colour only where the
// picture is opaque, and in proportion to it.
constexpr char SpriteFragment[] = R"(
uniform sampler2DArray tex;
AFFINE in vec4 vMul; AFFINE in vec4 vAdd; AFFINE in vec2 vUv; flat in float vLayer;
out vec4 result;
void main() {
  vec4 t = texture(tex, vec3(vUv, vLayer));
  result = t * vMul + t.a * vAdd;
})";

// Draw turns colour writes off for this program, so `result` is never seen. What counts is
// `discard`: a discarded pixel leaves the stencil as it was, and the others write it.
constexpr char MaskFragment[] = R"(
uniform sampler2DArray tex; uniform float cutoff;
AFFINE in vec2 vUv; flat in float vLayer;
out vec4 result;
void main() {
  if (texture(tex, vec3(vUv, vLayer)).a < cutoff) discard;
  result = vec4(0.0);
})";

// One tint for a whole shape, and no flash: what covers most of the screen has to be cheap.
// params: area xy and 1/size, tint.
constexpr char GroundVertex[] = R"(
uniform vec4 view; uniform vec4 params[5];
in vec2 pos;
AFFINE out vec2 vUv; flat out vec4 vTint;
void main() {
  vTint = params[1];
  vUv = (pos - params[0].xy) * params[0].zw;
  gl_Position = vec4(pos * view.xy + view.zw, 0.0, 1.0);
})";

constexpr char GroundFragment[] = R"(
uniform sampler2DArray tex;
AFFINE in vec2 vUv; flat in vec4 vTint;
out vec4 result;
void main() {
  result = texture(tex, vec3(vUv, 0.0)) * vTint;
})";

// Near a step of opacity all pixels are alike. Between two steps, pixels of both take turns in a pattern of 4 x 4.
// params: area xy and 1/size, tint, number of steps.
constexpr char DitheredVertex[] = R"(
uniform vec4 view; uniform vec4 params[5];
in vec2 pos;
AFFINE out vec2 vCell; flat out vec4 vArea; flat out vec4 vTint; flat out float steps;
void main() {
  vTint = params[1];
  steps = params[2].x;
  vArea = vec4((vec2(0.5 / 32.0) - params[0].xy) * params[0].zw, params[0].zw / 32.0);
  vCell = pos * 32.0;
  gl_Position = vec4(pos * view.xy + view.zw, 0.0, 1.0);
})";

// `turn` runs from 0 to 15 within each 4 x 4 block and shifts the rounding by 0.27 to 0.73 of a
// step. With 4 steps and alpha 0.625, `c.a * steps` is 2.5: turns 8 to 15 reach 3 and give 0.75,
// the others give 0.5. The colour has its alpha multiplied in, so it is scaled by the same ratio;
// the `max` avoids a division by zero.
constexpr char DitheredFragment[] = R"(
uniform sampler2DArray tex;
AFFINE in vec2 vCell; flat in vec4 vArea; flat in vec4 vTint; flat in float steps;
out vec4 result;
void main() {
  vec2 cell = floor(vCell);
  vec4 c = texture(tex, vec3(cell * vArea.zw + vArea.xy, 0.0)) * vTint;
  ivec2 at = ivec2(cell);
  int odd = at.x ^ at.y;
  int turn = (odd & 1) << 3 | (at.y & 1) << 2 | (odd & 2) | (at.y & 2) >> 1;
  float cover = floor(c.a * steps + 0.25 + (float(turn) + 0.5) / 32.0) / steps;
  result = c * (cover / max(c.a, 0.001));
})";

// vParams: wisp size and drift.
constexpr char CloudsFragment[] = R"(
flat in vec4 vParams[5];
AFFINE in vec2 vPos;
out vec4 result;
float lattice(vec2 p) {
  vec3 q = fract(vec3(p.xyx) * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}
float noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(lattice(i), lattice(i + vec2(1.0, 0.0)), f.x),
             mix(lattice(i + vec2(0.0, 1.0)), lattice(i + vec2(1.0, 1.0)), f.x), f.y);
}
void main() {
  vec2 drift = vec2(vParams[0].y, vParams[0].y * 0.4);
  // Each finer layer is turned, or the grid of the noise would show.
  const mat2 turn = mat2(1.6, 1.3, -1.3, 1.6);
  vec2 p = turn * vPos / (vParams[0].x * 1.6);
  float cloud = noise(p + drift) * 0.5;
  p = turn * p;
  cloud += noise(p - drift) * 0.3;
  cloud += noise(turn * p + drift) * 0.2;
  result = vec4(smoothstep(0.35, 0.8, cloud));
})";

// vParams: the field's area xy and 1/size; the haze's colour and fullAt; the fog's colour; amounts (far away, wisps,
// edge, beside the floor); the clouds' area.
constexpr char HazeFragment[] = R"(
uniform sampler2DArray tex; uniform sampler2DArray clouds;
flat in vec4 vParams[5]; AFFINE in vec2 vPos;
out vec4 result;
void main() {
  vec4 amounts = vParams[3];
  float near = texture(tex, vec3((vPos - vParams[0].xy) * vParams[0].zw, 0.0)).r;
  float far = 1.0 - near;
  float haze = mix(amounts.w, amounts.x, smoothstep(0.0, vParams[1].a, far));
  float wisp = amounts.y * far * texture(clouds, vec3((vPos - vParams[4].xy) * vParams[4].zw, 0.0)).r;
  float edge = amounts.z * near * near;
  vec3 color = mix(vParams[1].rgb, vParams[2].rgb, wisp) * (1.0 - edge);
  float alpha = 1.0 - (1.0 - haze) * (1.0 - wisp) * (1.0 - edge);
  result = vec4(color * alpha, alpha);
})";

// vParams: centre, aspect, radius. The hole's edge is soft inward, over a hundredth of the picture's height.
constexpr char IrisFragment[] = R"(
flat in vec4 vParams[5]; AFFINE in vec4 vMul; AFFINE in vec2 vUv;
out vec4 result;
void main() {
  float far = length((vUv - vParams[0].xy) * vec2(vParams[0].z, 1.0));
  float cover = vParams[0].w <= 0.0 ? 1.0 : smoothstep(vParams[0].w - 0.01, vParams[0].w, far);
  result = vMul * cover;
})";

// Vertex numbers 0, 1 and 2 give uv (0,0), (2,0) and (0,2), so a single triangle reaches past the
// target on two sides and covers it all, with uv from 0 to 1 in the visible part. No vertex buffer
// is needed.
constexpr char FullScreenVertex[] = R"(
uniform vec4 params[3];
out vec2 uv; flat out vec4 vParams[3];
void main() {
  vParams = params;
  uv = vec2(float((gl_VertexID << 1) & 2), float(gl_VertexID & 2));
  gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
})";

namespace {

// Returns 0 after a warning when linking fails. The state of each shader is not asked for
// separately, since a shader that did not compile makes the link fail too.
unsigned CompileProgram(const char* vertex, const char* fragment) {
  // AFFINE: without perspective, which saves a software renderer a division for every pixel.
  const std::string head = epoxy_is_desktop_gl() ? "#version 330 core\n#define AFFINE noperspective\n"
                                                 : "#version 300 es\n#define AFFINE\n"
                                                   "precision highp float;\nprecision highp sampler2DArray;\n";
  const unsigned program = glCreateProgram();
  const auto attach = [&](GLenum kind, const char* text) {
    const std::string source = head + text;
    const char* start = source.c_str();
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // Only marks the shader for deletion: it lives on while it is attached, and goes together with
    // the program.
    glDeleteShader(shader);
  };
  attach(GL_VERTEX_SHADER, vertex);
  attach(GL_FRAGMENT_SHADER, fragment);
  const char* const inputs[] = {"pos", "uv", "mul", "add", "layer"};
  // Places must be bound before linking to take effect. Their order is that of `fields` in
  // DescribeVertices, so one vertex layout serves every program; names that a shader lacks do no
  // harm.
  for (unsigned i = 0; i < 5; i++) glBindAttribLocation(program, i, inputs[i]);
  glLinkProgram(program);
  int linked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  if (linked) return program;
  char why[1024] = "";
  glGetProgramInfoLog(program, sizeof why, nullptr, why);
  Warn(std::string("A shader does not run on this device: ") + why);
  glDeleteProgram(program);
  return 0;
}

// A place of -1 means that the program has no such uniform.
struct ShaderProgram {
  unsigned program = 0;
  int view = -1, params = -1, cutoff = -1;
};

struct Device {
  ShaderProgram shaders[size_t(Program::Count)], mask;
  unsigned emptyVao = 0;
  // Used in turn, so that none is written to while the card still reads it.
  struct VertexBuffers {
    // The two sizes are the room allocated on the card, not what the last draw used; Upload keeps
    // them up to date.
    unsigned vao = 0, vertices = 0, indices = 0;
    size_t vertexBytes = 0, indexBytes = 0;
  } buffers[8];
  size_t nextBuffers = 0;

  // llvmpipe, which draws by processor, signs a fence from several threads when a pass is done. A fence that is deleted
  // as soon as it is signed may go while the last thread still writes to it. So the latest fences are kept: more than
  // the 64 passes that can be under way.
  bool software = false;
  std::array<GLsync, 100> fences{};
  size_t nextFence = 0;
};
Device device;

// Gives a program of 0 when the shader does not compile; Draw then leaves out the runs that need
// it, and the rest of the picture still appears.
ShaderProgram MakeShader(const char* fragment, const char* vertex = SpriteVertex) {
  ShaderProgram shader;
  shader.program = CompileProgram(vertex, fragment);
  if (!shader.program) return shader;
  glUseProgram(shader.program);
  // Samplers start at unit 0, which is right for `tex`. `clouds` reads unit 1, and Draw binds only
  // unit 0, so the caller has to bind the clouds' texture to unit 1 before a Haze run is drawn.
  // Programs without `clouds` get place -1, which OpenGL ignores.
  glUniform1i(glGetUniformLocation(shader.program, "clouds"), 1);
  shader.view = glGetUniformLocation(shader.program, "view");
  shader.params = glGetUniformLocation(shader.program, "params");
  shader.cutoff = glGetUniformLocation(shader.program, "cutoff");
  return shader;
}

// Records the layout of Vertex in the bound vertex array, for the buffer that is bound to
// GL_ARRAY_BUFFER at this moment. Both must be bound before the call.
void DescribeVertices() {
  struct Field {
    int count;
    GLenum type;
    size_t at;
  };
  const Field fields[] = {{2, GL_FLOAT, offsetof(Vertex, x)},
                          {2, GL_FLOAT, offsetof(Vertex, u)},
                          {4, GL_UNSIGNED_SHORT, offsetof(Vertex, mul)},
                          {4, GL_SHORT, offsetof(Vertex, add)},
                          {1, GL_FLOAT, offsetof(Vertex, layer)}};
  for (unsigned i = 0; i < std::size(fields); i++) {
    glEnableVertexAttribArray(i);
    // GL_FALSE hands the integers over unscaled, as 16384 and not as a fraction; SpriteVertex does
    // the division itself.
    glVertexAttribPointer(i, fields[i].count, fields[i].type, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(fields[i].at));
  }
}

// Works on the buffer now bound to `buffer`, and `capacity` has to be that buffer's own. Growing
// leaves half as much again to spare: 1000 bytes allocate 1500, so a later 1400 fits without a new
// allocation.
void Upload(GLenum buffer, const void* data, size_t bytes, size_t& capacity) {
  if (bytes > capacity) {
    capacity = bytes + bytes / 2;
    glBufferData(buffer, GLsizeiptr(capacity), nullptr, GL_DYNAMIC_DRAW);
  }
  glBufferSubData(buffer, 0, GLsizeiptr(bytes), data);
}

}  // namespace

// The upper limit keeps the result within 16 bits: 3.9999 becomes 65534, whereas 4 would be 65536
// and wrap around to 0.
uint16_t ToFixed(float value) {
  return uint16_t(std::clamp(value, 0.f, 3.9999f) * 16384 + 0.5f);
}

// `flash` shifts the weight from the picture's own colours to one flat colour, without changing
// the alpha. White with alpha 0.5, flash 0.5 and a white flash gives 4096 for each colour in `mul`
// and in `add`, and 8192 for the alpha. With `additive` the alpha in `mul` is 0, so blending takes
// nothing away from what is behind and the colours only add light.
void SetTint(Vertex& v, Color c, float flash, Color flashColor, bool additive) {
  const float alpha = std::clamp(c.a, 0.f, 1.f), own = alpha * (1 - flash), other = alpha * flash;
  v.mul[0] = ToFixed(c.r * own), v.mul[1] = ToFixed(c.g * own), v.mul[2] = ToFixed(c.b * own);
  v.mul[3] = additive ? uint16_t(0) : ToFixed(alpha);
  // Unlike `mul`, these may be negative, and then darken. The limit of 1.9999 keeps them within a
  // signed 16-bit number.
  const auto fixed = [](float value) { return int16_t(std::clamp(value, -1.9999f, 1.9999f) * 16384); };
  v.add[0] = fixed(flashColor.r * other), v.add[1] = fixed(flashColor.g * other);
  v.add[2] = fixed(flashColor.b * other), v.add[3] = 0;
}

void EndPass() {
  if (!device.software) return;
  // The slot holds the fence from 100 passes ago, or null in the first round, which glDeleteSync
  // ignores.
  GLsync& fence = device.fences[device.nextFence++ % device.fences.size()];
  glDeleteSync(fence);
  fence = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

void StartGpu() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  device.software = name && std::string_view(name).starts_with("llvmpipe");
  device.shaders[size_t(Program::Sprite)] = MakeShader(SpriteFragment);
  device.shaders[size_t(Program::Ground)] = MakeShader(GroundFragment, GroundVertex);
  device.shaders[size_t(Program::Dithered)] = MakeShader(DitheredFragment, DitheredVertex);
  device.shaders[size_t(Program::Clouds)] = MakeShader(CloudsFragment);
  device.shaders[size_t(Program::Haze)] = MakeShader(HazeFragment);
  device.shaders[size_t(Program::Iris)] = MakeShader(IrisFragment);
  device.mask = MakeShader(MaskFragment);
  glGenVertexArrays(1, &device.emptyVao);
  for (Device::VertexBuffers& set : device.buffers) {
    glGenVertexArrays(1, &set.vao);
    glGenBuffers(1, &set.vertices);
    glGenBuffers(1, &set.indices);
    // The vertex array remembers the index buffer bound while it is itself bound, so it has to
    // come first. Draw then needs to bind only the vertex array to get the layout and the indices.
    glBindVertexArray(set.vao);
    glBindBuffer(GL_ARRAY_BUFFER, set.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, set.indices);
    DescribeVertices();
  }
}

void StopGpu() {
  // Waits until everything handed over so far is drawn, before its fences, programs and buffers
  // are deleted.
  glFinish();
  for (GLsync fence : device.fences) glDeleteSync(fence);
  for (const ShaderProgram& shader : device.shaders) glDeleteProgram(shader.program);
  glDeleteProgram(device.mask.program);
  glDeleteVertexArrays(1, &device.emptyVao);
  for (const Device::VertexBuffers& set : device.buffers) {
    glDeleteVertexArrays(1, &set.vao);
    glDeleteBuffers(1, &set.vertices);
    glDeleteBuffers(1, &set.indices);
  }
  // Sets `emptyVao` back to 0, which GpuRunning tests, and forgets the buffer sizes, so that a new
  // StartGpu begins with empty buffers.
  device = {};
}

bool GpuRunning() {
  return device.emptyVao != 0;
}

// The core profile draws nothing without a bound vertex array, even when the shader reads no
// vertex data; hence the empty one.
void DrawFullScreen() {
  glBindVertexArray(device.emptyVao);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

unsigned CompileFullScreen(const char* fragment) {
  return CompileProgram(FullScreenVertex, fragment);
}

// Goes on with the last run when nothing changes. A last run that got no indices is dropped,
// unless it wipes the mask, because the wipe has to happen even without triangles. After EndMask
// the cutoff differs, so the next Use starts a new run.
void Batch::Use(const DrawState& state) {
  if (!runs.empty() && runs.back().state == state && runs.back().maskCutoff == maskCutoff) return;
  if (!runs.empty() && runs.back().first == indices.size() && !runs.back().wipeMask) runs.pop_back();
  runs.push_back({state, uint32_t(indices.size()), maskCutoff, false, false, {}});
}

// The indices count from the start of `vertices`: a `first` of 4 adds 4, 5, 6 and 4, 6, 7.
void Batch::Quad(uint32_t first) {
  const uint32_t corners[6] = {first, first + 1, first + 2, first, first + 2, first + 3};
  indices.insert(indices.end(), corners, corners + 6);
}

// Starts a new run even when the state is the same, since `hole`, `wipe` and `within` belong to
// the run. `cutoff` must be above 0: that is how Draw tells a run that writes the mask from one
// that paints.
void Batch::BeginMask(const DrawState& state, float cutoff, bool hole, const Rect& within, bool wipe) {
  maskCutoff = cutoff;
  runs.push_back({state, uint32_t(indices.size()), cutoff, hole, wipe, within});
}

// Starts no run itself. Call Use before adding more indices, or they still belong to the mask.
void Batch::EndMask() {
  maskCutoff = 0;
}

void Batch::Draw(const Target& target, Vec2 origin, Vec2 scale) {
  // Without indices nothing at all is done, not even a wipe of the mask.
  if (indices.empty()) return Clear();
#ifdef _GLIBCXX_ASSERTIONS
  assert(*std::max_element(indices.begin(), indices.end()) < vertices.size());  // no sanitizer sees what the card reads
#endif
  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  glViewport(0, 0, target.w, target.h);
  Device::VertexBuffers& set = device.buffers[device.nextBuffers++ % std::size(device.buffers)];
  glBindVertexArray(set.vao);
  glBindBuffer(GL_ARRAY_BUFFER, set.vertices);
  Upload(GL_ARRAY_BUFFER, vertices.data(), vertices.size() * sizeof(Vertex), set.vertexBytes);
  Upload(GL_ELEMENT_ARRAY_BUFFER, indices.data(), indices.size() * 4, set.indexBytes);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glActiveTexture(GL_TEXTURE0);
  // Leads from units to OpenGL's range of -1 to 1. With a target 800 wide, scale 2 and origin 10,
  // k.x is 0.005: x = 10 lands on -1, and x = 410, which is pixel 800, on 1.
  const Vec2 k{2 * scale.x / float(target.w), 2 * scale.y / float(target.h)};
  for (size_t i = 0; i < runs.size(); i++) {
    const Run& run = runs[i];
    const uint32_t end = i + 1 < runs.size() ? runs[i + 1].first : uint32_t(indices.size());
    const bool writesMask = run.maskCutoff > 0;
    if (run.wipeMask) {
      // Wipes only the mask's own area: the whole screen would cost as much as a layer of the picture.
      const Rect& r = run.within;
      // Rounds outward, so that pixels touched only in part are wiped too: 3.4 to 7.2 becomes 3 to
      // 8. The upper ends are clamped from `x` and `y`, as a negative width or height is an error
      // for glScissor.
      const int x = std::clamp(int(std::floor((r.x - origin.x) * scale.x)), 0, target.w),
                y = std::clamp(int(std::floor((r.y - origin.y) * scale.y)), 0, target.h),
                right = std::clamp(int(std::ceil((r.Right() - origin.x) * scale.x)), x, target.w),
                top = std::clamp(int(std::ceil((r.Top() - origin.y) * scale.y)), y, target.h);
      // Limits the clearing, and stays set for the runs that follow: those that write the mask or
      // show through it only switch the test on again.
      glScissor(x, y, right - x, top - y);
      glEnable(GL_SCISSOR_TEST);
      glStencilMask(0xff);
      glClearStencil(0);
      glClear(GL_STENCIL_BUFFER_BIT);
    }
    // Stands after the wipe, because a run without triangles may still have to empty the mask.
    if (end == run.first) continue;
    if (run.state.fresh) EndPass();  // the driver ends the pass here, to wait for this picture
    const ShaderProgram& shader = writesMask ? device.mask : device.shaders[size_t(run.state.program)];
    if (!shader.program) continue;
    if (writesMask || run.state.masked) {
      glEnable(GL_STENCIL_TEST);
      // A mask run passes everywhere and writes 1, or 0 for a hole. A masked run writes nothing
      // and passes only where the stencil holds 1.
      glStencilFunc(writesMask ? GL_ALWAYS : GL_EQUAL, run.hole ? 0 : 1, 0xff);
      glStencilOp(GL_KEEP, GL_KEEP, writesMask ? GL_REPLACE : GL_KEEP);
      glEnable(GL_SCISSOR_TEST);
    } else {
      glDisable(GL_SCISSOR_TEST);
      glDisable(GL_STENCIL_TEST);
    }
    const GLboolean paints = !writesMask;
    glColorMask(paints, paints, paints, paints);
    if (run.state.blend == Blend::Replaces) {
      glDisable(GL_BLEND);
    } else {
      glEnable(GL_BLEND);
      // Colours have their alpha multiplied in, hence GL_ONE. The blends differ in the alpha they
      // leave in the target: drawing alpha 0.5 onto 1 leaves 1 with Over, but 0.5 with Unlit,
      // which marks how much of the pixel keeps its own colours.
      glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, run.state.blend == Blend::Over ? GL_ONE : GL_ZERO,
                          GL_ONE_MINUS_SRC_ALPHA);
    }
    glUseProgram(shader.program);
    glUniform4f(shader.view, k.x, k.y, -origin.x * k.x - 1, -origin.y * k.y - 1);
    if (shader.cutoff >= 0) glUniform1f(shader.cutoff, run.maskCutoff);
    if (shader.params >= 0 && run.state.params >= 0) {
      glUniform4fv(shader.params, 5, params[size_t(run.state.params)][0].data());
    }
    glBindTexture(GL_TEXTURE_2D_ARRAY, run.state.array);
    // The last argument is a distance in bytes into the bound index buffer, at 4 bytes per index.
    glDrawElements(GL_TRIANGLES, int(end - run.first), GL_UNSIGNED_INT, reinterpret_cast<void*>(size_t(run.first) * 4));
  }
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_SCISSOR_TEST);
  // A last run that wrote the mask would leave colour writes off, and glClear obeys that setting
  // as well.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  Clear();
}

void Batch::Clear() {
  vertices.clear(), indices.clear(), runs.clear(), params.clear();
  maskCutoff = 0;
}

// With the same size the picture and its contents stay, and `kind` counts only when it is made
// anew. A new picture has undefined contents until it is drawn or cleared. The texture is an array
// of one layer because the shaders read `sampler2DArray`.
void Buffer::Resize(int width, int height, Kind kind) {
  if (framebuffer && w == width && h == height) return;
  Free();
  w = width, h = height;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, kind.fine ? GL_RGB10_A2 : GL_RGBA8, w, h, 1, 0, GL_RGBA,
               kind.fine ? GL_UNSIGNED_INT_2_10_10_10_REV : GL_UNSIGNED_BYTE, nullptr);
  const int sampling = kind.sharp ? GL_NEAREST : GL_LINEAR;
  // There are no smaller levels of the texture, and OpenGL's default filter for shrinking expects
  // them; without this setting the texture would be incomplete and not show.
  const std::pair<GLenum, int> settings[] = {{GL_TEXTURE_MIN_FILTER, sampling},
                                             {GL_TEXTURE_MAG_FILTER, sampling},
                                             {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                             {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE}};
  for (const auto& [name, value] : settings) glTexParameteri(GL_TEXTURE_2D_ARRAY, name, value);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, 0, 0);
  // The mask needs only the stencil part; Draw switches the depth test off.
  if (kind.mask) {
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, w, h);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
  }
}

// May be called on an empty or already freed Buffer, since OpenGL ignores the name 0. Resetting
// all fields makes the next Resize build the picture again.
void Buffer::Free() {
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &texture);
  glDeleteRenderbuffers(1, &depth);
  *this = {};
}

}  // namespace Engine
