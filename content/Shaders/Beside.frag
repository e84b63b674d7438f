// The scene beside the view: mirrored at its edges, and dimmer than what it goes on from.

uniform vec4 Place; // xy: where the part begins, zw: how large it is, as parts of the view

vec4 shade(vec2 uv)
{
    vec2 place = Place.xy + uv * Place.zw;
    vec2 mirrored = abs(mod(place + 1.0, 2.0) - 1.0);
    vec2 way = max(max(-place, place - 1.0), 0.0);
    float light = mix(0.85, 0.55, smoothstep(0.0, 0.7, max(way.x, way.y)));
    return vec4(look(mirrored).rgb * light, tint.a);
}
