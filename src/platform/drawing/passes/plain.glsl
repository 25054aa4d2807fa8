// What scene.glsl shows, for the two lower qualities: a processor that draws pays for each step of each pixel, needed or not. So all
// that may be is done at the corners, and each kind of surface has its own shader without a step too many. A look that is
// new there needs its simple form here. FINE is for the better one of the two. Switches that the corners ask for stand in ScenePass as well: a driver makes what is the same
// for several surfaces only once.
// EVEN is for what is dull and the same all over: it gets its light at the corners. Its pixels ask for nothing that is the same in
// all of them, since the driver reads that anew for each.
#define SWAYS
#ifndef ROOM
#define OUTSIDE
#endif
#include "frame.glsl"
#include "corner.glsl"
#include "light.glsl"
#include "tone.glsl"
#ifdef REFLECTED
#define shown(light) (light)
#endif

// What fades as a whole does so once it is finished: a faint light is no faint colour. Only what glows adds to what is behind.
#if defined(VEIL) && !defined(GLOWING)
#define FADED(light) light
#define FINISHED(light) (light) * opacity
#else
#define FADED(light) (light) * opacity
#define FINISHED(light) light
#endif

#include "look.glsl"

// How much something changes from one pixel of the finished picture to the next, in the row and above it.
#ifdef EVERY_OTHER_COLUMN
#define along(number) (0.5 * dFdx(number))
#else
#define along(number) dFdx(number)
#endif
#if defined(EVERY_OTHER_COLUMN) && !defined(FINE)
#define upwards(number) (0.5 * dFdy(number))
#else
#define upwards(number) dFdy(number)
#endif

// Ground has its corners so far from each other that headlights would light up whole triangles: there the first lamps are worked out
// in each pixel, where it is dark enough for them.
#ifdef DARK
const int Beams = 2;
#endif

PASS vec2 at;         // on its pictures
PASS vec2 lightAt;    // on the picture of baked light; without one, how much is there of a wire that was made thicker
#ifdef EVEN
PASS vec4 lit, sunlit; // what a white picture shows in the shade, and what the sun adds; w: how much a black one would, as a share of that
#else
PASS vec3 around;     // the place as seen from the eye
PASS vec3 inside;     // the place on the thing itself
PASS vec3 normal;
PASS vec4 tone;
PASS vec3 fallen;     // all light but the sun's own
#endif
#ifdef PUDDLES
PASS vec4 mirrored;   // the place as seen from the eye; w: how much water lies there
PASS vec4 pond;       // the place on the ground, how far towards the sun it lies from the eye, and how high that stands
#endif
#if defined(GROUND) || defined(GRAINED)
PASS vec2 detailAt;   // on the pictures that repeat all over it
#endif
#ifdef MUDDY
PASS vec3 side;       // the normal on the thing itself
#endif
PASS vec3 nearShadow, farShadow; // where in the picture of shadows
#ifdef FINE
PASS vec3 farthestShadow;
#endif
#if defined(EVEN) && (defined(RELIEF) || defined(DARK))
PASS vec3 around, normal;
#endif
#ifdef DARK
PASS vec3 ownColor;   // what a white picture gives back of a lamp's light
#endif
#ifdef RELIEF
FLAT vec3 towardsSun, towardsSky; // the second as long as light from there is stronger than from elsewhere
#endif
#ifdef REAR
uniform vec4 glass;
FLAT vec3 glassAt;
#endif

// The cheap form of a microfacet highlight; half way to the sun lies where both directions add up.
float shineOf(float roughness, float twice, float half2)
{
    float a = max(roughness, 0.14);
    a *= a;
    float a2 = a * a, narrow = half2 * (a2 - 1.0) + twice;
    return min(a2 * twice * twice / (12.566 * max(twice * 0.25, 0.1) * (a + 0.5) * narrow * narrow), 30.0);
}

