// Lines as an unsteady hand draws them, the shakier the greater "amount" is, 0 to 15. It draws anew with each eighth.
#define EFFECT 1
#include "canvas.glsl"
#if !CORNERS
uniform float amount;

vec4 effect(vec4 pixel, vec2 share)
{
    float drawing = floor(amount * 8.0);
    return pixelFrom(share, 0.002 * amount * sin(share.yx * vec2(17, 13) + drawing * vec2(2.4, 4.1)));
}
#endif
