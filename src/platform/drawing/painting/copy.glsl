#include "screen.glsl"
#if !CORNERS
uniform sampler2D picture;
uniform vec4 settings; // the tint
out vec4 pixel;

void main() { pixel = texture(picture, uv) * settings; }
#endif
