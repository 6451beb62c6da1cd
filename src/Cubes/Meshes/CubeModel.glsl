// Renders cubes. Texture coordinates are computed from the vertex position (in quarter cells) and the face, so that patterns continue
// across adjacent cubes. The ambient occlusion of a face's four corners is interpolated over the whole face. Values that are constant
// for a face are computed in the vertex shader.

flat VARYING uint tile;          // plus 64 for a broken face, plus 128 for all faces of an explosion fragment
flat VARYING vec4 openness;      // ambient occlusion at the first corner; its change to the right, upwards, and for both
flat VARYING vec3 up;
flat VARYING vec3 around;        // all light except from the sun
flat VARYING vec3 sun;
#ifdef RARE
flat VARYING float studio;       // brightness when rendering an image, or 0
#endif
VARYING vec2 onFace;             // 0 to 1 from the first corner to the third
VARYING vec2 texCoord;           // in tiles
VARYING vec3 position;
VARYING vec4 fog;                // fog color times its opacity; w: visibility of the cube
#ifdef SHADOWS
VARYING vec3 inShade;            // position in the sun's shadow map
flat VARYING vec4 shade;
#endif
#ifdef WATER
VARYING vec3 sight;              // from the camera
flat VARYING vec4 sea;
#endif

uniform vec4 _Color;
uniform float _Studio;           // 1: for an image of a single cube, with separate light

vec3 AroundLight(vec3 up) { return AmbientLight(up) + SecondColor.rgb * max(dot(up, SecondDirection.xyz), 0.0); }

vec3 SunLight(vec3 up) { return SunColor.rgb * max(dot(up, SunDirection.xyz), 0.0); }

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 8) in uint Tile;
layout(location = 9) in uint LightAndFace;
layout(location = 10) in vec2 Normal;

uniform vec4 _MeshValues;        // texture offset of the chunk's corner in tiles; w: tiles per quarter cell

// Unpacks a normal from octahedral mapping. The result isn't normalized.
vec3 Unfold(vec2 n)
{
    float z = 1 - abs(n.x) - abs(n.y);
    vec2 folded = (1 - abs(n.yx)) * vec2(n.x < 0 ? -1 : 1, n.y < 0 ? -1 : 1);
    return vec3(z < 0 ? folded : n, z);
}

// Displaces the corners of broken terrain randomly. Corners at the same point move together. The surface of former large cubes stays flat.
vec3 Torn(vec3 position)
{
    uvec3 seed = uvec3(ivec3(round(position * 4))) * 1664525u + 1013904223u;
    seed += seed.yzx * seed.zxy;
    seed ^= seed >> 16u;
    seed += seed.yzx * seed.zxy;
    return (vec3(seed >> 16u) / 65535 - 0.5) * 0.62 * sign(mod(Position, 16));
}

void main()
{
    mat4 place = ObjectToWorld();
    position = (place * vec4(Position, 1)).xyz;
    bool isPiece = false;
    vec3 torn = vec3(0);
#ifdef RARE
    // The large cubes next to a crater keep their shape.
    isPiece = (LightAndFace >> 15) != 0u && _MeshValues.w < 0.2;
    torn = isPiece ? Torn(position) : torn;
    position += torn;
#endif
    up = normalize(NormalToWorld(place, Unfold(Normal)));
    around = AroundLight(up);
    sun = SunLight(up);
#ifndef RARE
    around *= _Color.rgb;
    sun *= _Color.rgb;
#else
    studio = _Studio > 0 ? up.y > 0.5 ? 1.08 : up.x < -0.5 ? 0.88 : 0.68 : 0;
#endif
#ifdef SHADOWS
    inShade = PlaceInShade(position, up);
    shade = Shade;
#endif
#ifdef WATER
    sight = position - CameraPosition.xyz;
    sea = Sea();
#endif
    fog.a = ClearnessTo(position);
    fog.rgb = FogColor.rgb * (1 - fog.a);

    tile = Tile & 127u | (isPiece ? 128u : 0u);
    vec4 light = vec4(LightAndFace & 7u, LightAndFace >> 3 & 7u, LightAndFace >> 6 & 7u, LightAndFace >> 9 & 7u) / 4;
    openness = vec4(light.x, light.y - light.x, light.w - light.x, light.x - light.y + light.z - light.w);
    onFace = vec2(gl_VertexID + 1 >> 1 & 1, gl_VertexID >> 1 & 1);

    // A tile is two units wide. Broken terrain is never rotated.
    vec3 at = _MeshValues.xyz + Position * _MeshValues.w + torn / 2;
    uint face = LightAndFace >> 12 & 7u;
    gl_Position = Project(position);
    // Faces at a chunk's border exist even where the next chunk covers them. A small depth offset keeps them from showing through the
    // seam. If surfaces of two models are in one plane, the model with smaller cubes is visible, such as a floor built into the ground.
    float border = face < 2u ? Position.y : face < 4u ? Position.z : Position.x;
    gl_Position.z += ((border == 0 || border == 128 ? 1e-6 : 0) + 4e-6 * _MeshValues.w) * gl_Position.w;

    texCoord = face == 0u ? at.xz : face == 1u ? vec2(-at.x, at.z)
        : face == 2u ? at.xy : face == 3u ? vec2(-at.x, at.y)
        : face == 4u ? vec2(-at.z, at.y) : at.zy;
}

#else

uniform sampler2DArray _MainTex; // one layer per tile

