// The passes after the scene is drawn. Each covers its target with one triangle.
#pragma once

namespace engine::effects {

// Places the triangle directly in screen space, so no matrix is needed, and derives uv from it: -1
// becomes 0 and 1 becomes 1. A triangle that covers the whole target sticks out of it, and a
// corner at 3 gets uv 2, but the part inside still runs from 0 to 1. `flipped` turns only what is
// read upside down, .25 becoming .75, and leaves the triangle and its winding alone; a uniform
// never set is 0 and flips nothing. The fragment shaders that take uv declare it noperspective
// too, and both sides should stay alike.
inline const char* const vertex = R"glsl(
layout(location = 0) in vec3 position;
uniform float flipped;
noperspective out vec2 uv;
void main() {
  gl_Position = vec4(position.xy, 0, 1);
  uv = position.xy * .5 + .5;
  if (flipped > 0.) uv.y = 1. - uv.y;
}
)glsl";

// A quarter of the size: the picture, all of which may be smeared, and what glows in it.
inline const char* const shrink = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source;
uniform vec2 pixel;
layout(location = 0) out vec4 picture;
layout(location = 1) out vec4 glow;
void main() {
  vec4 a = texture(source, uv + pixel * vec2(-1, -1)), b = texture(source, uv + pixel * vec2(1, -1));
  vec4 c = texture(source, uv + pixel * vec2(-1, 1)), d = texture(source, uv + pixel * vec2(1, 1));
  picture = vec4((a.rgb + b.rgb + c.rgb + d.rgb) * .25, 1);
  // What leaves the picture must not switch its glow off at once.
  vec2 rim = smoothstep(0., .09, min(uv, 1. - uv));
  glow = vec4((a.rgb * a.a + b.rgb * b.a + c.rgb * c.a + d.rgb * d.a) * (.25 * rim.x * rim.y), 1);
}
)glsl";

// What glows, blurred across: once for the narrow bloom, once for the wide one. Combining blurs both upwards,
// because small passes cost more than their pixels.
inline const char* const across = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source;
uniform vec2 pixel;
layout(location = 0) out vec4 narrow;
layout(location = 1) out vec4 wide;
vec4 pair(float away) { return texture(source, uv + pixel * away) + texture(source, uv - pixel * away); }
void main() {
  vec4 here = texture(source, uv), near = pair(1.385), far = pair(3.231);
  narrow = here * .227 + near * .316 + far * .0703;
  wide = here * .1344 + near * .1474 + far * .1389 + pair(5.2) * .0967 + pair(7.4) * .0498;
}
)glsl";

// What must stay sharp leaves its mark in the alpha of the small picture.
inline const char* const sharpVertex = R"glsl(
layout(location = 0) in vec3 position;
uniform mat4 toScreen;
void main() { gl_Position = toScreen * vec4(position, 1); }
)glsl";

// Tests depth by hand against a texture. 1 - depth shrinks roughly as distance grows: where .99 is
// stored, the limit is .01 * .97 = .0097, so a fragment at .9902 stays and one at .9905 goes.
// `pixel` must be one over the target's size. The share goes into all four channels, so sparing
// the colours is up to the colour mask or blending. In combine, alpha 0 sets `edge` to 0, which
// keeps the sharp picture there, and gives that pixel no weight in its neighbours' smears, so a
// sharp thing leaves no streak around it.
inline const char* const sharp = R"glsl(
uniform sampler2D depth;
uniform vec2 pixel;
uniform float share;  // that may be smeared
layout(location = 0) out vec4 picture;
layout(location = 1) out vec4 glow;
void main() {
  // Hidden by something nearer. A pixel here covers several there, hence the 3 % of the distance.
  if (1. - gl_FragCoord.z < (1. - texture(depth, gl_FragCoord.xy * pixel).r) * .97) discard;
  picture = glow = vec4(share);
}
)glsl";

// Averages steps from the pixel towards the middle. With amount .2 and radius .3, a corner has the
// full ramp and a ray of (.1, .1), so five samples run from (1, 1) to (.9, .9). Inside the radius
// the ray is 0 and the picture comes out unchanged. `samples` must be at least 2, as it is divided
// by one less, and `radius` below .7, or smoothstep is undefined. In combine, `share` uses the
// same kind of ramp to mix in `around`. Combine halves its colours and finish doubles them, so
// sums up to 2 survive a target that ends at 1.
inline const char* const radial = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source;
uniform int samples;
uniform float amount, radius;
out vec4 result;
void main() {
  vec2 ray = uv - .5;
  ray *= amount * smoothstep(radius, .7, length(ray));
  vec3 sum = vec3(0);
  for (int i = 0; i < samples; i++) sum += texture(source, uv - ray * (float(i) / float(samples - 1))).rgb;
  result = vec4(sum / float(samples), 1);
}
)glsl";

