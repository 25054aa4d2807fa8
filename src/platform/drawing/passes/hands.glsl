// Where the player holds something before his eyes: see OutlinePass.
#include "screen.glsl"
#if !CORNERS
uniform vec4 line;
out vec4 pixel;
void main() { pixel = line; }
#endif