#if CORNERS
void main()
{
#ifdef EVEN
#if !defined(RELIEF) && !defined(DARK)
    vec3 around, normal;
#endif
    vec3 fallen;
#endif
    vec3 world = inWorld();
    around = world - eye.xyz;
    normal = normalInWorld();
    normal = normalize(normal);
    // From afar a wire becomes thicker, so that it stays in one piece.
    float pixel = screen.w / length(vec3(toClip[0].y, toClip[1].y, toClip[2].y));
    float missing = form.w > 0.0 ? max(length(around) * pixel * 2.1 - form.w, 0.0) : 0.0;
    around += normal * missing;
    normal = missing > 0.0 ? vec3(0, 1, 0) : normal;
#ifndef EVEN
    inside = position;
    tone = shade;
    // Where the light is baked, dark corners are those that get little of it.
    if (abs(own.x) > 1.5 && abs(own.x) < 2.5) tone.r = brightness(shade.rgb) * 2.2;
#endif
#ifdef MUDDY
    side = packedNormal.xyz;
#endif
    at = texturePlace * form.xy;
    float meaning = abs(own.x);
#if defined(LIGHTMAP) || defined(REFLECTED)
    lightAt = lightPlace;
#else
    lightAt = vec2(form.w > 0.0 ? form.w / (form.w + missing) : 1.0);
#endif
#ifdef REAR
    glassAt = vec3(dot(toX, glass), dot(toY, glass), dot(toZ, glass)) - eye.xyz;
#endif
    gl_Position = toClip * vec4(around, 1);

    float open = meaning < 1.5 ? shade.r : 1.0;
#ifndef EVEN
    // What fills a gap from afar is lit as the panels are: their normal lies in its walls, and looks to whoever sees it.
    // From near, the sun and lamps reach no deeper into it than a pixel: what they light up there would be a bright dotted line.
    float narrow = form.w < 0.0 ? smoothstep(0.45, 0.32, open) : 0.0;
    float filled = form.w < 0.0 ? clamp(length(around) * pixel / -form.w * 1.4 - 0.7, 0.0, 1.0) * smoothstep(0.32, 0.25, open) : 0.0;
    vec3 panel = normal * dot(around, normal) - around;
    panel *= inversesqrt(max(dot(panel, panel), 0.0001));
    normal += panel * (0.05 * narrow) - sunWay.xyz * (max(dot(normal, sunWay.xyz), 0.0) * narrow);
    narrow *= 1.0 - filled;
    open = mix(open, 0.6, filled);
    tone.r = mix(tone.r, 0.6, filled);
    normal = normalize(mix(normal, panel, filled));
#endif
    fallen = ambientLight(normal, world);
    fallen *= own.z > 0.0 ? open * 1.7 : open; // leaves let light through
#ifndef UNLIT
    // Also those that are off: with a loop that ends early, two take as long as all eight do without.
#ifdef EVEN
    const float narrow = 0.0;
#endif
    for (int i = 0; i < 8; i++)
    {
        vec3 way, light = lampLight(i, world, way) * (1.0 - narrow);
#ifdef DARK
        if (i < Beams) light *= float(lampPlace[i].w > 0.0);
#endif
        fallen += light * lampFalls(i, normal, way) * mix(0.4, 1.0, open);
    }
#endif
    // In the evening, small things whose light is baked by day get as much of it as lamps and walls give to others in their place.
    if (meaning > 1.5 && meaning < 2.5) fallen = shade.rgb * mix(vec3(1), min(fallen * 2.2, vec3(1)), weather.z);

#ifdef EVEN
#if defined(GATHERED) && !defined(LIGHTMAP) && !defined(REFLECTED)
    // Things of all colours are drawn as one: CornerStream puts what they are made of where others have places that are not asked for here.
    vec3 paint = position;
    float metal = lightPlace.x, rough = lightPlace.y;
#else
    vec3 paint = color.rgb;
    float metal = surface.x, rough = surface.y;
#endif
    vec3 strength = (paint + 0.0005) * eye.w;
#ifdef FIGURE
    // Faces blush: the shade of their corners has a colour.
    strength *= shade.rgb / max(shade.r, 0.01);
#endif
#ifdef WET
    // Water darkens what soaks it up, most of all level ground, and runs off everything else. Plants are lit as if they were level.
    float wet = isInRoom(world) ? 0.0 : weather.x, level = own.z > 0.0 ? 0.0 : smoothstep(0.80, 0.985, normal.y) * smoothstep(0.35, 0.7, open);
    strength *= 1.0 - wet * (1.0 - metal) * smoothstep(0.3, 0.8, rough) * mix(0.16, weather.y, level);
    rough = mix(rough, min(rough, 0.62), wet);
#endif
#ifdef PUDDLES
    mirrored = vec4(around, wet * level * smoothstep(0.985, 0.998, normal.y)); // on a slope nothing stays
    pond = vec4(world.xz, dot(around, sunWay.xyz), sunWay.y);
#endif
    vec3 toEye = normalize(-around);
    float share = (1.0 - metal) * eye.w / brightness(strength), facing = dot(normal, sunWay.xyz), half2 = max(facing + dot(normal, toEye), 0.0);
    // Dull things mirror so much at once that it is as good as the light they are in.
    lit = vec4(strength * (1.0 - 0.3 * metal), 0.028 * share);
#ifdef DARK
    ownColor = lit.rgb;
#endif
#ifdef REFLECTED
    // Things without a picture of baked light get a white one, which is four times as bright as it should be.
    lit.rgb *= meaning > 2.5 ? vec3(1) : 0.25 * fallen;
#elif !defined(LIGHTMAP)
    lit.rgb *= fallen;
#endif
    sunlit = vec4(strength * sunColor.rgb * ((1.0 - metal) * max(facing, 0.0)), 0.04 * share);
#ifdef PUDDLES
    lit.w *= 1.0 - mirrored.w;
#else
    sunlit.w *= shineOf(rough, 2.0 + 2.0 * dot(toEye, sunWay.xyz), half2 * half2);
#endif
#endif
#if defined(GROUND) || defined(GRAINED)
    detailAt = world.xz * abs(form.z);
#endif
#ifdef RELIEF
    towardsSun = sunWay.xyz;
    float everywhere = 1.0 / brightness(openAmbient[0].rgb + 0.0005);
    towardsSky = everywhere * vec3(brightness(openAmbient[3].rgb), brightness(openAmbient[1].rgb), brightness(openAmbient[2].rgb));
#endif

    // The sun sees without perspective, so its picture lies evenly over a triangle.
    vec3 first = (toShadow * vec4(world, 1)).xyz, lift = mat3(toShadow) * normal * farShadows[0].w;
    // A crown that throws sharp shadows on its own leaves looks as if it had holes.
    first += mat3(toShadow) * sunWay.xyz * min(0.6 * heightOnPlant() * heightOnPlant(), 6.0);
    nearShadow = first + lift;
    farShadow = first * farShadows[0].xyz + farShadows[1].xyz + lift * vec3(2, 2, farShadows[1].w);
#ifdef FINE
    farthestShadow = first * farShadows[2].xyz + farShadows[3].xyz + lift * vec3(2, 2, farShadows[3].w);
#endif
}
#else

