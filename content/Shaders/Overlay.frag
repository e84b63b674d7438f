// Lays a second picture over the whole one.

uniform sampler2D Cover;
uniform vec4 CoverColor;
uniform float Multiply; // 1: the cover darkens what is below; 0: it hides it

vec4 shade(vec2 uv)
{
    vec4 below = look(uv);
    vec4 cover = texture(Cover, uv) * CoverColor;
    vec3 color = below.rgb / max(below.a, 0.0001);
    vec3 covered = mix(cover.rgb, color * cover.rgb, Multiply);
    float alpha = max(below.a, cover.a * (1.0 - Multiply));
    return vec4(mix(color, covered, cover.a) * alpha, alpha);
}
