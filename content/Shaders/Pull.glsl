blend glow
cull none
shadow no
property color _BaseColor 1 1 1 1
--- vertex
// Rings on the road that run to the middle.
out vec2 uv;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  uv = texcoord * 2. - 1.;
}
--- pixel
in vec2 uv;
void main() {
  float away = length(uv), ring = fract(away * 3. + eye.w * 1.6);
  result = vec4(_BaseColor.rgb, _BaseColor.a * ring * ring * (1. - smoothstep(.55, 1., away)) * smoothstep(.2, .45, away));
}
