// How many metres ahead something stands, from the depth of the scene.
uniform vec4 range; // near, far
float distanceOf(float depth)
{
    return 2.0 * range.x * range.y / (range.y + range.x - (depth * 2.0 - 1.0) * (range.y - range.x));
}
