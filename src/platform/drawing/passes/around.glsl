// From all sides at once: mud shows no line where one picture ends and the next begins.
vec4 unevenAllRound(float size)
{
    vec3 share = side * side;
    share *= share * share;
    share /= share.x + share.y + share.z;
    return share.x * texture(unevenness, inside.zy * size) + share.y * texture(unevenness, inside.xz * size) + share.z * texture(unevenness, inside.xy * size);
}
