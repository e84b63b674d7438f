// Stands before every fragment shader. Each of them says only how it colours a point: vec4 shade(vec2 uv).
// Colours have straight alpha there. What a material does not set is 0, or a white texture.

in vec2 uv;
in vec2 view;
in vec4 tint;

uniform sampler2D picture;
uniform sampler2D mask;
uniform float level; // of the picture, that fits the size at which it shows

out vec4 result;

vec4 shade(vec2 uv);

// The picture itself is kept multiplied by its alpha, so that what cannot be seen never colours its neighbours.
vec4 straight(vec4 color)
{
    return vec4(color.rgb / max(color.a, 0.0001), color.a);
}

// The picture at a point.
vec4 look(vec2 uv)
{
    return straight(textureLod(picture, uv, level));
}

void main()
{
    result = shade(uv) * tint;
#ifdef MASKED
    result.a *= texture(mask, view).a;
#endif
}
