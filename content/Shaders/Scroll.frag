// The picture moves on for ever. It wraps here, since the textures of the stage do not.

uniform vec4 _Offset;      // xy: how far it has moved, in pictures
uniform vec4 _Scale;       // xy: how many pictures stand side by side
uniform vec4 _Perspective; // how large things look at the lower, left, upper and right edge

vec4 orOne(vec4 value)
{
    return value + vec4(equal(value, vec4(0.0)));
}

vec4 shade(vec2 uv)
{
    vec4 perspective = orOne(_Perspective);
    vec2 near = perspective.yx; // left, lower
    vec2 far = perspective.wz;  // right, upper
    vec2 size = mix(near, far, uv);

    // Along each axis the picture draws together towards its smaller edge, and across it narrows to the middle.
    vec2 along = uv * far / size;
    vec2 at = (along - 0.5) / size.yx + 0.5;
    at = at * orOne(_Scale).xy + _Offset.xy;

    // The levels follow the unbroken course, so that no seam shows where the picture begins anew.
    return textureGrad(picture, fract(at), dFdx(at), dFdy(at)) * tint;
}
