// Stands before every fragment shader. Each of them says only how it colours a point: vec4 shade(vec2 uv).
// Colours have straight alpha throughout. What a material does not set is 0, or a white texture.

in vec2 uv;
in vec2 view;
in vec4 tint;

uniform sampler2D picture;
uniform sampler2D mask;

out vec4 result;

vec4 shade(vec2 uv);

// The picture at a point, a little sharper than its levels alone would show it.
vec4 look(vec2 uv)
{
    vec4 color = texture(picture, uv, -0.5);
#ifdef ON_SCREEN
    // What was drawn before comes multiplied by its alpha.
    color.rgb /= max(color.a, 0.0001);
#endif
    return color;
}

void main()
{
    result = shade(uv) * tint;
#ifdef MASKED
    result.a *= texture(mask, view).a;
#endif
}
