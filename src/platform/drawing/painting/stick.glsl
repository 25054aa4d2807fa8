// A picture laid onto triangles where they lie in the picture they wear, from its middle outwards along the surface.
#if CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
out vec3 at;

void main()
{
    at = position;
    gl_Position = vec4(place * 2.0 - 1.0, 0, 1);
}
#else
in vec3 at;
uniform sampler2D picture;
uniform vec4 region;  // what is renewed: its middle, and its radius; 0 is everything
uniform vec4 middle, normal;
uniform vec4 toRight, toUp; // shares of its size for each metre
uniform vec4 tint, glow;
uniform vec4 rim;     // the width of the glow, as shares of its size; z: how much it shines
out vec4 pixel;

float cover(vec2 uv)
{
    vec2 inside = step(abs(uv - 0.5), vec2(0.5));
    return texture(picture, uv).a * inside.x * inside.y;
}

void main()
{
    if (region.w > 0.0 && distance(at, region.xyz) >= region.w) discard;
    vec3 away = at - middle.xyz;
    // What lies round an edge is as far away as the way there is long.
    float far = length(away), flatly = length(away - normal.xyz * dot(away, normal.xyz));
    away *= min(far / max(flatly, 1e-5), 2.5);
    vec2 q = vec2(dot(away, toRight.xyz), dot(away, toUp.xyz));
    vec2 soft = fwidth(q);
    // The other side of a thin wall is just as near.
    vec3 outwards = cross(dFdx(at), dFdy(at)) * (gl_FrontFacing ? 1.0 : -1.0); // some views are mirrored
    if (dot(outwards, normal.xyz) < -0.25 * length(outwards)) discard;

    vec2 uv = vec2(q.x + 0.5, 0.5 - q.y), edge = clamp((0.5 - abs(q)) / max(soft, vec2(1e-6)) + 0.5, 0.0, 1.0);
    vec4 color = texture(picture, uv, -0.5) * tint;
    color.a *= edge.x * edge.y;
    // Brighter than it is opaque: so it shines.
    pixel = vec4(color.rgb * color.a, color.a * (1.0 - 0.8 * rim.z));
    if (glow.a <= 0.0) return;

    float near = 0.0;
    for (int ring = 1; ring <= 3; ring++)
        for (int i = 0; i < 12; i++)
        {
            float angle = (float(i) + 0.5 * float(ring)) * 0.5236;
            near += cover(uv + vec2(cos(angle), sin(angle)) * rim.xy * float(ring) / 3.0);
        }
    float light = min(near / 14.0, 1.0) * glow.a * (1.0 - color.a);
    pixel += vec4(glow.rgb, 0.15) * light;
}
#endif
