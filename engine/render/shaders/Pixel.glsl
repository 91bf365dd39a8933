R"glsl(
out vec4 result;  // a: how much it glows
#ifdef DISSOLVE
uniform vec2 dissolve;  // share of the next level, and 1 for that level itself
#endif
void dissolveLevels() {
#ifdef DISSOLVE
  // Both levels are drawn, and each pixel belongs to one of them.
  float pattern = fract(52.98 * fract(dot(floor(gl_FragCoord.xy), vec2(.06711, .00584))));
  if ((dissolve.x > pattern) != (dissolve.y > .5)) discard;
#endif
}
#ifdef SHADOW
in vec3 shadowPlace;
uniform sampler2DShadow shadowMap;
float rim(vec3 p) {  // the map ends softly
  vec2 q = abs(p.xy * 2. - 1.);
  return smoothstep(.80, .98, max(q.x, q.y));
}
float sunHere() { return max(texture(shadowMap, shadowPlace), rim(shadowPlace)); }
float softSunHere() {
  const vec3 e = vec3(.001, .0008, 0);
  vec3 p = shadowPlace;
  return max((texture(shadowMap, p + e) + texture(shadowMap, p - e)) * .5, rim(p));
}
#else
float sunHere() { return 1.; }
float softSunHere() { return 1.; }
#endif
)glsl"
