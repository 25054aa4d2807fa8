// Triangles where they lie in the picture they wear, as far as a cloud of colour reaches them.
#if CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
uniform vec4 cloud; // its middle, and 1 / its radius; 0 is everywhere
out vec3 away, at;

void main()
{
    at = position;
    away = (position - cloud.xyz) * cloud.w;
    gl_Position = vec4(place * 2.0 - 1.0, 0, 1);
}
#else
in vec3 away, at;
uniform vec4 color;
uniform vec4 grain; // how much its rim breaks up, and 1 / the size of the specks
uniform sampler2D picture; // its shape, and how that is held
uniform vec4 right, up;
out vec4 pixel;

float speck(vec3 cell)
{
    cell = fract(cell * vec3(0.1031, 0.103, 0.0973));
    cell += dot(cell, cell.yxz + 33.33);
    return fract((cell.x + cell.y) * cell.z);
}

float specks(vec3 p)
{
    vec3 cell = floor(p), f = p - cell;
    f *= f * (3.0 - 2.0 * f);
    vec4 low = vec4(speck(cell), speck(cell + vec3(1, 0, 0)), speck(cell + vec3(0, 1, 0)), speck(cell + vec3(1, 1, 0)));
    vec4 high = vec4(speck(cell + vec3(0, 0, 1)), speck(cell + vec3(1, 0, 1)), speck(cell + vec3(0, 1, 1)), speck(cell + vec3(1)));
    vec4 sides = mix(low, high, f.z);
    vec2 rows = mix(sides.xy, sides.zw, f.y);
    return mix(rows.x, rows.y, f.x);
}

void main()
{
    float far = length(away);
    if (far >= 1.0) discard;
    float thickness = (1.0 - smoothstep(0.3, 1.0, far)) * texture(picture, vec2(dot(away, right.xyz), -dot(away, up.xyz)) * 0.5 + 0.5).r;
    // Where the cloud is thin, only the specks are covered, and those wholly.
    if (grain.x > 0.0) thickness = mix(thickness, smoothstep(-0.18, 0.18, thickness - specks(at * grain.y)), grain.x);
    pixel = color * thickness;
}
#endif