// One small layer holds bloom and blur: colour to add, and how much of the sharp picture stays.
inline const char* const combine = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source, narrowGlow, wideGlow, around;
uniform vec3 strength;  // speed blur, narrow bloom, wide bloom
uniform float glowPixel;  // its height
uniform vec2 vanishing;
uniform vec2 radial;  // its power, and where it begins
uniform int samples;
uniform float falloff;
out vec4 result;
vec3 pair(sampler2D glow, float away) {
  vec2 up = vec2(0, glowPixel * away);
  return texture(glow, uv + up).rgb + texture(glow, uv - up).rgb;
}
void main() {
  vec2 ray = uv - vanishing;
  float edge = smoothstep(.26, .62, abs(ray.x)) * smoothstep(.30, .46, abs(uv.x - .5));
  vec4 here = texture(source, uv);
  edge = pow(edge, falloff) * strength.x * here.a;
  vec4 smear = vec4(here.rgb, 1) * here.a;
  int count = edge > 0. ? samples : 1;  // software leaves the loop early in the middle of the picture
  for (int i = 1; i < count; i++) {
    vec4 c = texture(source, vanishing + ray * (1. - .112 * float(i) / float(samples - 1)));
    smear += vec4(c.rgb, 1) * c.a;
  }
  vec3 blurred = smear.rgb / max(smear.a, .01) * edge;
  float stays = 1. - edge;
  if (radial.x > 0.) {
    float share = min(smoothstep(radial.y, .7, length(uv - .5)) * radial.x, 1.) * here.a;
    blurred = mix(blurred, texture(around, uv).rgb, share);
    stays *= 1. - share;
  }
  vec3 narrow =
      texture(narrowGlow, uv).rgb * .227 + pair(narrowGlow, 1.385) * .316 + pair(narrowGlow, 3.231) * .0703;
  vec3 wide = texture(wideGlow, uv).rgb * .2246 + pair(wideGlow, 2.3) * .1953 + pair(wideGlow, 4.6) * .1285 +
              pair(wideGlow, 6.9) * .0639;
  vec3 bloom = narrow * strength.y + wide * strength.z;
  result = vec4((blurred + bloom) * .5, stays);
}
)glsl";

// The finished picture in a window with more pixels.
inline const char* const enlarge = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source;
out vec4 result;
void main() { result = texture(source, uv); }
)glsl";

// Variants: SMOOTH edges; LAYER, with bloom and blur; CLEAR, for a texture that lets things behind it
// through.
inline const char* const finish = R"glsl(
noperspective in vec2 uv;
uniform sampler2D source, layer, depth;
uniform vec2 size;   // of the source, in pixels
uniform vec3 grade;  // saturation, contrast, vignette
uniform vec3 darkTint, tintRange, flash;  // what is bright is tinted by both
out vec4 result;
float brightness(vec3 c) { return dot(c, vec3(.3, .6, .1)); }

// Its alpha tells whether something was drawn there.
vec4 texel(int x, int y) {
  vec4 c = texelFetch(source, ivec2(x, y), 0);
#ifdef CLEAR
  c.a = step(texelFetch(depth, ivec2(x, y), 0).r, .99999);
#endif
  return c;
}

// Where there is an edge, mixes in the neighbours that lie along it.
vec4 smoothed(vec4 c, ivec2 at) {
  ivec2 low = max(at - 1, 0), high = min(at + 1, textureSize(source, 0) - 1);
  vec4 left = texel(low.x, at.y), right = texel(high.x, at.y);
  vec4 lower = texel(at.x, low.y), upper = texel(at.x, high.y);
  vec2 change = abs(vec2(brightness(right.rgb - left.rgb), brightness(upper.rgb - lower.rgb)));
  vec2 share = change.yx / max(change.x + change.y, .06);
  share *= share;
  return c * (1. - share.x - share.y) + ((left + right) * share.x + (lower + upper) * share.y) * .5;
}

void main() {
  ivec2 at = ivec2(uv * size);
  vec4 here = texel(at.x, at.y);
#ifdef SMOOTH
  here = smoothed(here, at);
#endif
  vec3 c = here.rgb;
  float alpha = 1.;
#ifdef CLEAR
  alpha = here.a;
#endif
#ifdef LAYER
  vec4 extra = texture(layer, uv);
  c = c * extra.a + extra.rgb * 2.;
#ifdef CLEAR
  alpha = min(max(alpha, brightness(extra.rgb) * 2.), 1.);
#endif
#endif
  float l = brightness(c);
  c = clamp(mix(vec3(l), c, grade.x) * (darkTint + tintRange * min(l * 1.4, 1.)), 0., 1.);
  c *= 1. - grade.y + grade.y * c * (3. - 2. * c);
  vec2 v = uv - .5;
  float rim = dot(v, v);
  // A flash lights up the rim and leaves the middle alone: it would hide the road.
  c = c * (1. - rim * grade.z) + flash * smoothstep(.08, .42, rim);
  result = vec4(c, alpha);
}
)glsl";

}  // namespace engine::effects
