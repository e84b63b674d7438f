// Stands before every fragment shader. Each of them says only how it colours a point: vec4 shade(vec2 uv).
// Colours are multiplied by their alpha there, so that what cannot be seen never colours its neighbours; only the textures
// that a material sets come as they were painted. What it does not set is 0, or a white texture.

in vec2 uv;
in vec2 view;
in vec4 tint;

uniform sampler2D picture;
uniform sampler2D mask;
uniform float level; // of the picture, that fits the size at which it shows

out vec4 result;

vec4 shade(vec2 uv);

// The picture at a point, in the colour that it is drawn in.
vec4 look(vec2 uv)
{
    return textureLod(picture, uv, level) * tint;
}

void main()
{
    result = shade(uv);
#ifdef MASKED
    result *= texture(mask, view).a;
#endif
}
