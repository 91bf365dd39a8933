R"glsl(
order 1100
keyword LAMPS
property color _BaseColor 1 1 1 1
property color _BlinkColor 0 0 0 0
property float _LampGlow 1.9
property float _RaceTrackShadowMapU 0
property float _TrackLength 1
property texture _RaceTrackShadowMap
property vector _ReflectionRotationMatrixRow1 1 0 0 0
property vector _ReflectionRotationMatrixRow2 0 1 0 0
--- vertex
out vec3 place, n, haze;
out vec4 paint;
out vec3 kind;  // glow, gloss, the sun's share in a tunnel
out float clear;
#ifdef POINTS
out vec3 lamps;
#endif
void main() {
  vec4 world = toWorld * vec4(position, 1);
  place = world.xyz;
  gl_Position = toScreen * vec4(position, 1);
  n = mat3(toWorld) * normal.xyz;
  vec3 body = mix(color.rgb * _BaseColor.rgb, vec3(1), material.z);
  float shade = textureLod(_RaceTrackShadowMap, vec2(_RaceTrackShadowMapU / _TrackLength, .5), 0.).g;
  paint = vec4(mix(body * body, _BlinkColor.rgb * _BlinkColor.rgb, _BlinkColor.a), color.a * (.5 + .5 * shade));
  kind = vec3(material.xy, shade);
  float f = fogAmount(place, fog.w);
  haze = fogAt(place) * f;
  clear = 1. - f * (1. - .4 * kind.x);
#ifdef POINTS
  lamps = pointsAt(place, normalize(n));
#endif
#ifdef SHADOW
  // Half a metre nearer to the sun: a car throws no shadow on itself, whose edges would flicker.
  shadowPlace = (shadowMatrix * vec4(place + sunDirection.xyz * .5, 1)).xyz * .5 + .5;
#endif
}
--- pixel
in vec3 place, n, haze;
in vec4 paint;
in vec3 kind;
in float clear;
#ifdef POINTS
in vec3 lamps;
#endif
uniform mat4 toWorld;
void main() {
  dissolveLevels();
  vec3 N = normalize(n), view = normalize(eye.xyz - place), ray = reflect(-view, N);
  float facing = max(dot(N, view), 0.), rim = 1. - facing;
  rim *= rim * rim;
  float sun = softSunHere() * kind.z;
  // The surroundings that the paint mirrors: a formula, no cube map.
  float h = ray.y;
  vec3 around = mix(mix(ground.rgb, horizon.rgb * .55, exp2(h * 5.)), mix(horizon.rgb, zenith.rgb, smoothstep(0., .75, h)),
                    smoothstep(-.06, .06, h));
  // What the car passes: light and dark that glide over it.
  around *= 1. + 1.6 * dot(_ReflectionRotationMatrixRow1.xyz, ray) * dot(_ReflectionRotationMatrixRow2.xyz, ray);
#ifdef LAMPS
  {  // street lamps slide over the paint
    float k = abs(fract((_RaceTrackShadowMapU + dot(ray, toWorld[2].xyz) * 9.) / streetLamp.w) - .5);
    around += streetLamp.rgb * (smoothstep(.10, .02, k) * smoothstep(.25, .7, h) * 2.2);
  }
#endif
  // Without the camera's light, cars seen from behind turn brown at dusk and by night.
  vec3 light = ambient(N) * paint.a + sunColor.rgb * max(dot(N, sunDirection.xyz), 0.) * sun +
               cameraLight.rgb * (.25 + .75 * facing) * paint.a;
#ifdef POINTS
  light += lamps;
#endif
  float spot = max(dot(ray, sunDirection.xyz), 0.);
  for (int i = 0; i < 5; i++) spot *= spot;
  vec3 tint = mix(paint.rgb * 1.7 + .03, vec3(1), .12 + .88 * rim);
  vec3 c = paint.rgb * light + sunColor.rgb * spot * sun * kind.y * .8 +
           around * tint * (kind.y * (.34 + .66 * rim) * (.3 + .7 * paint.a));
  c = mix(c, paint.rgb * _LampGlow, kind.x);
  result = vec4(sqrt(c * clear + haze), kind.x * .9);
}
)glsl"
