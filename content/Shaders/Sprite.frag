vec4 shade(vec2 uv)
{
    return look(uv);
}
