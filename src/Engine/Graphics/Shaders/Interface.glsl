// Boxes with rounded corners, glyphs and images of the interface, all in one pass. Positions are in pixels from the lower left.

VARYING vec2 texCoord;
VARYING vec2 spot;          // from the center of the box, in units
VARYING vec4 color;
flat VARYING vec4 box;      // half width, half height, corner radius, border or softness
flat VARYING vec4 clip;
flat VARYING vec4 edgeColor;
flat VARYING uint kind;     // see ShapeKind; then the texture's index; then whether its colors are multiplied with their alpha

#ifdef VERTEX

layout(location = 0) in vec2 Position;
layout(location = 1) in vec2 TexCoord;
layout(location = 2) in vec2 Spot;
layout(location = 3) in vec4 Box;
layout(location = 4) in vec4 Clip;
layout(location = 5) in vec4 Color;
layout(location = 7) in uint Kind;
layout(location = 8) in vec4 EdgeColor;   // Not 6, which belongs to Marks: drivers may reject two inputs at the same location.

uniform vec2 ScreenSize;

void main()
{
    gl_Position = vec4(Position / ScreenSize * 2 - 1, 0, 1);
    gl_ClipDistance[0] = 1;
    texCoord = TexCoord;
    spot = Spot;
    box = Box;
    clip = Clip;
    color = Color;
    edgeColor = EdgeColor;
    kind = Kind;
}

#else

uniform sampler2D Glyphs;
uniform sampler2D Picture0;
#ifndef PROCESSOR
uniform sampler2D Picture1;
uniform sampler2D Picture2;
uniform sampler2D Picture3;
uniform sampler2D Picture4;
uniform sampler2D Picture5;
uniform sampler2D Picture6;
#endif

out vec4 Result;

const uint PLAIN = 0u, GLYPH = 1u, PICTURE = 2u, SOFT = 3u;

vec4 Picture(uint number, vec2 place, vec2 dx, vec2 dy)
{
#ifdef PROCESSOR
    return textureGrad(Picture0, place, dx, dy);
#else
    switch (number)
    {
        case 0u: return textureGrad(Picture0, place, dx, dy);
        case 1u: return textureGrad(Picture1, place, dx, dy);
        case 2u: return textureGrad(Picture2, place, dx, dy);
        case 3u: return textureGrad(Picture3, place, dx, dy);
        case 4u: return textureGrad(Picture4, place, dx, dy);
        case 5u: return textureGrad(Picture5, place, dx, dy);
        default: return textureGrad(Picture6, place, dx, dy);
    }
#endif
}

// Negative inside the box.
float Outside(vec2 place)
{
    vec2 q = abs(place) - box.xy + box.z;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - box.z;
}

void main()
{
    vec2 dx = dFdx(texCoord), dy = dFdy(texCoord);
    float pixel = max(max(length(dFdx(spot)), length(dFdy(spot))), 1e-5);
    if (any(lessThan(gl_FragCoord.xy, clip.xy)) || any(greaterThanEqual(gl_FragCoord.xy, clip.zw)))
        discard;

    vec4 c = color;
    uint shape = kind & 255u;
    if (shape == GLYPH)
    {
        c.a *= texture(Glyphs, texCoord / vec2(textureSize(Glyphs, 0))).r;
        Result = c;
        return;
    }
    if (shape == PICTURE)
    {
        vec4 picture = Picture(kind >> 8 & 255u, texCoord, dx, dy);
        if ((kind >> 16) != 0u)
            picture.rgb /= max(picture.a, 0.004);
        c *= picture;
    }
    if (box.x > 0)
    {
        float d = Outside(spot);
        if (shape == SOFT)
        {
            float fade = 1 - smoothstep(-box.w, box.w, d);
            Result = vec4(c.rgb, c.a * fade * fade);
            return;
        }
        if (edgeColor.a > 0)
        {
            // Without a border, the highlight covers the part that a box one pixel lower wouldn't cover.
            float edge = box.w > 0 ? clamp(0.5 + (d + max(box.w, pixel)) / pixel, 0.0, 1.0) : clamp(0.5 + Outside(spot + vec2(0, pixel)) / pixel, 0.0, 1.0);
            edge *= edgeColor.a;
            float a = edge + c.a * (1 - edge);
            c = vec4((edgeColor.rgb * edge + c.rgb * c.a * (1 - edge)) / max(a, 0.001), a);
        }
        c.a *= clamp(0.5 - d / pixel, 0.0, 1.0);
    }
    Result = c;
}

#endif
