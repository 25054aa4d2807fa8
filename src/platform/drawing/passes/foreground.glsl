// The farthest point in each block of the picture.
#include "screen.glsl"
#if !CORNERS
uniform sampler2D picture; // depth
uniform vec4 settings; // xy: number of blocks
out vec4 pixel;

void main()
{
    vec2 size = vec2(textureSize(picture, 0)) / settings.xy, block = floor(gl_FragCoord.xy);
    ivec2 from = ivec2(floor(block * size)), to = ivec2(ceil((block + 1.0) * size));
    float farthest = 1.0;
    for (int y = from.y; y < to.y; y++)
        for (int x = from.x; x < to.x; x++) farthest = min(farthest, texelFetch(picture, ivec2(x, y), 0).r);
    pixel = vec4(farthest > 0.5 ? 0.0 : farthest); // hands turn with the eye, and what they hid comes out behind them
}
#endif
