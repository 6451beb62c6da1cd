// Included before every shader. Directions and positions are in world space, and colors are in the screen's color space.

#ifdef VERTEX
#define VARYING out
#else
#define VARYING in
#endif

layout(std140) uniform Frame
{
    mat4 View;
    mat4 Projection;
    mat4 ViewProjection;   // for positions relative to the camera, which are more precise far from the origin
    mat4 SunMatrix;        // world to the sun's shadow map
    vec4 CameraPosition;   // w: near plane
    vec4 CameraForward;    // w: far plane
    vec4 Viewport;         // width, height and their inverses
    vec4 SunDirection;     // towards the sun
    vec4 SunColor;
    vec4 SecondDirection;  // another directional light, without shadows
    vec4 SecondColor;
    vec4 AmbientColor;
    vec4 Shade;            // center of the shadowed area in the shadow map; width of a texel in the world; w: darkness
    vec4 FogColor;         // w: 0 none, 1 linear, 2 exponential, 3 squared
    vec4 FogRange;         // density, start, end; w: loss of color in the image
    vec4 Water;            // color of deep water; w: height of the surface, or far below everything if there is no water
    vec4 Cut;              // plane for mirrors: everything behind it isn't drawn
    vec4 Time;             // seconds; yzw: 1/20, 2 and 3 times that
    vec4 LightCells;       // columns, rows, slices
    vec4 LightDepth;       // slice = log(distance) * x + y; z: start of the lists
};

// The position in the shadow map. An offset along the normal prevents surfaces from casting shadows on themselves.
vec3 PlaceInShade(vec3 position, vec3 normal) { return (SunMatrix * vec4(position + normal * Shade.z * 1.5, 1)).xyz; }

vec3 AmbientLight(vec3 normal) { return AmbientColor.rgb * (0.86 + 0.14 * normal.y); }

// How much of an object's own color is visible through the fog at a distance.
float FogClearness(float away, float kind, vec4 range)
{
    if (kind < 0.5)
        return 1.0;
    if (kind < 1.5)
        return clamp((range.z - away) / max(range.z - range.y, 1e-4), 0.0, 1.0);
    float thick = away * range.x;
    return exp(kind < 2.5 ? -thick : -thick * thick);
}

float FogClearness(vec3 position) { return FogClearness(distance(position, CameraPosition.xyz), FogColor.w, FogRange); }

// The same if the line of sight may lead through water. There is only fog above the water.
float ClearnessTo(vec3 position)
{
#ifndef WATER
    return FogClearness(position);
#else
    float height = CameraPosition.y - Water.w, depth = Water.w - position.y;
    if (height < 0)
        return 1.0;
    return FogClearness(depth > 0 ? mix(CameraPosition.xyz, position, height / (height + depth)) : position);
#endif
}

// The color of deep water, and the camera's depth below the surface.
vec4 Sea() { return vec4(Water.rgb, Water.w - CameraPosition.y); }

// The last step for every color: removes part of the saturation.
vec3 Seen(vec3 color, float grey) { return mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), grey); }

vec3 Seen(vec3 color) { return Seen(color, FogRange.w); }

#ifdef VERTEX

// Different shaders may draw the same surface on top of each other.
invariant gl_Position;

uniform samplerBuffer Objects;
uniform int FirstObject;

// Meshes of packed quads mark the horizontal ones with 128 and more. If a long quad is next to several short ones, rounding would leave
// tiny holes. So they extend a tenth of a pixel beyond their edges, with every shader.
layout(location = 6) in uint Marks;
vec3 overEdge = vec3(0);

mat4 ObjectMatrix(int index)
{
    vec4 x = texelFetch(Objects, index * 3), y = texelFetch(Objects, index * 3 + 1), z = texelFetch(Objects, index * 3 + 2);
    return mat4(x.x, y.x, z.x, 0, x.y, y.y, z.y, 0, x.z, y.z, z.z, 0, x.w, y.w, z.w, 1);
}

#ifdef SKINNED
layout(location = 4) in uvec4 BoneIndices;
layout(location = 5) in vec4 BoneWeights;

