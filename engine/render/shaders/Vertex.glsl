R"glsl(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;     // a: how much sky light arrives
layout(location = 3) in vec4 material;  // glow, gloss, share of white in the material's colour
layout(location = 4) in vec2 texcoord;
uniform mat4 toWorld, toScreen;  // of the mesh
#ifdef SHADOW
out vec3 shadowPlace;
#endif
)glsl"
