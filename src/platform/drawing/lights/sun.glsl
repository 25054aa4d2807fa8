// How much sun comes to a place. Its shadows lie in one picture: the nearest ones in the left two thirds, two coarser
// levels on the right. See ShadowPass.
uniform sampler2DShadow shadowMap;

bool isWithin(vec2 at) { return max(abs(at.x - 0.5), abs(at.y - 0.5)) < 0.494; }

// Moved off the surface as far as the picture is coarse: less gives stripes, more lets light through thin sheet metal.
vec3 shadowPlace(vec3 at, vec3 n)
{
    vec3 first = (toShadow * vec4(at, 1)).xyz, lift = mat3(toShadow) * n * farShadows[0].w;
    vec3 second = first * farShadows[0].xyz + farShadows[1].xyz, third = first * farShadows[2].xyz + farShadows[3].xyz;
    second += lift * vec3(2, 2, farShadows[1].w);
    third += lift * vec3(2, 2, farShadows[3].w);
    first += lift;

#ifdef DISPLAY
    // The lowest quality has two levels.
    vec3 far = isWithin(second.xy) ? vec3(0.6666667 + second.x / 3.0, second.y * 0.5, second.z) : vec3(2, 0, 0);
#else
    vec3 far = isWithin(second.xy) ? vec3(0.6666667 + second.x / 3.0, second.y * 0.5, second.z)
        : isWithin(third.xy) ? vec3(0.6666667 + third.x / 3.0, 0.5 + third.y * 0.5, third.z) : vec3(2, 0, 0);
#endif
    return isWithin(first.xy) ? vec3(first.x * 0.6666667, first.yz) : far;
}

float sunlight(vec3 at, vec3 n)
{
    vec3 s = shadowPlace(at, n);
#ifdef SIMPLE
    return texture(shadowMap, s);
#else
    const vec2 spread[8] = vec2[8](vec2(-.33, -.94), vec2(.8, -.58), vec2(-.95, .1), vec2(.25, -.2), vec2(-.4, .5), vec2(.9, .3), vec2(.35, .85), vec2(-.2, -.35));
    float sum = 0.0;
    for (int i = 0; i < 8; i++) sum += texture(shadowMap, vec3(s.xy + spread[i] * sunWay.w * vec2(0.6666667, 1), s.z));
    return sum / 8.0;
#endif
}
