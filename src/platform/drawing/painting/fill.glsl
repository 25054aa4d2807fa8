// Triangles where they lie in the picture they wear, as far as a cloud of colour reaches them.
#if CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
uniform vec4 cloud; // its middle, and 1 / its radius; 0 is everywhere
out vec3 away;

void main()
{
    away = (position - cloud.xyz) * cloud.w;
    gl_Position = vec4(place * 2.0 - 1.0, 0, 1);
}
#else
in vec3 away;
uniform vec4 color;
out vec4 pixel;

void main() { pixel = color * (1.0 - smoothstep(0.3, 1.0, length(away))); }
#endif
