// Triangles where they lie in the picture they wear.
#if CORNERS
layout(location = 0) in vec2 place;
void main() { gl_Position = vec4(place * 2.0 - 1.0, 0, 1); }
#else
uniform vec4 color;
out vec4 pixel;
void main() { pixel = color; }
#endif
