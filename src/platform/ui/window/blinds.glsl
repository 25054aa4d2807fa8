// Slats that have closed over the image by "progress", 0 to 1.
#define EFFECT 1
#include "canvas.glsl"
#if !CORNERS
uniform float progress;

vec4 effect(vec4 pixel, vec2 share)
{
    const float slats = 12.0;
    return fract(share.y * slats) < progress ? pixel : vec4(0);
}
#endif