uniform sampler2D colorMap, glowMap, lightMap, unevenness, freshMap, overlayMap;
uniform samplerCube surroundings;
uniform sampler2DShadow shadowMap;
out vec4 pixel;

#ifdef REAR
#include "rear.glsl"
#endif

#if defined(GROUND) || defined(GRAINED)
uniform sampler2DArray details;
#endif
#ifdef GROUND
uniform sampler2D weights;

// The strongest sort alone. Twice as bright as it is stored, so that grey changes nothing.
vec3 groundDetail(vec2 at)
{
    vec4 w = texture(weights, at);
    float rest = max(1.0 - dot(w, vec4(1)), 0.0), most = max(max(max(w.x, w.y), max(w.z, w.w)), rest);
    float sort = most == rest ? 4.0 : most == w.x ? 0.0 : most == w.y ? 1.0 : most == w.z ? 2.0 : 3.0;
    return 2.0 * texture(details, vec3(detailAt, sort)).rgb;
}
#endif

#ifdef MUDDY
#include "around.glsl"
#endif

// Of the quality that it is for.
#ifdef FINE
const float ShadowSize = 2048.0;
#else
const float ShadowSize = 1024.0;
#endif

bool isWithinLevel(vec3 place) { return max(abs(place.x - 0.5), abs(place.y - 0.5)) < 0.494; }

