#version 330

layout(location = 0) in vec2 position; // on the view, from -1 to 1
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;

out vec2 uv;
out vec2 view;
out vec4 tint;

void main()
{
    uv = place;
    view = position * 0.5 + 0.5;
    tint = vec4(color.rgb * color.a, color.a);
    gl_Position = vec4(position, 0.0, 1.0);
}
