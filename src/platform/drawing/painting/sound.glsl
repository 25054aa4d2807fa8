// Lets a still picture of sound bars, waves or rain move with eight bands of tones.
#include "screen.glsl"
#if !CORNERS
uniform sampler2D picture;
uniform vec4 settings, more; // the bands, the bass first
uniform vec4 motion;         // how it moves, and the time
out vec4 pixel;

float band(float share)
{
    float at = clamp(share, 0.0, 1.0) * 7.0, low = floor(at);
    vec2 pair = vec2(0);
    for (int i = 0; i < 8; i++)
    {
        float level = i < 4 ? settings[i] : more[i - 4];
        if (float(i) == low) pair.x = level;
        if (float(i) == min(low + 1.0, 7.0)) pair.y = level;
    }
    return mix(pair.x, pair.y, at - low);
}

void main()
{
    vec2 q = uv, away = uv - 0.5;
    float light = 1.0, far = length(away);
    if (motion.x < 0.5) q.y = 1.0 - (1.0 - q.y) / (0.25 + 1.15 * band(q.x));                                     // stands on its lower side
    else if (motion.x < 1.5) q.y = 0.5 + away.y / (0.25 + 1.15 * band(abs(away.x) * 2.0));                       // swings about its middle
    else if (motion.x < 2.5)                                                                                     // grows out of a ring
    {
        float ring = 0.17, grown = 0.25 + 1.15 * band(abs(atan(away.x, away.y)) / 3.1416);
        q = 0.5 + away * (far > ring ? (ring + (far - ring) / grown) / far : 1.0);
    }
    else if (motion.x < 3.5) light = 0.2 + 1.3 * band(far * 2.0);                                                // runs outwards
    else if (q.y < 0.82)                                                                                         // falls
    {
        q.y = fract(q.y / 0.82 - motion.y * 0.45) * 0.82;
        light = 0.35 + band(0.1) + band(q.x) * 0.5;
    }
    vec4 color = texture(picture, q);
    color.a *= min(light, 1.0) * (q == clamp(q, 0.0, 1.0) ? 1.0 : 0.0);
    pixel = color;
}
#endif
