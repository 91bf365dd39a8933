R"glsl(
order 1400
property texture _MainTex repeat
--- vertex
// Walls with a texture: its colour glows, its alpha darkens the paint.
out vec3 painted, haze;
out vec2 uv;
out float glow;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  vec3 place = (toWorld * vec4(position, 1)).xyz, n = normalize(mat3(toWorld) * normal.xyz);
  float f = fogAmount(place, fog.w);
  vec3 light = ambient(n) * color.a + sunColor.rgb * max(dot(n, sunDirection.xyz), 0.);
  painted = color.rgb * color.rgb * light * (1. - f);
  haze = fogAt(place) * f;
  glow = (1. - f * .72) * material.x * 3.2;
  uv = texcoord;
}
--- pixel
in vec3 painted, haze;
in vec2 uv;
in float glow;
void main() {
  vec4 t = texture(_MainTex, uv);
  vec3 rooms = t.rgb * t.rgb * glow;
  result = vec4(sqrt(painted * t.a + rooms + haze), clamp(dot(rooms, vec3(.3)), 0., .75));
}
)glsl"
