// What a bright lamp does in a lens: a glow at its place and ghosts on the way through the middle of the picture.
#include "frame.glsl"
#include "tone.glsl"
#include "depth.glsl"

#if CORNERS
layout(location = 0) in vec4 lamp;    // place; w: how far round it must be free, in metres
layout(location = 1) in vec4 element; // place on the way, size, turn, brightness
layout(location = 4) in vec4 light;
layout(location = 5) in vec4 cell;
uniform sampler2D picture;
out vec2 uv;
out vec3 tint;

void main()
{
    vec4 clip = toClip * vec4(lamp.xyz - eye.xyz, 1);
    vec2 at = clip.xy / clip.w, spread = lamp.w / clip.w * vec2(screen.y * screen.z, 1);
    float free = 0.0;
    for (int i = 0; i < 12; i++)
    {
        float turn = float(i) * 2.39996;
        vec2 there = at * 0.5 + 0.5 + vec2(cos(turn), sin(turn)) * sqrt((float(i) + 0.5) / 12.0) * spread;
        free += step(clip.w - lamp.w * 2.0, distanceOf(textureLod(picture, there, 0.0).r));
    }
    vec2 outside = max(abs(at) - 0.92, 0.0) * 8.0;
    free *= clamp(1.0 - max(outside.x, outside.y), 0.0, 1.0) / 12.0;

    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    uv = cell.xy + cell.zw * corner;
    tint = light.rgb * (element.w * free);
    float s = sin(element.z), c = cos(element.z);
    vec2 side = mat2(c, s, -s, c) * (corner * 2.0 - 1.0) * element.y * vec2(screen.y * screen.z, 1);
    gl_Position = clip.w <= 0.0 || free <= 0.0 ? vec4(2, 2, 2, 1) : vec4(at * (1.0 - element.x) + side, 0, 1);
}
#else
in vec2 uv;
in vec3 tint;
uniform sampler2D colorMap;
out vec4 pixel;

void main()
{
    vec4 shape = texture(colorMap, uv);
    vec3 light = asLight(shape.rgb) * tint * shape.a;
#ifdef DISPLAY
    light = shown(light * eye.w);
#endif
    pixel = vec4(light, 0);
}
#endif
