// Makes parts of a picture half as large, to be seen from afar.
#if CORNERS
layout(location = 0) in vec3 position; // which way its rim lies
layout(location = 1) in vec2 place;
uniform vec4 pixelSize;
out vec2 uv;

void main()
{
    uv = place + position.xy * pixelSize.xy;
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
}
#else
in vec2 uv;
uniform sampler2D picture;
out vec4 pixel;

void main() { pixel = texture(picture, uv); }
#endif
