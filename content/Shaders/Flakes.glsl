blend alpha
cull none
shadow no
property color _BaseColor 1 1 1 1
property vector _Wind 0 -1 0 0
property vector _Box 1 1 1 0
property float _Size .03
property float _Streak 0
--- vertex
// What floats in the air. The mesh is a box full of it, which repeats for ever: the camera flies through.
out vec2 along;
out float alpha;
void main() {
  vec3 right = vec3(toScreen[0].x, toScreen[1].x, toScreen[2].x);
  vec3 up = vec3(toScreen[0].y, toScreen[1].y, toScreen[2].y);
  vec3 ahead = vec3(toScreen[0].w, toScreen[1].w, toScreen[2].w);
  vec3 middle = ahead * _Box.x * .4;  // of the box: most of it is in sight
  vec3 place = mod(position + _Wind.xyz * eye.w - eye.xyz - middle, _Box.xyz) - _Box.xyz * .5;
  alpha = 1. - smoothstep(.6, 1., length(place / _Box.xyz) * 2.);
  place += middle;
  // From where it is to where it was when the shutter opened; what falls fast draws a line of `_Streak` seconds.
  vec4 head = toScreen * vec4(place, 1);
  vec4 tail = toScreen * vec4(place + ahead * sunDirection.w - _Wind.xyz * _Streak, 1);
  vec2 scale = vec2(length(right), length(up));
  vec2 way = (tail.xy / tail.w - head.xy / head.w) / scale + vec2(0, 1e-5);
  way = normalize(way);
  vec2 aside = vec2(-way.y, way.x) * texcoord.x, beyond = way * (texcoord.y * 2. - 1.);
  gl_Position = texcoord.y > .5 ? tail : head;
  gl_Position.xy += (aside + beyond) * scale * _Size * color.a;
  alpha *= smoothstep(1.2, 3., head.w);
  if (head.w < 1.) gl_Position = vec4(0, 0, 2, 1);
  along = vec2(texcoord.x, texcoord.y * 2. - 1.);
}
--- pixel
in vec2 along;
in float alpha;
void main() {
  float k = max(0., 1. - along.x * along.x) * max(0., 1. - along.y * along.y);
  result = vec4(_BaseColor.rgb, _BaseColor.a * alpha * min(1., k * 1.6));
}
