/*
 * Paints a moving car, its road and the landscape with a single fragment shader that fills the
 * picture. Update works out where the car is and how it leans, and Draw hands this to the shader
 * together with the distance travelled and the picture's proportions. Both are called by frame
 * loop handlers that do nothing until Show has made the scene. SavePicture draws the same scene
 * once more and writes the pixels to a PNG file, so Show has to come before it.
 */
#include "Sources/FirstScene.h"

#include <epoxy/gl.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Input.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"

using namespace engine;

namespace {

// Vertices 0, 1 and 2 get the places (0, 0), (2, 0) and (0, 2), hence the positions (-1, -1), (3,
// -1) and (-1, 3). This one triangle covers the whole viewport, and within it place runs from 0 to
// 1 on both axes.
const char* const corners = R"(#version 330 core
out vec2 place;
void main() {
  place = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2;
  gl_Position = vec4(place * 2 - 1, 0, 1);
})";

// Everything is painted over what lies behind it. Lengths are shares of the picture's width.
const char* const pixels = R"(#version 330 core
in vec2 place;
out vec4 result;
uniform float height, travelled, car, lean, pixel;

vec3 picture;
void paint(vec3 color, float distance) { picture = mix(color, picture, smoothstep(-pixel, pixel, distance)); }
float box(vec2 p, vec2 size, float round) {
  p = abs(p) - size + round;
  return length(max(p, 0)) + min(max(p.x, p.y), 0) - round;
}
float cloud(vec2 p) {
  return min(min(length(p) - .09, length(p - vec2(.11, -.02)) - .07), length(p + vec2(.12, .03)) - .06);
}
float hills(float x, float seed) { return sin(x * 3 + seed) * .5 + sin(x * 7.3 + seed * 2.1) * .25; }

void main() {
  vec2 p = vec2(place.x - .5, place.y * height);
  float horizon = height * .55;

  picture = mix(vec3(.80, .94, .98), vec3(.16, .55, .90), smoothstep(horizon, height, p.y));
  paint(vec3(1, .97, .80), length(p - vec2(.26, height * .84)) - .06);
  float drift = fract(travelled * .0004) * 2 - 1;
  paint(vec3(1), cloud(p - vec2(drift, height * .76)));
  paint(vec3(.97, .99, 1), cloud((p - vec2(drift > 0 ? drift - 1 : drift + 1, height * .69)) * 1.4) / 1.4);
  paint(vec3(.55, .76, .80), p.y - horizon - .07 - .06 * hills(p.x + travelled * .0002, 1));
  paint(vec3(.36, .70, .52), p.y - horizon - .025 - .05 * hills(p.x * 1.4 + travelled * .0005, 4));

  if (p.y < horizon) {
    float depth = .34 / (horizon - p.y + .004);  // metres, in tens
    float along = depth * 10 + travelled;
    float bend = sin(travelled * .004) * .010 * depth * depth;
    float x = (p.x - bend) * depth;
    float soft = pixel * depth;
    float near = clamp(3 / depth, 0, 1);
    vec3 grass = mix(vec3(.45, .78, .30), vec3(.40, .73, .27), step(.5, fract(along / 24)));
    vec3 kerb = mix(vec3(.93, .24, .20), vec3(.97), step(.5, fract(along / 6)));
    vec3 road = vec3(.36, .35, .41);
    float dash = step(.5, fract(along / 12));
    picture = mix(vec3(.27, .72, .78), grass, smoothstep(-1.9 - soft, -1.9 + soft, x));
    picture = mix(vec3(.93, .83, .64), picture, smoothstep(-soft, soft, abs(x + 1.1) - .8));
    picture = mix(kerb, picture, smoothstep(-soft, soft, abs(x) - .86));
    picture = mix(road, picture, smoothstep(-soft, soft, abs(x) - .76));
    picture = mix(vec3(.92), picture, smoothstep(-soft, soft, abs(abs(x) - .26) - .016 + (1 - dash)));
    picture = mix(vec3(.74, .88, .90), picture, smoothstep(0, .5, near));
  }

  vec2 c = p - vec2(car * .24, height * .20 + .003 * sin(travelled * .9));
  c = mat2(cos(lean), sin(lean), -sin(lean), cos(lean)) * c;
  paint(vec3(.22, .21, .28), length((c + vec2(-.01, .095)) * vec2(.36, 2)) - .065);
  for (float side = -1; side < 2; side += 2) paint(vec3(.10), box(c - vec2(side * .125, -.075), vec2(.028, .035), .01));
  paint(vec3(.93, .25, .12), box(c - vec2(0, .055), vec2(.115 - c.y * .25, .07), .03));
  paint(vec3(.10, .17, .28), box(c - vec2(0, .055), vec2(.095 - c.y * .25, .05), .02));
  paint(vec3(.25, .45, .68), max(box(c - vec2(0, .055), vec2(.09 - c.y * .25, .045), .02), abs(c.x + c.y * .5) - .012));
  paint(vec3(1, .33, .16), box(c + vec2(0, .03), vec2(.165, .052), .022));
  paint(vec3(.13, .12, .15), box(c + vec2(0, .068), vec2(.15, .018), .01));
  paint(vec3(.98), box(c + vec2(0, .04), vec2(.042, .014), .004));
  for (float side = -1; side < 2; side += 2) paint(vec3(1, .80, .72), box(c - vec2(side * .115, -.018), vec2(.032, .010), .005));
  paint(vec3(.13, .12, .15), box(c - vec2(0, .022), vec2(.15, .006), .005));

  result = vec4(picture, 1);
})";