mat4 ObjectToWorld()
{
    return ObjectMatrix(FirstObject + int(BoneIndices.x)) * BoneWeights.x + ObjectMatrix(FirstObject + int(BoneIndices.y)) * BoneWeights.y
        + ObjectMatrix(FirstObject + int(BoneIndices.z)) * BoneWeights.z + ObjectMatrix(FirstObject + int(BoneIndices.w)) * BoneWeights.w;
}
#else
mat4 ObjectToWorld()
{
    mat4 place = ObjectMatrix(FirstObject + gl_InstanceID);
    if (Marks >= 128u)
    {
        overEdge = mat3(place) * vec3((gl_VertexID & 2) - 1, 0, (gl_VertexID + 1 & 2) - 1);
        overEdge *= inversesqrt(dot(overEdge, overEdge));
    }
    return place;
}
#endif

// Also correct for uneven scaling. The result isn't normalized.
vec3 NormalToWorld(mat4 m, vec3 normal)
{
    return mat3(cross(m[1].xyz, m[2].xyz), cross(m[2].xyz, m[0].xyz), cross(m[0].xyz, m[1].xyz)) * normal;
}

vec4 Project(vec3 position)
{
    gl_ClipDistance[0] = dot(Cut, vec4(position, 1));
    vec3 sight = position - CameraPosition.xyz;
    return ViewProjection * vec4(sight + overEdge * (length(sight) * 0.00015), 1);
}

// Farther away than everything else, in this direction.
vec4 BehindAll(vec3 direction)
{
    gl_ClipDistance[0] = 1;
    vec4 place = ViewProjection * vec4(direction, 0);
    return vec4(place.xy, place.w * 0.9999998, place.w);
}

// The horizontal and vertical angle of a vertex of the sky, which is a dome of quads around the camera (see CameraPainter.DrawSky).
vec2 SkyAngles()
{
    const int Columns = 48, Rows = 12;
    int quad = gl_VertexID / 6, corner = gl_VertexID % 6;
    ivec2 at = ivec2(quad % Columns + int(corner > 0 && corner < 4), quad / Columns + int(corner > 1 && corner < 5) - Rows);
    return vec2(at) * vec2(6.2831853 / Columns, 1.5707963 / Rows);
}

// For skies: the direction from the camera to this vertex.
vec3 SkyVertex()
{
    vec2 angles = SkyAngles();
    // The end of the circle is exactly at its start.
    if (angles.x > 6.28)
        angles.x = 0;
    vec3 direction = vec3(vec2(sin(angles.x), cos(angles.x)) * cos(angles.y), sin(angles.y)).xzy;
    gl_Position = BehindAll(direction);
    return direction;
}

#else

uniform sampler2DShadow SunShade;
#ifdef PROCESSOR
uniform sampler2D Lamps;
uniform isampler2D LampLists;
#define AT(index) ivec2(index & 1023, index >> 10), 0
#else
uniform samplerBuffer Lamps;
uniform isamplerBuffer LampLists;
#define AT(index) index
#endif
#ifdef FEWLIGHTS
uniform vec4 FewLamps[8];        // position with the inverse of the squared range; color
#endif

// With software rendering, each uniform value that a pixel reads costs as much as a dozen additions. So values that many pixels need are
// passed by the vertices.

// 1 in the sun, 0 in full shadow. The position and the frame's shadow values may be passed by the vertices.
float ShadeLets(vec3 place, vec4 shade)
{
#ifndef SHADOWS
    return 1.0;
#endif
    vec2 edge = abs(place.xy * 2 - 1 - shade.xy);
    float fade = 1 - smoothstep(0.82, 0.965, max(edge.x, edge.y));
    // Two samples that blend four texels each are soft enough, at half the cost of four samples.
    const float texel = 0.6 / SHADE_SIZE;
    float lit = (texture(SunShade, vec3(place.xy - texel, place.z)) + texture(SunShade, vec3(place.xy + texel, place.z))) / 2;
    return fade <= 0 || place.z >= 1 ? 1.0 : 1 - (1 - lit) * fade * shade.w;
}

float SunReaches(vec3 position, vec3 normal) { return ShadeLets(PlaceInShade(position, normal), Shade); }

vec3 OneLamp(vec4 place, vec3 color, vec3 position, vec3 normal)
{
    vec3 way = place.xyz - position;
    float distance2 = max(dot(way, way), 1e-8);
    float near = max(1 - distance2 * place.w, 0.0);
    float facing = max(dot(normal, way) * inversesqrt(distance2) * 0.7 + 0.3, 0.0);
    return color * (near * near * facing);
}

