// What a material says of itself; MaterialValues fills it.
layout(std140) uniform Look
{
    vec4 color;
    vec4 glow;      // w: cutout
    vec4 surface;   // metal, roughness, clear coat, kind
    vec4 wear;      // wear, dirt, relief, whether parts of it are fresh: 2 with thick paint as its relief
    vec4 form;      // tiling, size of details, radius of wires or, negative, width of gaps
    vec4 fresh;     // metal, roughness, clear coat, wear
};