// The caller owns the shader that is returned. Text that doesn't compile ends in an Error with the
// driver's log, cut to 999 characters.
GLuint Compile(GLenum kind, const char* text) {
  GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint done;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (done) return shader;
  char log[1000];
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  throw Error(log);
}

struct Scene {
  // Talks to OpenGL at once, so a context must be current.
  Scene() {
    program = glCreateProgram();
    for (GLuint shader : {Compile(GL_VERTEX_SHADER, corners), Compile(GL_FRAGMENT_SHADER, pixels)}) {
      glAttachShader(program, shader);
      // Only marks the shader; it lives on as long as it is attached to the program.
      glDeleteShader(shader);
    }
    glLinkProgram(program);
    // Holds no attributes, but a core profile refuses to draw without a vertex array bound.
    glGenVertexArrays(1, &vertices);
  }

  void Update() {
    // Left alone, the car sways up to 0.6 to either side, once in 2π / 0.7, about 9, seconds.
    float target = 0.6f * std::sin(float(Time::Game()) * 0.7f);
    // The left edge gives -1, the middle 0 and the right edge 1; a finger beyond the edges counts
    // as on them.
    if (Input::IsHeld()) target = std::clamp(Input::Position().x / Screen::Width(), 0.0f, 1.0f) * 2 - 1;
    // Covers a share of the way that is left, a tenth for a step of 0.02 s. The limit of 1 keeps a
    // long step from shooting past the target.
    car += (target - car) * std::min(Time::Step() * 5, 1.0f);
    // Taken from the way still left after the move, so the car straightens up as it arrives. With
    // car at 0.1 and target at 1 it is -0.135.
    lean = (car - target) * 0.15f;
  }

  void Draw(Window::Area area) {
    glViewport(area.x, area.y, area.width, area.height);
    glUseProgram(program);
    glBindVertexArray(vertices);
    // The shader measures in widths: a picture of 1280 by 720 is 0.5625 high.
    Set("height", float(area.height) / area.width);
    Set("travelled", float(Time::Game() * 40));  // metres
    Set("car", car);
    Set("lean", lean);
    // Edges are blended over this distance on both sides, 1.4 pixels in all, whatever the size of
    // the picture.
    Set("pixel", 0.7f / area.width);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  }
  // Works on the program in use, so glUseProgram comes first. A name that the program lacks gives
  // location -1, which OpenGL ignores.
  void Set(const char* name, float value) { glUniform1f(glGetUniformLocation(program, name), value); }

  GLuint program, vertices;
  float car = 0, lean = 0;
};

Static<std::unique_ptr<Scene>> scene;

// The constant is there for its initializer, which registers the handler.
const bool updates = FrameLoop::On(Phase::Update, [] {
  if (*scene) (*scene)->Update();
});
const bool draws = FrameLoop::On(Phase::Picture, [] {
  if (*scene && Window::IsShown()) (*scene)->Draw(Window::Picture());
});

}  // namespace

void FirstScene::Show() { *scene = std::make_unique<Scene>(); }

void FirstScene::SavePicture(const std::string& file) {
  // Drawn anew, so that the pixels read below are this scene's, whatever was painted last.
  Window::Area area = Window::Picture();
  (*scene)->Draw(area);
  // The cast stands first, so the whole product is worked out in size_t and not in int.
  std::vector<uint8_t> rgba(size_t(area.width) * area.height * 4);
  // Lines of four bytes a pixel need no padding under OpenGL's default alignment, so the buffer is
  // filled without gaps.
  glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());

  // libpng wants the structure zeroed and its version set before use.
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = area.width;
  image.height = area.height;
  image.format = PNG_FORMAT_RGBA;
  // OpenGL hands over the lowest line first.
  if (!png_image_write_to_file(&image, file.c_str(), 0, rgba.data(), -area.width * 4, nullptr)) {
    throw Error(file + ": " + image.message);
  }
}
