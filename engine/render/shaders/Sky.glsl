R"glsl(
order 1900
cull none
property texture _MainTex
property vector _SunPlace 0 1 0 0
property color _SunColor 1 1 1 1
property float _SunSize 0
--- vertex
out vec3 ray;
void main() {
  gl_Position = vec4(position.xy, 1, 1);
  ray = mat3(toWorld) * vec3(position.xy, 1);
}
--- pixel
in vec3 ray;
// The texture holds 180 degrees, mirrored behind the camera; so it can't hold the sun, or there would be two.
void main() {
  vec3 d = ray;
  float flatness = inversesqrt(dot(d.xz, d.xz));
  float turn = atan(d.x, d.z) * .31831;
  if (abs(turn) > .5) turn = sign(turn) - turn;
  vec3 c = texture(_MainTex, vec2(turn + .5, 1. - (d.y * flatness + .1) / 1.1)).rgb;
  float glow = 0.;
  if (_SunSize > 0.) {
    float near = max(dot(normalize(d), normalize(_SunPlace.xyz)), 0.);
    float halo = exp2((near - 1.) * 90.) * .42 + exp2((near - 1.) * 12.) * .26;
    float disc = smoothstep(-.00006, .00006, near - _SunSize);
    c = mix(c, _SunColor.rgb, clamp(halo + disc, 0., 1.));
    glow = disc * .45 + halo * halo * .25;
  }
  result = vec4(c, glow);
}
)glsl"
