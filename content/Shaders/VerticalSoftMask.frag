// Fades out in a band at the upper and one at the lower edge of a window; heights count from the top of the screen.
uniform vec4 _yMin;
uniform vec4 _yMax;
uniform vec4 _yRangeTop;
uniform vec4 _yRangeBottom;

vec4 shade(vec2 uv)
{
    float y = 1.0 - view.y;
    vec4 color = look(uv);
    color *= clamp((y - _yMin.x) / max(_yRangeTop.x, 0.00001) + 1.0, 0.0, 1.0);
    color *= clamp((_yMax.x - y) / max(_yRangeBottom.x, 0.00001) + 1.0, 0.0, 1.0);
    return color;
}
