shadow no
order 1310
property light _Color .18 .94 1 1
property light _Ground .05 .07 .2 1
--- vertex
// Arrows that run ahead over a dark field. Its texture coordinates are metres, across from the middle.
out vec2 place;
out vec4 haze;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  place = texcoord;
  vec3 there = (toWorld * vec4(position, 1)).xyz;
  haze = vec4(fogAt(there), fogAmount(there, fog.w));
}
--- pixel
in vec2 place;
in vec4 haze;
void main() {
  float way = place.y + abs(place.x) * .9, size = fwidth(way) + .02;
  float phase = abs(fract(way / 2.5 - eye.w * 2.4) - .5) * 2.5;  // metres from the middle of the dark
  float arrow = smoothstep(.6 - size, .6 + size, phase) * step(abs(place.x), 1.55);
  float rim = smoothstep(1.55, 1.6, abs(place.x));
  float light = max(arrow, rim) * (1. - haze.a * .5);
  result = vec4(sqrt(mix(mix(_Ground.rgb, _Color.rgb, light), haze.rgb, haze.a * (1. - .45 * light))), light);
}
