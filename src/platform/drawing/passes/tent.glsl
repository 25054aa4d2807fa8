// Shows the finished sky. Its picture lies on a tent round the eye, whose four sides are flat: so places on it follow from the corners,
// and pixels have nothing to work out. What lies below its edge looks like that.
#include "frame.glsl"
#include "depth.glsl"
#include "pitch.glsl"

PASS vec2 at;

#if CORNERS
void main()
{
    // Two triangles for each side of the picture: one up to the middle, the other down to below one's feet.
    const vec2 corners[5] = vec2[5](vec2(1, 1), vec2(1, -1), vec2(-1, -1), vec2(-1, 1), vec2(1, 1));
    int side = gl_VertexID / 6, corner = gl_VertexID % 3;
    bool isLow = gl_VertexID % 6 > 2;
    vec2 place = corner < 2 ? corners[side + corner] : isLow ? (corners[side] + corners[side + 1]) * 0.5 : vec2(0);
    at = place * 0.5 + 0.5;
    gl_Position = toClip * vec4(corner == 2 && isLow ? vec3(0, -1, 0) : wayTo(place), 0);
    gl_Position.z = Farthest * gl_Position.w;
}
#else
// Each thing brings a picture of its own there, so nobody misses what this replaces.
uniform sampler2D lightMap;
out vec4 pixel;

void main()
{
    pixel = texture(lightMap, at);
}
#endif
