// Moves the parts of a picture to and fro, as far as a height map says; each of its channels moves by itself.

uniform sampler2D _HeightTex;
uniform vec4 _HTCTransform; // where the picture lies on the height map: corner and size
uniform vec4 _OffsetRG;
uniform vec4 _OffsetBA;

vec4 shade(vec2 uv)
{
    vec4 height = texture(_HeightTex, _HTCTransform.xy + uv * _HTCTransform.zw);
    vec2 offset = height.r * _OffsetRG.xy + height.g * _OffsetRG.zw + height.b * _OffsetBA.xy + height.a * _OffsetBA.zw;
    return look(uv - offset);
}
