uniform sampler2D picture, second, third;
uniform mat4 toRear, toSide;
uniform vec4 behind; // w: whether the side of the car is seen, too

// Every mirror is set for whoever looks: its middle shows what lies straight behind, and it bulges a little.
vec3 seenBehind(vec3 way, float eased, float least)
{
    vec3 ray = mix(behind.xyz, reflect(way, normalize(behind.xyz - normalize(glassAt))), 1.6);
    vec4 at = toRear * vec4(ray, 1);
    vec3 seen = texture(picture, at.xy / at.w * 0.5 + 0.5).rgb * 0.9;
    if (behind.w < 0.5) return seen;
    at = toSide * vec4(ray, 1);
    vec2 own = at.xy / at.w * 0.5 + 0.5;
    // The eye is used to the light outside; what sticks on the dark side of the car shall be seen all the same.
    return texture(third, own).r > 0.0 ? texture(second, own).rgb * eased + least : seen;
}
