R"glsl(
shadow no
// After everything else that is solid: reading the mirror waits for what was handed over before.
order 1450
keyword WET SHEEN SNOW LAMPS
property light _Asphalt .49 .48 .52 1
property light _AsphaltWorn .54 .52 .55 1
property light _Lines 1 .98 .94 1
property light _Kerb 1 .97 .92 1
property light _KerbBlocks 1 .31 .23 1
property float _HalfWidth 5.5
property float _Mirror 1.25
property float _Sheen 0
property float _TrackLength 1
property texture _RaceTrackShadowMap
--- vertex
out vec3 place, up, haze, steady, sunlit;
out vec2 road;  // metres across and along
out float clear;
void main() {
  gl_Position = toScreen * vec4(position, 1);
  place = (toWorld * vec4(position, 1)).xyz;
  up = normalize(mat3(toWorld) * normal.xyz);
  road = texcoord;
  float f = fogAmount(place, fog.w);
  haze = fogAt(place) * f;
  clear = 1. - f;
  vec3 shade = textureLod(_RaceTrackShadowMap, vec2(texcoord.y / _TrackLength, .5), 0.).rgb;  // tunnels
  steady = ambient(up) * shade;
  sunlit = sunColor.rgb * max(dot(up, sunDirection.xyz), 0.) * shade;
#ifdef SHADOW
  shadowPlace = (shadowMatrix * vec4(place, 1)).xyz * .5 + .5;
#endif
}
--- pixel
in vec3 place, up, haze, steady, sunlit;
in vec2 road;
in float clear;
uniform sampler2D noise;
#ifdef WET
uniform sampler2D mirrored;
#endif

// Share of a pixel covered by a mark whose edge is `inside` metres away.
float mark(float inside, float size) { return clamp(inside / size + .5, 0., 1.); }

void main() {
  float across = abs(road.x), travel = sunDirection.w;
  float sizeX = fwidth(road.x) + 1e-4, sizeY = fwidth(road.y) + travel + 1e-4;
  vec4 grain = texture(noise, road * vec2(.11, .012));

  float lane = _HalfWidth * .6667;
  float fromLane = abs(fract(road.x / lane + .5) - .5) * lane;
  float rubber = 1. - .16 * smoothstep(.75, .15, abs(fromLane - .85)) * (.5 + grain.b);
  vec3 paint = mix(_Asphalt.rgb, _AsphaltWorn.rgb, grain.g) * (.90 + .20 * grain.r) * rubber;

  // Edge lines, dashes of 3 m in 9, kerb blocks of 2.5 m.
  float edge = mark(.10 - abs(across - (_HalfWidth - .95)), sizeX);
  float dash = mark(1.5 - abs(fract(road.y / 9.) * 9. - 4.5), sizeY);
  dash = mix(dash, .33, smoothstep(3., 8., sizeY)) * mark(.085 - abs(across - lane * .5), sizeX);
  paint = mix(paint, _Lines.rgb, max(edge, dash) * (.66 + .26 * grain.b));
  float kerb = mark(across - (_HalfWidth - .55), sizeX);
  float block = mark(abs(fract(road.y / 5.) - .5) * 5. - 1.25, sizeY);
  paint = mix(paint, mix(_Kerb.rgb, _KerbBlocks.rgb, mix(block, .5, smoothstep(1.6, 4.5, sizeY))), kerb);
#ifdef SNOW
  {
    float uneven = (grain.b - .5) * 2.2 + (grain.g - .5) * 1.2;
    float drift = smoothstep(_HalfWidth - 1.9, _HalfWidth - .5, across + uneven);
    float ridge = smoothstep(.38, .72, abs(fromLane - .85) + (grain.b - .5) * .5) * .38;
    paint = mix(paint, _Kerb.rgb * .8, max(ridge, drift * .94));
  }
#endif

  float sun = softSunHere();
  vec3 light = steady + sunlit * sun;
#ifdef SPOT
  light += spotAt(place, up);
#endif
#ifdef LAMPS
  {  // street lamps on alternating sides
    float k = road.y / streetLamp.w;
    float dy = (fract(k) - .5) * streetLamp.w;
    float dx = road.x - (mod(floor(k), 2.) < .5 ? -1. : 1.) * (_HalfWidth - 1.);
    light += streetLamp.rgb * (1. / (1. + .035 * dy * dy + .05 * dx * dx) - .12);
  }
#endif
  vec3 c = paint * light;

  vec3 view = normalize(eye.xyz - place);
#ifdef SHEEN
  float shine = max(dot(reflect(-view, up), sunDirection.xyz), 0.);
  shine *= shine;
  shine *= shine;
  shine *= shine;
  c += sunColor.rgb * (_Sheen * shine * sun * (.45 + grain.g) * (1. - kerb * .5));
#endif

  float glow = 0.;
#ifdef WET
  float puddle = smoothstep(.36, .62, grain.g * .8 + grain.b * .25);
  vec2 at = gl_FragCoord.xy * picture.xy;
  float ripple = (grain.r - .5) * .012;
  vec3 mirror = texture(mirrored, at + vec2(ripple, ripple * .5)).rgb * .45 +
                texture(mirrored, at + vec2(-ripple, .018)).rgb * .33 +
                texture(mirrored, at + vec2(ripple, -.022)).rgb * .22;
  float flatness = 1. - max(view.y, 0.);
  flatness *= flatness;
  float share = (.16 + .84 * flatness * flatness) * mix(.42, 1.15, puddle) * (1. - kerb * .6);
  c = c * mix(1., .45, puddle) + mirror * mirror * share * _Mirror;
  glow = dot(mirror, mirror) * share * .16 * _Mirror;
#endif
#ifdef POINTS
  for (int i = 0; i < POINTS; i++) {
    vec3 from = place - pointPlace[i].xyz;
    float away = dot(from, from);
    c += pointColor[i].rgb * (.05 + paint) / (1. + away * away * pointPlace[i].w);
  }
#endif
  result = vec4(sqrt(c * clear + haze), glow);
}
)glsl"
