R"glsl(
keyword STREAK ROUND TEXTURED
property color _BaseColor 1 1 1 1
property texture _MainTex
property vector _MainTex_ST 1 1 0 0
property vector _Fade 0 0 0 0
--- vertex
// Colour without light: patches, streaks, flames, mountains far away.
out vec4 c;
out vec2 uv;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  float near = 1.;  // grows to full strength between two distances
  if (_Fade.y > 0.) near = smoothstep(_Fade.x, _Fade.y, length((toWorld * vec4(position, 1)).xyz - eye.xyz));
  c = vec4(color.rgb * _BaseColor.rgb, color.a * _BaseColor.a * near);
  uv = texcoord * _MainTex_ST.xy + _MainTex_ST.zw;
}
--- pixel
in vec4 c;
in vec2 uv;
void main() {
  dissolveLevels();
  float k = 1.;
#ifdef STREAK
  vec2 p = abs(uv * 2. - 1.);
  k = max(0., 1. - p.x) * max(0., 1. - p.y);
#elif defined(ROUND)
  vec2 p = uv * 2. - 1.;
  k = max(0., 1. - dot(p, p));
  k *= k;
#endif
  result = vec4(c.rgb, c.a * k);
#ifdef TEXTURED
  result *= texture(_MainTex, uv);
#endif
}
)glsl"
