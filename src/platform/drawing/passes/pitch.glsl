// How the tent of the sky stands: its top over the eye lies in the middle of the picture, its edge a little below the horizon.
const float Top = 0.7, Edge = -0.12;

vec3 wayTo(vec2 place)
{
    float down = max(abs(place.x), abs(place.y));
    return vec3((place.x + place.y) * 0.5, mix(Top, Edge, down), (place.x - place.y) * 0.5);
}
