R"glsl(
order 1300
--- vertex
// Ground and scenery. Everything but the shadow is worked out for the corners.
out vec4 steady;  // light that needs no sun, fog and glow included
out vec3 sunlit;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  vec3 place = (toWorld * vec4(position, 1)).xyz;
  vec3 n = normalize(mat3(toWorld) * normal.xyz), paint = color.rgb * color.rgb;
  float glow = material.x;
  vec3 neon = paint * 1.9;
  neon /= max(1., max(neon.r, max(neon.g, neon.b)));  // scaled back as a whole, so that neon keeps its hue
  vec3 light = ambient(n) * color.a;
#ifdef SPOT
  light += spotAt(place, n);
#endif
  light = mix(paint * light, neon, glow);
  float f = fogAmount(place, fog.w), haze = f * (1. - .45 * glow);
  steady = vec4(mix(light, fogAt(place), haze), glow * (1. - f * .6));
  float facing = dot(n, sunDirection.xyz);  // leaves also shine from behind; for them the gloss says how much
  sunlit = paint * sunColor.rgb * max(facing, -facing * material.y) * (1. - glow) * (1. - haze);
#ifdef SHADOW
  shadowPlace = (shadowMatrix * vec4(place, 1)).xyz * .5 + .5;
#endif
}
--- pixel
in vec4 steady;
in vec3 sunlit;
void main() {
  dissolveLevels();
  result = vec4(sqrt(steady.rgb + sunlit * sunHere()), steady.a);
}
)glsl"
