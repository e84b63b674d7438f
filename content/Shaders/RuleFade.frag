// Shows the picture bit by bit: first where the rule is dark, last where it is bright.

const float Softness = 0.12;

uniform sampler2D Rule;
uniform float Rate; // 0: nothing is seen; 1: everything

vec4 shade(vec2 uv)
{
    float edge = Rate * (1.0 + Softness) - texture(Rule, uv).r;
    return look(uv) * clamp(edge / Softness, 0.0, 1.0);
}