float sunlight(float facing)
{
    // The lowest quality has two levels; beyond them the sun shines.
#ifdef FINE
    vec3 rest = isWithinLevel(farthestShadow) ? vec3(0.6666667 + farthestShadow.x * 0.3333333, 0.5 + farthestShadow.y * 0.5, farthestShadow.z) : vec3(2, 0, 0);
#else
    const vec3 rest = vec3(2, 0, 0);
#endif
    vec3 place = isWithinLevel(nearShadow) ? vec3(nearShadow.x * 0.6666667, nearShadow.yz) : isWithinLevel(farShadow) ? vec3(0.6666667 + farShadow.x * 0.3333333, farShadow.y * 0.5, farShadow.z) : rest;

#ifdef FINE
    // Edges are looked up all around, since each pixel of the shadow is a tooth on them, and so is all that lies before one's nose, such as
    // one's own dashboard. The driver ends a loop when none of eight pixels goes on, and always does what is written after an `if`.
    bool isNear = gl_FragCoord.w > 0.6;
    vec2 aside = (isNear ? vec2(1.2, 0.6) : vec2(0.8, 0.0)) / ShadowSize;
    float first = texture(shadowMap, place), sum = first, looks = 1.0, wanted = isNear || abs(first - 0.5) < 0.499 ? 5.0 : 1.0;
    while (looks < wanted)
    {
        sum += texture(shadowMap, vec3(place.xy + aside, place.z));
        looks += 1.0;
        aside = vec2(aside.y * -0.6666667, aside.x * 1.5);
    }
    // Nobody has looked beyond the first one's own edge: by then the mean of all must have come to its end, or that edge with its teeth would show.
    float mean = sum / wanted, sharp = clamp(mean * 2.5 - 0.75, 0.0, 1.0);
    return isNear ? mean : mix(first, sharp, min(16.0 * first * (1.0 - first), 1.0));
#elif defined(COATED) || defined(GLASS)
    // Where the sun glances off a panel, each pixel of the shadow is a long tooth on it. From near one sees that, so there it is
    // looked up to both sides, and all around where these differ.
    vec2 aside = vec2(1.0, 0.6) / ShadowSize;
    float sum = texture(shadowMap, place), looks = 1.0, wanted = gl_FragCoord.w > 0.2 && abs(facing - 0.32) < 0.3 ? 3.0 : 1.0;
    while (looks < wanted)
    {
        sum += texture(shadowMap, vec3(place.xy + aside, place.z));
        looks += 1.0;
        aside = looks == 3.0 ? vec2(aside.y * 0.6666667, -aside.x * 1.5) : -aside;
        wanted = looks == 3.0 && abs(sum - 1.5) < 1.499 ? 5.0 : wanted;
    }
    return sum / wanted;
#else
    return texture(shadowMap, place);
#endif
}

#ifdef RELIEF
uniform sampler2D reliefMap;

// Bumps without stored tangents: the pictures' directions follow from how their places change across the screen.
vec3 bumpOn(vec3 n)
{
    vec3 x = dFdx(around), y = dFdy(around), a = cross(y, n), b = cross(n, x);
    vec2 u = dFdx(at), v = dFdy(at), tilt = texture(reliefMap, at).xy * 2.0 - 1.0;
    vec3 right = a * u.x + b * v.x, down = a * u.y + b * v.y;
    float size = sign(dot(x, a)) * inversesqrt(max(max(dot(right, right), dot(down, down)), 1e-12));
    return (right * tilt.x - down * tilt.y) * (size * wear.z);
}
#endif

// For numbers from 0 on, close enough.
float fade(float x)
{
    float share = max(1.0 - x * 0.125, 0.0);
    share *= share;
    share *= share;
    return share * share;
}

