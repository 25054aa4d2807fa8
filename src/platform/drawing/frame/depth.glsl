// Depth runs from 1 at the eye's nearest point to 0 at the farthest: so it is finest where it is needed, far away.
// What the player holds has the upper half for itself, so that it lies before all else.
float withoutHands(float depth) { return depth > 0.5 ? depth * 2.0 - 1.0 : depth; }

// Old cards keep it in half of the room.
#ifdef HALF_DEPTH
float clipDepth(float depth) { return withoutHands(depth) * 2.0 - 1.0; }
const float Farthest = -1.0;
#else
float clipDepth(float depth) { return withoutHands(depth); }
const float Farthest = 0.0;
#endif

// How many metres ahead something stands; the range is that of the camera, nearest and farthest; z: above 0 without perspective; w: so near there is no smoke.
uniform vec4 range;
float distanceOf(float depth) { return range.z > 0.0 ? mix(range.y, range.x, depth) : range.x * range.y / (range.x + depth * (range.y - range.x)); }
