R"glsl(
shadow no
order 1500
property float _Glitter 0
property float _Sight 0
--- vertex
out vec3 place, paint, haze;
out float clear;
void main() {
  vec4 world = toWorld * vec4(position, 1);
  place = world.xyz;
  paint = color.rgb * color.rgb;
  gl_Position = toScreen * vec4(position, 1);
  float f = fogAmount(place, _Sight > 0. ? _Sight : fog.w);
  haze = fogAt(place) * f;
  clear = 1. - f;
}
--- pixel
in vec3 place, paint, haze;
in float clear;
uniform sampler2D noise;
void main() {
  float time = eye.w;
  vec4 a = texture(noise, place.xz * .021 + vec2(time * .02, time * .011));
  vec4 b = texture(noise, place.xz * .0065 - vec2(time * .006, time * .004));
  vec3 view = normalize(eye.xyz - place);
  float wave = a.g + b.g - 1.;
  float rim = 1. - clamp(view.y * 2.2 + wave * .5, 0., 1.);
  rim *= rim;
  vec3 c = paint * (1. + wave * .55) * (skyLight.rgb * .55 + sunColor.rgb * .62);
  c = mix(c, horizon.rgb * .9, rim * .22);
  float spark = smoothstep(1.22, 1.42, a.g + b.r * .55 + a.b * .35);
  // The path of light under a low sun: wide near the horizon, broken by the waves.
  float path = max(dot(normalize(-view.xz), normalize(sunDirection.xz)), 0.);
  path = pow(path, 60.) * smoothstep(-.35, .35, wave + .25) * _Glitter;
  c += sunColor.rgb * (spark * 1.3 + path);
  result = vec4(sqrt(c * clear + haze), clamp(spark * .35 + path * .3, 0., .8) * clear);
}
)glsl"
