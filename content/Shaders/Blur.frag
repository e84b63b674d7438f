uniform vec4 Step; // xy: the distance between two looks, as part of the picture

vec4 shade(vec2 uv)
{
    // Each look between two pixels counts for both.
    vec4 sum = look(uv) * 0.227027;
    sum += (look(uv + Step.xy * 1.384615) + look(uv - Step.xy * 1.384615)) * 0.316216;
    sum += (look(uv + Step.xy * 3.230769) + look(uv - Step.xy * 3.230769)) * 0.070270;
    return sum;
}
