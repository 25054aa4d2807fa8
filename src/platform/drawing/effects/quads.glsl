// Smoke, sparks, lines and marks. SOFT lets them fade into what they touch, DISPLAY ends in finished colours.
#include "frame.glsl"
#include "light.glsl"
#include "tone.glsl"
#include "depth.glsl"

PASS vec2 uv;
PASS vec2 around;     // -1 to 1 across the piece
PASS vec4 tint;       // light and opacity
FLAT vec4 manner;     // softness or share of the way, shine, roundness, whether it is seen through things
FLAT vec3 sunSide;    // towards the sun, as seen from the piece
FLAT float height;    // of the eyes above it

#if CORNERS
layout(location = 0) in vec4 fromLeft;
layout(location = 1) in vec4 fromRight;
layout(location = 2) in vec4 toLeft;
layout(location = 3) in vec4 toRight;
layout(location = 4) in vec4 light;
layout(location = 5) in vec4 cell;
layout(location = 6) in vec4 look;
#include "sun.glsl"

// Once for the whole piece: it has no surface of its own.
vec3 fallen(vec3 at)
{
    vec3 sum = (ambientLight(vec3(0, 1, 0), at) * 2.0 + ambientLight(normalize(eye.xyz - at), at)) / 3.0;
    // Light that wanders through a cloud loses its colour.
    sum = mix(sum, vec3(brightness(sum)), 0.4);
    sum += sunColor.rgb * (0.6 * textureLod(shadowMap, shadowPlace(at, vec3(0)), 0.0));
    for (int i = 0, rest = int(probe.w); rest > 0; rest--, i++)
    {
        vec3 way;
        sum += 0.5 * lampLight(i, at, way);
    }
    return sum;
}

void main()
{
    vec2 place = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec4 corner = mix(mix(fromLeft, fromRight, place.x), mix(toLeft, toRight, place.x), place.y);
    vec3 middle = (fromLeft.xyz + fromRight.xyz + toLeft.xyz + toRight.xyz) * 0.25;
    uv = cell.xy + cell.zw * place;
    around = place * 2.0 - 1.0;
    tint = vec4(light.rgb * mix(vec3(1), look.y > 0.0 ? fallen(middle) : vec3(1), look.y), corner.w);
    // How much nearer a layer on the ground counts, to lie over what rises from it so far.
    height = max(eye.y - middle.y, 0.3);
    float rise = min(-look.x / height, 0.5);
    manner = vec4(look.x < 0.0 ? -rise : look.x, light.w, look.z, look.w);
    vec3 right = normalize(fromRight.xyz - fromLeft.xyz + vec3(1e-6)), up = normalize(toLeft.xyz - fromLeft.xyz + vec3(1e-6));
    sunSide = vec3(dot(sunWay.xyz, right), dot(sunWay.xyz, up), dot(sunWay.xyz, normalize(eye.xyz - middle)));
    gl_Position = toClip * vec4(corner.xyz - eye.xyz, 1);
#ifdef DISPLAY
    // Where nothing fades, the ground would cut smoke off along a straight line: it lies before it instead. What reaches below the
    // middle of the piece counts as if it lay as high as that, however flat one looks.
    vec3 away = corner.xyz - eye.xyz;
    float above = max(eye.y - middle.y, 0.1), lying = above / (above + max(middle.y - corner.y, 0.0));
    // High above the eyes there is no ground, and smoke of chimneys would come before houses that hide it.
    lying = max(lying, min(0.5 * (middle.y - eye.y), 1.0));
    vec4 nearer = toClip * vec4(away * max(min(1.0 - 0.6 * length(toLeft.xyz - fromLeft.xyz) / length(away), lying), 0.3), 1);
    if (look.x > 0.0) gl_Position.z = nearer.z / nearer.w * gl_Position.w;
    vec4 lifted = toClip * vec4(away * (1.0 - rise), 1);
    if (look.x < 0.0) gl_Position.z = lifted.z / lifted.w * gl_Position.w;
#endif
    if (look.w > 0.0) gl_Position.z = gl_Position.w;
}
#else
uniform sampler2D colorMap;
uniform sampler2D picture; // depth of the scene
out vec4 pixel;

void main()
{
    vec4 shape = texture(colorMap, uv);
    float opacity = shape.a * tint.a, own = 1.0 / gl_FragCoord.w;
#ifdef SOFT
    float behind = distanceOf(texelFetch(picture, ivec2(gl_FragCoord.xy), 0).r) - own;
    opacity *= manner.x > 0.0 ? clamp(behind / manner.x, 0.0, 1.0) : step(0.0, behind - min(manner.x, 0.0) * own + manner.w * 1e9);
    // What reaches over an edge would hang in the air.
    if (manner.x < 0.0) opacity *= 1.0 - smoothstep(0.2, 0.4, behind / own * height);
#endif
    // Nobody walks into a wall of smoke.
    opacity *= clamp(own * 2.5 - 0.4, 0.0, 1.0);
    if (range.w > 0.0 && manner.z > 0.0) opacity *= smoothstep(range.w, range.w * 1.5, own);
    if (opacity < 0.002) discard;

    vec3 light = asLight(shape.rgb) * tint.rgb;
    if (manner.z > 0.0)
    {
        vec3 n = vec3(around, sqrt(max(1.0 - dot(around, around), 0.0)));
        light *= mix(1.0, 0.75 + 0.5 * clamp(0.5 + 0.5 * dot(n, sunSide), 0.0, 1.0), manner.z);
    }
#ifdef DISPLAY
    // What shines must fade as light does, or its soft edges would turn grey.
    light = shown(light * (eye.w * mix(1.0, opacity, manner.y))) * mix(opacity, 1.0, manner.y);
#else
    light = min(light, vec3(6e4)) * opacity;
#endif
    pixel = vec4(light, opacity * (1.0 - manner.y));
}
#endif
