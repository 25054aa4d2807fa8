// A round spot of colour that fades towards its rim.
#include "screen.glsl"
#if !CORNERS
uniform vec4 dab; // xy: its middle, zw: how many radii the picture measures
uniform vec4 color;
uniform float softness;
out vec4 pixel;

void main() { pixel = vec4(color.rgb, color.a * (1.0 - smoothstep(1.0 - softness, 1.0, length((uv - dab.xy) * dab.zw)))); }
#endif
