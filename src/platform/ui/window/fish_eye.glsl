// Bulges the middle of the picture towards the player; "amount" goes from 0 to 0.25.
#define EFFECT 1
#include "canvas.glsl"
#if !CORNERS
uniform float amount;

vec4 effect(vec4 pixel, vec2 share)
{
    vec2 fromMiddle = share - 0.5;
    // The border stays where it is.
    float bulge = 2.0 * amount * max(0.0, 1.0 - 4.0 * dot(fromMiddle, fromMiddle));
    return pixelFrom(share, -fromMiddle * bulge);
}
#endif
