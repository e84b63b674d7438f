vec4 shade(vec2 uv)
{
    vec4 color = look(uv);
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    return vec4(min(light * vec3(1.13, 1.0, 0.78), color.a), color.a);
}
