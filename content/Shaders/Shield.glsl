blend glow
shadow no
property color _BaseColor .3 .8 1 1
--- vertex
// A bubble: clear where one looks straight through it, bright at its rim, with a wave that runs over it.
out float light;
void main() {
  vec4 place = toWorld * vec4(position, 1);
  gl_Position = toScreen * vec4(position, 1);
  float through = abs(dot(normalize(mat3(toWorld) * normal.xyz), normalize(eye.xyz - place.xyz)));
  float rim = 1. - through, wave = fract(position.z * .25 - eye.w * .7);
  light = .03 + rim * rim * .35 + .08 * wave * wave * wave;
}
--- pixel
in float light;
void main() { result = vec4(_BaseColor.rgb, _BaseColor.a * light); }
