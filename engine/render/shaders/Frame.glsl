R"glsl(
layout(std140) uniform Frame {
  vec4 eye;           // w: seconds
  vec4 sunDirection;  // towards the sun; w: metres that the camera moves while the shutter is open
  vec4 sunColor;
  vec4 skyLight, groundLight, leftLight, rightLight;
  vec4 fogColor, fogTowardsSun;
  vec4 fog;       // start, density, extra in the valleys, end
  vec4 fogShape;  // 1 where the density counts in its square; 1 where it grows in a straight line
  vec4 zenith, horizon, ground, cameraLight;
  vec4 streetLamp;  // w: metres from lamp to lamp
  vec4 spotPlace, spotDirection, spotColor;
  vec4 pointPlace[4], pointColor[4];  // w: how fast it fades
  vec4 picture;                       // size of a pixel
  mat4 shadowMatrix;
};

vec3 ambient(vec3 n) {
  return mix(groundLight.rgb, skyLight.rgb, n.y * .5 + .5) + leftLight.rgb * max(-n.x, 0.) +
         rightLight.rgb * max(n.x, 0.);
}

float fogAmount(vec3 place, float end) {
  float away = length(place - eye.xyz);
  float f = max(away - fog.x, 0.) * fog.y;
  float valley = fog.z * exp2(-max(place.y - eye.y + 4., 0.) * .12);
  float line = fogShape.y > 0. ? clamp((away - fog.x) / (end - fog.x), 0., 1.) : smoothstep(.6, 1., away / end) * .97;
  return max(1. - exp2(-mix(f, f * f, fogShape.x) - f * valley), line);
}

vec3 fogAt(vec3 place) {
  float sun = max(dot(normalize(place - eye.xyz), sunDirection.xyz), 0.);
  sun *= sun;
  return mix(fogColor.rgb, fogTowardsSun.rgb, sun * sun);
}

#ifdef SPOT
vec3 spotAt(vec3 place, vec3 n) {
  vec3 ray = place - spotPlace.xyz;
  float away = length(ray);
  ray /= away;
  float cone = smoothstep(.88, .995, dot(ray, spotDirection.xyz)) / (1. + away * away * spotPlace.w);
  return spotColor.rgb * cone * (.35 + .65 * max(dot(n, -ray), 0.));
}
#endif
#ifdef POINTS
vec3 pointsAt(vec3 place, vec3 n) {
  vec3 sum = vec3(0);
  for (int i = 0; i < POINTS; i++) {
    vec3 ray = pointPlace[i].xyz - place;
    float away = dot(ray, ray);
    sum += pointColor[i].rgb * max(dot(n, ray * inversesqrt(away + .0001)), 0.) / (1. + away * away * pointPlace[i].w);
  }
  return sum;
}
#endif
)glsl"