// Of what is the same in all pixels, the driver gets the first number of a block at once, and searches for any other in each pixel.
layout(std140) uniform AirRed { float airRed; };
layout(std140) uniform AirGreen { float airGreen; };
layout(std140) uniform AirBlue { float airBlue; };
layout(std140) uniform AirThickness { float airThickness; };
layout(std140) uniform Exposure { float exposure; };
layout(std140) uniform Dullest { float dullest; };  // level of the surroundings
layout(std140) uniform SunRed { float sunRed; };
layout(std140) uniform SunGreen { float sunGreen; };
layout(std140) uniform SunBlue { float sunBlue; };

#ifdef EVEN
void main()
{
    vec3 own = vec3(1);
    float opacity = 1.0;
#ifdef TEXTURED
    vec4 picture = texture(colorMap, at);
    own = asLight(picture.rgb);
    opacity = picture.a;
#endif
#if defined(CUTOUT) || defined(VEIL)
    opacity *= color.a;
#endif
#if defined(VEIL) && !defined(LIGHTMAP)
    opacity *= lightAt.x;
#endif
#ifdef CUTOUT
    if (opacity < glow.w) discard;
#endif
#ifdef GROUND
    own *= groundDetail(at);
#endif
#ifdef GRAINED
    own *= 2.0 * texture(details, vec3(detailAt, 0)).rgb;
#endif

    vec3 light = lit.rgb * (own + lit.w);
#ifdef RELIEF
    vec3 n = normalize(normal), bump = bumpOn(n);
    light *= max(1.0 + dot(bump, towardsSky), 0.3);
    float sunnier = clamp(1.0 + dot(bump, towardsSun) / max(dot(n, towardsSun), 0.15), 0.0, 2.5);
#else
    const float sunnier = 1.0;
#endif
#ifdef LIGHTMAP
    vec3 soft = texture(lightMap, lightAt).rgb;
    light *= soft * soft * 4.0;
#endif
    float shine = sunlit.w;
#ifdef PUDDLES
    // Water fills the hollows of level ground; the rest of it shines dully.
    float near = inversesqrt(dot(mirrored.xyz, mirrored.xyz)), nv = clamp(-mirrored.y * near, 0.02, 1.0);
    float pool = mirrored.w * smoothstep(0.54, 0.63, texture(unevenness, pond.xy * 0.043).g + 0.25 * (texture(unevenness, pond.xy * 0.31).r - 0.5));
    float roughness = 0.42 - 0.38 * pool, half2 = max(pond.w + nv, 0.0);
    vec4 r = roughness * vec4(-1, -0.0275, -0.572, 0.022) + vec4(1, 0.0425, 1.04, -0.04);
    float k = min(r.x * r.x, fade(6.43 * nv)) * r.x + r.y, back = 0.04 * (r.z - 1.04 * k) + 1.04 * k + r.w;
    // Seen from above, where it mirrors least, it is dark with some sky in it.
    own *= 1.0 - 0.62 * pool;
    light *= 1.0 - 0.62 * pool;
    back += 0.09 * pool;
    // A low sun stands in the water as bright as in the sky.
    shine *= shineOf(roughness, 2.0 - 2.0 * near * pond.z, half2 * half2) * mix(1.0, 25.0 * back, pool);
    light += min(textureLod(surroundings, vec3(mirrored.x, -mirrored.y, mirrored.z), roughness * dullest).rgb * back, vec3(4.0)) * (mirrored.w * exposure * mirroredShare(mirrored.xyz + eye.xyz));
#endif
    light += sunlit.rgb * (sunlight(1.0) * sunnier * (own + shine));
#ifdef DARK
    for (int i = 0; i < Beams; i++)
    {
        vec3 way, beam = lampLight(i, around + eye.xyz, way) * float(lampPlace[i].w < 0.0);
        light += ownColor * own * beam * lampFalls(i, normal, way);
    }
#endif
#ifdef VEIL
    light = FADED(light);
#else
    opacity = 1.0;
#endif
#ifdef GLOWING
    light += glow.rgb * exposure * asLight(texture(glowMap, at).rgb);
#endif
    // How far ahead it lies does for how far away. The driver has divided one by this already, for all that lies between the corners.
    light = FINISHED(shown(mix(FADED(vec3(airRed, airGreen, airBlue)), light, fade(airThickness * (1.0 / gl_FragCoord.w)))));
#ifdef VEIL
    pixel = vec4(light, opacity);
#else
    pixel = inPicture(light);
#endif
}
#else
vec4 uneven(vec3 n, float size)
{
    vec3 side = abs(n);
    return texture(unevenness, (side.y > 0.6 ? inside.xz : side.x > 0.6 ? inside.zy : inside.xy) * size);
}