#ifdef RARE
// Animated by the game: two layers of heat for lava and poison, and the contraction of the rings on bouncy materials.
uniform sampler2D _NoiseATex;
uniform sampler2D _NoiseBTex;
uniform vec4 _NoiseATex_ST;
uniform vec4 _NoiseBTex_ST;
uniform vec4 _BouncyTex_ST;
#endif

#ifdef CLOTHES
uniform vec4 _Clothes;           // color; w: whether skin keeps its color
#endif

out vec4 Result;

// Two samples along the longer axis of the pixel's footprint keep surfaces at flat angles sharp. They use slightly different mip
// levels, which blends the levels at half the cost of trilinear filtering.
vec3 Surface(vec2 texCoord, uint tile)
{
#ifdef PROCESSOR
    return texture(_MainTex, vec3(texCoord, tile), -0.5).rgb;
#else
    vec2 right = dFdx(texCoord), up = dFdy(texCoord);
    vec2 longer = (dot(right, right) > dot(up, up) ? right : up) / 4;
    return (texture(_MainTex, vec3(texCoord - longer, tile), -1.25).rgb + texture(_MainTex, vec3(texCoord + longer, tile), -0.75).rgb) / 2;
#endif
}

#ifdef RARE
bool Flows(uint tile) { return tile == 57u || tile == 58u; }

// Local temperature of lava and poison, relative to the average.
float Heat(uint tile)
{
    float heat = texture(_NoiseATex, texCoord / 2 + _NoiseATex_ST.zw).r - texture(_NoiseBTex, texCoord / 2 + _NoiseBTex_ST.zw).r;
    return Flows(tile) ? heat : 0.0;
}

// Animates textures: lava and poison flow, also down walls. Bouncy materials grow and shrink around the center of their rings.
vec2 Moved(uint tile, float heat)
{
    vec2 fromMiddle = fract(texCoord) - 0.5, flow = abs(up.y) < 0.5 ? vec2(0, 3 * _NoiseBTex_ST.w) : _NoiseBTex_ST.zw;
    return texCoord + (Flows(tile) ? fract(flow) + 0.1 * heat
        : tile == 26u || tile == 52u ? 2 * (1 - _BouncyTex_ST.xy) * fromMiddle * (4 * fromMiddle * fromMiddle - 1) : vec2(0));
}
#endif

// The bright parts of lava, poison and clouds glow.
float Glow(vec3 surface, uint tile)
{
    float bright = max(surface.r, max(surface.g, surface.b));
    return tile == 57u || tile == 58u ? smoothstep(0.45, 0.9, bright) * 1.15 : tile == 59u ? 0.85 : 0;
}

// Replaces the surface with earth and soot.
vec3 Broken(vec3 surface)
{
    vec3 at = position * 0.9;
    float soot = 0.5 + 0.25 * (sin(at.x + sin(at.z * 1.7) + at.y) + sin(at.z * 1.3 + sin(at.x * 1.9) - at.y * 1.6));
    float grey = dot(surface, vec3(0.3, 0.59, 0.11));
    return mix(vec3(grey), surface, 0.35) * mix(vec3(0.92, 0.74, 0.56), vec3(0.42, 0.38, 0.36), soot);
}

#ifdef CLOTHES
// Recolors clothes, keeping the brightness of stripes and folds. Materials that can be skin keep their color, for example below sleeves.
vec3 Dyed(vec3 surface, uint material)
{
    return _Clothes.a > 0.5 && (material == 3u || material == 8u || material == 18u) ? surface : _Clothes.rgb * (0.3 + 1.25 * dot(surface, vec3(0.3, 0.59, 0.11)));
}
#endif

void main()
{
    uint material = tile & 63u;
#ifdef RARE
    float heat = Heat(material);
    vec3 surface = Surface(Moved(material, heat), material) * _Color.rgb * (1 + heat);
#else
    vec3 surface = Surface(texCoord, material);
#endif
    vec3 light = around, bright = sun, upwards = up;
#ifdef CLOTHES
    surface = Dyed(surface, material);
#endif
#ifdef RARE
    vec3 facet = cross(dFdx(position), dFdy(position));
    if ((tile & 128u) != 0u && dot(facet, facet) > 0)
    {
        upwards = normalize(facet) * sign(dot(facet, up));
        light = AroundLight(upwards);
        bright = SunLight(upwards);
    }
    if ((tile & 64u) != 0u)
        surface = Broken(surface);
#endif
    float open = openness.x + openness.y * onFace.x + (openness.z + openness.w * onFace.x) * onFace.y;
    // Enclosed places keep some bluish ambient light. Sunlight is dimmed less.
    light *= mix(vec3(0.40, 0.43, 0.54), vec3(1), open);
    // Bluish light would make yellow surfaces look olive, so they are tinted amber instead.
    float yellow = clamp((min(surface.r, surface.g) - surface.b - 0.5 * abs(surface.r - surface.g)) * 3.5, 0.0, 1.0);
    light = mix(light, vec3(1.1, 0.98, 0.88) * dot(light, vec3(0.3, 0.59, 0.11)), yellow);
    bright *= mix(0.6, 1.0, open);
#ifdef SHADOWS
    bright *= ShadeLets(inShade, shade);
#endif
    light += bright;
    light = WithLamps(light, LampLight(position, upwards));
#ifdef RARE
    light = max(light, vec3(Glow(surface, material)));
#endif
    vec3 seen = surface * light;
#ifdef WATER
    seen = InWater(seen, sight, sea);
#endif
    seen = seen * fog.a + fog.rgb;
#ifdef RARE
    Result = vec4(studio > 0 ? surface * studio : Seen(seen), _Color.a);
#else
    Result = vec4(seen, 1);
#endif
}

#endif
