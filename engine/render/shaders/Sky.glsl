R"glsl(
order 1900
cull none
keyword SUN
property texture _MainTex
property vector _SunPlace 0 1 0 0
property color _SunColor 1 1 1 1
property float _SunSize 0
--- vertex
noperspective out vec3 ray;
void main() {
  gl_Position = vec4(position.xy, 1, 1);
  ray = mat3(toWorld) * vec3(position.xy, 1);
}
--- pixel
noperspective in vec3 ray;
// The texture holds 180 degrees, mirrored behind the camera; so it can't hold the sun, or there would be two.
void main() {
  vec3 d = ray;
  float flatness = inversesqrt(dot(d.xz, d.xz));
  float across = abs(d.x), along = abs(d.z), k = min(across, along) / max(across, along);
  float turn = k * (.31683 - k * k * (.09189 - k * k * .02525));  // its arctangent, in half turns
  if (across > along) turn = .5 - turn;
  if (d.x < 0.) turn = -turn;
  vec3 c = texture(_MainTex, vec2(turn + .5, 1. - (d.y * flatness + .1) / 1.1)).rgb;
  float glow = 0.;
#ifdef SUN
  float near = max(dot(normalize(d), normalize(_SunPlace.xyz)), 0.);
  float halo = exp2((near - 1.) * 90.) * .42 + exp2((near - 1.) * 12.) * .26;
  float disc = smoothstep(-.00006, .00006, near - _SunSize);
  c = mix(c, _SunColor.rgb, clamp(halo + disc, 0., 1.));
  glow = disc * .45 + halo * halo * .25;
#endif
  result = vec4(c, glow);
}
)glsl"