#ifdef ROOM
// Where a ray inside the room meets its walls, as seen from where the surroundings were caught.
vec3 wayToWall(vec3 ray, vec3 world)
{
    vec3 away = max((roomTo.xyz - world) / ray, (roomFrom.xyz - world) / ray), wall = world + ray * min(min(away.x, away.y), away.z) - probe.xyz;
    float from = roomFrom.w;
    return from == 1.0 && isInRoom(world) ? wall : ray;
}
#else
#define wayToWall(ray, world) ray
#define mirroredShare(world) 1.0
#endif

void main()
{
    vec4 base = color;
    vec3 sunshine = vec3(sunRed, sunGreen, sunBlue);
    float metal = surface.x, roughness = surface.y, coat = surface.z;
    vec2 old = wear.xy;
#ifdef FRESH
    vec4 done = texture(freshMap, at);
    base.rgb = base.rgb * (1.0 - done.a) + asLight(done.rgb);
    metal = mix(metal, fresh.x, done.a);
    roughness = mix(roughness, fresh.y, done.a);
    coat = mix(coat, fresh.z, done.a);
    old = mix(old, vec2(fresh.w, 0), done.a);
#endif
#ifdef TEXTURED
    vec4 own = texture(colorMap, at);
    base *= vec4(asLight(own.rgb), own.a);
#ifdef COATED
    // Gaps, tyres and rubber in a picture of paint wear no varnish: a red sky in them would be rust.
    coat *= clamp(own.g * 3.0 - 0.6, 0.0, 1.0);
#endif
#endif
#ifdef CUTOUT
    if (base.a < glow.w) discard;
#endif
#ifdef OVERLAYS
    // Prints have edges: they are looked up finer than all else, and drawn sharper than they are stored.
    vec4 stuck = texture(overlayMap, at, -1.2), blurred = texture(overlayMap, at, 0.6);
    stuck.rgb = asLight(stuck.rgb);
    stuck = clamp(stuck + (stuck - vec4(asLight(blurred.rgb), blurred.a)) * 0.8, 0.0, 1.0);
    vec3 shining = max(stuck.rgb - stuck.a, vec3(0));
    base = vec4(base.rgb * (1.0 - stuck.a) + stuck.rgb - shining, mix(base.a, 1.0, stuck.a));
    metal *= 1.0 - stuck.a;
    roughness = mix(roughness, 0.3, stuck.a);
#endif
#ifdef FIGURE
    // Faces blush: the shade of their corners has a colour.
    base.rgb *= tone.rgb / max(tone.r, 0.01);
#endif
#ifdef GROUND
    base.rgb *= groundDetail(at);
#endif
#ifdef GRAINED
    base.rgb *= 2.0 * texture(details, vec3(detailAt, 0)).rgb;
#endif
    float square = dot(around, around), near = inversesqrt(square), distance = square * near;
    vec3 n = normalize(normal), toEye = around * -near;

#if defined(LIGHTMAP)
    vec3 soft = texture(lightMap, lightAt).rgb;
    soft *= soft * 4.0;
#else
    vec3 soft = fallen;
#endif
#ifdef RELIEF
    vec3 bump = bumpOn(n);
    soft *= max(1.0 + dot(bump, towardsSky), 0.3);
    n = normalize(n + bump);
#endif
#ifdef LIGHTMAP
    float open = min(brightness(soft) * 2.2, 1.0);
#else
    float open = min(tone.r, 1.0);
#endif

#ifdef SCRATCHED
    // What is bent has lost its paint in thin lines. From where they are narrower than a pixel they would run together into rust.
    float thin = min(0.005 / length(abs(along(inside)) + abs(upwards(inside))), 1.0);
    float line = 1.0 - abs(uneven(n, 1.1).r * 2.0 - 1.0), scraped = (1.0 - tone.a) * smoothstep(0.93, 0.99, line) * smoothstep(0.3, 0.7, uneven(n, 2.3).g) * thin * thin;
    base.rgb = mix(base.rgb, vec3(0.2, 0.19, 0.18), scraped * 0.75);
    roughness = mix(roughness, 0.55, scraped);
    coat *= 1.0 - scraped;
#endif
#ifdef WORN
    vec4 spots = uneven(n, 0.35);
    base.rgb *= 1.0 + old.x * (0.9 * spots.r - 0.45);
    roughness *= 1.0 + old.x * (0.9 * spots.g - 0.45);
#endif
#ifdef DIRTY
#ifdef MUDDY
    const vec3 earth = vec3(0.165, 0.127, 0.088);
    float grime = unevenAllRound(0.8).g;
#else
    const vec3 earth = vec3(0.23, 0.19, 0.14);
    float grime = uneven(n, 0.8).g;
#endif
    float dust = clamp(old.y * (grime * 1.3 + (1.0 - open) * 1.2 + max(n.y, 0.0) * 0.35 - 0.25), 0.0, 1.0);
    base.rgb = mix(base.rgb, earth, dust * 0.85);
    roughness = mix(roughness, 0.9, dust);
    metal *= 1.0 - dust;
    coat *= 1.0 - dust;
#ifdef MUDDY
    // Beyond dust it is mud: it sticks in clots, with drops round them.
    // What comes round more often shows its rows on anything as small as a sign.
    vec4 drops = unevenAllRound(2.3);
    float clots = unevenAllRound(0.21).r * 0.62 + drops.g * 0.16 + drops.r * 0.28 + (1.0 - open) * 0.3 - max(n.y, 0.0) * 0.04;
    base.rgb = mix(base.rgb, mix(vec3(0.05, 0.034, 0.021), vec3(0.13, 0.092, 0.06), drops.g), smoothstep(0.475, 0.6, clots) * clamp(old.y - 1.0, 0.0, 1.0) * 0.97);
#endif
#endif
#ifdef WET
    vec3 world = around + eye.xyz;
    float outside = isInRoom(world) ? 0.0 : weather.x;
    // Water darkens what soaks it up, fills the hollows of level ground, and runs off everything else.
    float level = smoothstep(0.80, 0.985, n.y) * smoothstep(0.35, 0.7, open);
    float pool = level * outside * smoothstep(0.54, 0.63, texture(unevenness, world.xz * 0.043).g + 0.25 * (texture(unevenness, world.xz * 0.31).r - 0.5));
    base.rgb *= 1.0 - outside * (1.0 - metal) * smoothstep(0.3, 0.8, roughness) * mix(0.16, 0.46, level);
    roughness = mix(roughness, mix(min(roughness, 0.62), mix(0.42, 0.04, pool), level), outside);
    n = normalize(mix(n, vec3(0, 1, 0), pool * 0.96));
#endif

    vec3 bare = mix(vec3(0.04), base.rgb, metal), dull = base.rgb * (1.0 - metal);
    float facing = dot(n, sunWay.xyz), angle = dot(n, toEye), twice = 2.0 + 2.0 * dot(toEye, sunWay.xyz);
#if defined(SHINY) || defined(COATED)
    // Small round things would sparkle: what bends within a pixel is as good as rough.
    vec3 bendX = along(n), bendY = upwards(n);
    float bend = min(0.5 * (dot(bendX, bendX) + dot(bendY, bendY)), 0.3);
    roughness *= roughness;
    roughness = clamp(sqrt(sqrt(roughness * roughness + bend)), 0.03, 1.0);
    float nv = clamp(max(abs(angle), (abs(along(angle)) + abs(upwards(angle))) * 1.5), 0.02, 1.0);
#endif

    float sun = max(facing, 0.0) * sunlight(facing), half2 = max(facing + angle, 0.0);
    half2 *= half2;
    float shine = shineOf(roughness, twice, half2);
    vec3 light = dull * (soft + sunshine * sun);
#ifdef COATED
    light = unbleached(light, exposure);
#endif
    vec3 gloss = sunshine * (sun * shine) * bare;

    // Reflections
#ifdef SHINY
    vec4 r = roughness * vec4(-1, -0.0275, -0.572, 0.022) + vec4(1, 0.0425, 1.04, -0.04);
    float k = min(r.x * r.x, fade(6.43 * nv)) * r.x + r.y;
    vec2 share = vec2(-1.04, 1.04) * k + r.zw;
#ifdef COATED
    // Paint stays what it is: seen along a panel it would otherwise have the colour of the hills.
    share.y *= 1.0 - 0.8 * coat;
#endif
    float seen = clamp(open + (sqrt(nv + open) - 1.0) * fade(11.0 * roughness), 0.0, 1.0);
#ifdef GLASS
    // A low sun or a lamp would stand in a pane as a white patch with hard edges.
    const float sharpest = 1.6;
#else
    const float sharpest = 0.0;
#endif
    gloss += min(textureLod(surroundings, wayToWall(reflect(-toEye, n), around + eye.xyz), max(roughness * dullest, sharpest)).rgb * (seen * mirroredShare(around + eye.xyz)) * (bare * share.x + share.y), vec3(4.0));
#else
    // Dull things mirror so much at once that it is as good as the light they are in.
    gloss += soft * bare * 0.7;
#endif

    float opacity = 1.0;
#if defined(GLASS) || defined(VEIL)
    opacity = base.a;
#if defined(VEIL) && !defined(LIGHTMAP)
    opacity *= lightAt.x;
#endif
    light = FADED(light);
#endif
#ifdef VEIL
    gloss = FADED(gloss);
#endif
    light += gloss;

#ifdef COATED
    // A lamp that is mirrored narrower than a pixel would be a dotted line.
    vec3 back = reflect(-toEye, n), backX = along(back), backY = upwards(back);
    float coarseness = 0.5 * log2(max(dot(backX, backX), dot(backY, backY)) * 0.25 * float(textureSize(surroundings, 0).x * textureSize(surroundings, 0).x) + 1e-8);
    float x = 1.0 - nv, x2 = x * x, edge = (0.08 + 0.2 * x2 * x2 * x) * coat;
    float coatRoughness = sqrt(sqrt(0.00001296 + bend));
    vec3 sharp = textureLod(surroundings, wayToWall(back, around + eye.xyz), max(coatRoughness * dullest - 0.4, max(coarseness, 0.0))).rgb * (clamp(open * 1.6 - 0.15, 0.0, 1.0) * mirroredShare(around + eye.xyz));
    float c = coatRoughness * coatRoughness, c2 = c * c, point = half2 * (c2 - 1.0) + twice;
    float glint = min(c2 * twice * twice / (12.566 * max(twice * 0.25, 0.1) * (c + 0.5) * point * point), 400.0);
    light = light * (1.0 - edge) + min(sharp * edge, vec3(2.0)) + sunshine * (sun * edge * glint);
#ifndef RELIEF
    // The rounded rim of a panel, thinner than a pixel, would be a dotted line beside the dark gap: it belongs to that.
    // From afar gaps are filled, and a dark rim would be a dotted line itself.
    light *= max(clamp(1.4 - 12.0 * bend, 0.3, 1.0), min(distance * 0.35 - 0.6, 1.0));
#endif
#endif
#ifdef OVERLAYS
    light += shining * 2.5;
#endif
#ifdef GLOWING
    light += glow.rgb * asLight(texture(glowMap, at).rgb);
#endif
    light = mix(FADED(vec3(airRed, airGreen, airBlue)), light * exposure, fade(distance * airThickness));

#ifdef REAR
    vec3 finished = seenBehind(-toEye, 1.1, 0.03);
#else
    vec3 finished = FINISHED(shown(light));
#endif
    pixel = inPicture(finished);
#if defined(VEIL)
    pixel.a = opacity;
#elif defined(GLASS)
    // What mirrors strongly hides what is behind it.
    pixel.a = clamp(opacity + (1.0 - opacity) * share.y, 0.0, 1.0);
#endif
}
#endif
#endif
