blend glow
cull none
shadow no
property color _BaseColor 1 1 1 1
property float _Arc1 0
--- vertex
// Half a ring that gets shorter: _Arc1 degrees of it are gone.
out vec2 uv;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  uv = texcoord;
}
--- pixel
in vec2 uv;
void main() {
  float left = step(_Arc1 / 180., uv.x), rim = 1. - abs(uv.y * 2. - 1.);
  result = vec4(_BaseColor.rgb, _BaseColor.a * mix(.08, .5, left) * min(1., rim * 2.5));
}
