// Lays a small picture of what shines over a finished one.
#include "screen.glsl"
#if !CORNERS
uniform sampler2D picture;
uniform vec4 settings; // x: its share
out vec4 pixel;

void main()
{
    pixel = vec4(texture(picture, uv).rgb * settings.x, 0);
}
#endif
