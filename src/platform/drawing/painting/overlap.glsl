// What is opaque in both pictures.
#include "screen.glsl"
#if !CORNERS
uniform sampler2D picture, second;
out vec4 pixel;

void main() { pixel = vec4(texture(picture, uv).a * texture(second, uv).a); }
#endif