vec3 LampLight(vec3 position, vec3 normal)
{
#ifndef LIGHTS
    return vec3(0);
#endif
    vec3 sum = vec3(0);
#ifdef FEWLIGHTS
    for (int i = 0; i < 8; i += 2)
        sum += OneLamp(FewLamps[i], FewLamps[i + 1].rgb, position, normal);
#else
    float distanceAhead = max(dot(position - CameraPosition.xyz, CameraForward.xyz), 0.01);
    ivec3 cell = ivec3(gl_FragCoord.xy * Viewport.zw * LightCells.xy, log(distanceAhead) * LightDepth.x + LightDepth.y);
    cell = clamp(cell, ivec3(0), ivec3(LightCells.xyz) - 1);
    int place = (cell.z * int(LightCells.y) + cell.y) * int(LightCells.x) + cell.x, list = texelFetch(LampLists, AT(place)).x;
    int first = int(LightDepth.z) + (list >> 8), count = list & 255;
    for (int i = 0; i < count; i++)
    {
        int entry = first + i, lamp = texelFetch(LampLists, AT(entry)).x * 2, color = lamp + 1;
        sum += OneLamp(texelFetch(Lamps, AT(lamp)), texelFetch(Lamps, AT(color)).rgb, position, normal);
    }
#endif
    // Otherwise, many lights together would turn all colors white.
    return sum / (1 + 0.4 * max(sum.r, max(sum.g, sum.b)));
}

// In bright light, a light adds little, because eyes adapt to the sun.
vec3 WithLamps(vec3 light, vec3 lamps) { return light + lamps * clamp(1.5 - 2.1 * light.g, 0.1, 1.0); }

// All light on a surface.
vec3 Light(vec3 position, vec3 normal)
{
    float facing = max(dot(normal, SunDirection.xyz), 0.0);
    vec3 sum = AmbientLight(normal) + SecondColor.rgb * max(dot(normal, SecondDirection.xyz), 0.0);
    if (facing > 0)
        sum += SunColor.rgb * (facing * SunReaches(position, normal));
    return WithLamps(sum, LampLight(position, normal));
}

// Objects in water first lose their red, and finally have the color of deep water. From above, only the depth counts, because light is
// refracted. Underwater, it is lighter when looking up. The sight is the vector from the camera to the position, and the sea is from Sea().
vec3 InWater(vec3 color, vec3 sight, vec4 sea)
{
    float eyeDepth = sea.w, depth = eyeDepth - sight.y;
    vec3 depths = sea.rgb;
    vec4 loss = vec4(-0.42, -0.035, -0.02, -0.11) * max(depth, 0.0);
    if (eyeDepth > 0)
    {
        float way = length(sight);
        depths *= 1.3 + 0.6 * sight.y / max(way, 1e-4);
        loss = vec4(-0.09, -0.012, -0.008, -0.045) * (depth <= 0 ? way * eyeDepth / sight.y : way);
    }
    loss = exp(loss);
    return mix(depths, color * loss.rgb, loss.a);
}

// The same for a sky: below the horizon, there is only the sea.
vec3 SkyInWater(vec3 color, vec3 direction)
{
    float height = CameraPosition.y - Water.w;
    if (height < 0)
        return Water.rgb * (1.3 + 0.6 * direction.y);
    if (direction.y >= 0 || height > 1e6)
        return color;
    vec3 sight = direction * (-height / direction.y);
    // The water's surface ends at the far plane. Beyond that, the sky is still reflected, or there would be a line along the horizon.
    vec4 place = ViewProjection * vec4(sight, 1);
    float slanting = 1 + direction.y, slanting2 = slanting * slanting;
    float thrownBack = place.z > place.w ? 0.03 + 0.41 * slanting2 * slanting2 * (1 + slanting) : 0.0;
    return mix(FogColor.rgb, Water.rgb, FogClearness(CameraPosition.xyz + sight) * (1 - thrownBack));
}

vec3 Fogged(vec3 color, vec3 position)
{
#ifdef WATER
    color = InWater(color, position - CameraPosition.xyz, Sea());
#endif
    return Seen(mix(FogColor.rgb, color, ClearnessTo(position)));
}

#endif
