#version 330
// Bends the surface of a figure: morphs first, then the four bones that carry each corner.

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 place;
layout(location = 3) in vec4 slots;   // the numbers of the bones
layout(location = 4) in vec4 weights; // how much each of them carries
layout(location = 5) in vec2 own;     // the corner's place in the runs of the morphs, behind its edge

uniform vec4 toView[4];
uniform vec4 toCamera[4];
uniform sampler2D _BonePos;
uniform sampler2D _BoneRot;
uniform sampler2D _VMorphs;   // for each active morph its weight and where its run begins
uniform sampler2D _VMorphTex;
uniform vec4 _VMorphsCount;

out vec2 uv;
out vec3 facing; // as the camera sees it

vec4 read(sampler2D table, int index)
{
    int width = textureSize(table, 0).x;
    return texelFetch(table, ivec2(index % width, index / width), 0);
}

vec3 turn(vec4 rotation, vec3 vector)
{
    return vector + 2.0 * cross(rotation.xyz, cross(rotation.xyz, vector) + rotation.w * vector);
}

vec4 carry(vec4 vector, vec4 rows[4])
{
    return vector.x * rows[0] + vector.y * rows[1] + vector.z * rows[2] + vector.w * rows[3];
}

void main()
{
    vec3 rest = position;
    for (int i = 0; i < int(_VMorphsCount.x); i++)
    {
        vec4 morph = read(_VMorphs, i);
        rest += morph.x * read(_VMorphTex, int(morph.y) + int(own.y)).xyz;
    }

    vec3 at = vec3(0.0);
    vec3 outward = vec3(0.0);
    for (int i = 0; i < 4; i++)
    {
        vec4 rotation = read(_BoneRot, int(slots[i]));
        at += weights[i] * (turn(rotation, rest) + read(_BonePos, int(slots[i])).xyz);
        outward += weights[i] * turn(rotation, normal);
    }

    uv = place;
    facing = carry(vec4(outward, 0.0), toCamera).xyz;
    gl_Position = carry(vec4(at, 1.0), toView);
}
