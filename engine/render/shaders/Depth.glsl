R"glsl(
--- vertex
void main() { gl_Position = toScreen * vec4(position, 1); }
--- pixel
void main() {}
)glsl"
