// One hue: stronger to the right, brighter upwards.
#define EFFECT 1
#include "canvas.glsl"
#if !CORNERS
uniform float hue;

vec4 effect(vec4 pixel, vec2 share)
{
    vec3 color = clamp(abs(fract(hue + vec3(0, 2, 1) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return vec4(mix(vec3(1), color, share.x) * share.y * pixel.a, pixel.a);
}
#endif
