// All hues, from red at the bottom up to red again.
#define EFFECT 1
#include "canvas.glsl"
#if !CORNERS
vec4 effect(vec4 pixel, vec2 share)
{
    vec3 color = clamp(abs(fract(share.y + vec3(0, 2, 1) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return vec4(color * pixel.a, pixel.a);
}
#endif
