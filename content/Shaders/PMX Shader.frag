#version 330
// Lights a figure from above the viewer's left shoulder, in the tones of its own shading picture if it has one.

in vec2 uv;
in vec3 facing;

uniform sampler2D _MainTex;
uniform sampler2D _ToonTex;
uniform sampler2D _EnvTex;
uniform vec4 _DiffuseColor;
uniform vec4 _AmbientColor;
uniform vec4 _SpecularColor; // its power in the last number
uniform vec4 _EnvMode;       // x: the surroundings darken, y: they brighten

out vec4 result;

const vec3 light = vec3(-0.45, 0.65, -0.61);

void main()
{
    vec3 outward = normalize(gl_FrontFacing ? -facing : facing);
    float lit = dot(outward, light) * 0.5 + 0.5;

    // A white picture of one point stands for none.
    vec3 tone = textureSize(_ToonTex, 0) == ivec2(1) ? vec3(mix(0.55, 1.0, smoothstep(0.35, 0.65, lit))) : texture(_ToonTex, vec2(0.0, lit)).rgb;
    vec4 color = texture(_MainTex, uv);
    color.rgb *= min(_AmbientColor.rgb + _DiffuseColor.rgb, 1.0) * tone;
    color.a *= _DiffuseColor.a;

    // What isn't there hides nothing behind it.
    if (color.a < 0.004)
        discard;

    vec3 surroundings = texture(_EnvTex, outward.xy * 0.5 + 0.5).rgb;
    color.rgb *= mix(vec3(1.0), surroundings, _EnvMode.x);
    color.rgb += surroundings * _EnvMode.y;

    vec3 middle = normalize(light - vec3(0.0, 0.0, 1.0));
    color.rgb += _SpecularColor.rgb * pow(max(dot(outward, middle), 0.0), _SpecularColor.a);
    result = vec4(min(color.rgb, 1.0) * color.a, color.a);
}
