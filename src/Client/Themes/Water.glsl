// The surface of the sea. What lies below it has its colour already (InWater); this adds what the surface throws back.

VARYING vec3 position;

#ifdef VERTEX

layout(location = 0) in vec3 Position;

void main()
{
    position = (ObjectToWorld() * vec4(Position, 1)).xyz;
    gl_Position = Project(position);
}

#else

uniform sampler2D _BumpMap;
uniform sampler2D _ReflectionTex;
uniform mat4 _MirrorMatrix;      // from the world to the mirror's picture
uniform vec4 _RefrColor;
uniform vec4 _HorizonColor;
uniform vec4 _TopColor;
uniform vec4 _Reflective;        // 1: the picture of the mirror is there

out vec4 Result;

// Two patterns that cross each other, and long waves under them.
vec2 Slope(vec2 at)
{
    float t = Time.x;
    vec2 slope = texture(_BumpMap, at * 0.13 + vec2(0.020, 0.031) * t).xy + texture(_BumpMap, at * 0.091 - vec2(0.027, 0.011) * t).xy - 1;
    return slope + (texture(_BumpMap, at * 0.017 + vec2(0.004, -0.007) * t).xy - 0.5) * 0.8;
}

void main()
{
    vec3 way = position - CameraPosition.xyz;
    float far = length(way);
    way /= far;
    // Far away the waves even out.
    vec2 slope = Slope(position.xz);
    vec3 normal = normalize(vec3(slope.x, 0, slope.y) * (0.34 / (1 + far * 0.012)) + vec3(0, 1, 0));
    float facing = clamp(dot(-way, normal), 0.0, 1.0);
    float slanting = 1 - facing, slanting2 = slanting * slanting;
    float thrownBack = 0.03 + 0.41 * slanting2 * slanting2 * (1 + slanting);
    vec3 back = reflect(way, normal);
    back.y = abs(back.y);
    float low = 1 - back.y;
    vec3 seen = mix(_TopColor.rgb, _HorizonColor.rgb, low * low * (0.8 + 0.2 * low));
    if (_Reflective.x > 0)
    {
        vec4 place = _MirrorMatrix * vec4(position, 1);
        vec2 at = place.xy / place.w * 0.5 + 0.5 + normal.xz * 0.1;
        vec2 edge = abs(at * 2 - 1);
        seen = mix(texture(_ReflectionTex, at).rgb, seen, smoothstep(0.94, 1.0, max(edge.x, edge.y)));
    }
    // The sun glitters on the steepest little waves, which break its light into sparks close by.
    float t = Time.x;
    vec2 ripples = texture(_BumpMap, position.xz * 0.83 + vec2(0.11, -0.07) * t).xy + texture(_BumpMap, position.xz * 0.57 - vec2(0.05, 0.13) * t).xy - 1;
    vec3 steep = normalize(vec3(slope.x, 0, slope.y) * 1.1 + vec3(ripples.x, 0, ripples.y) * 1.4 + vec3(0, 1, 0));
    float toSun = max(dot(reflect(way, steep), SunDirection.xyz), 0.0);
    for (int i = 0; i < 8; i++)
        toSun *= toSun;
    float glitter = toSun * 1.6 * clamp(1.3 - far * 0.006, 0.0, 1.0);
    // Faint light makes none: then moon and sun may change places.
    glitter *= clamp(max(SunColor.r, SunColor.b) * 14 - 2.6, 0.0, 1.0);
    // A breath of the water's own colour, so that it is never mere glass.
    float body = 0.22;
    float alpha = clamp(thrownBack + body * (1 - thrownBack) + glitter, 0.0, 1.0);
    vec3 own = _RefrColor.rgb * (AmbientColor.rgb + SunColor.rgb * 0.6);
    vec3 color = mix(own, seen, thrownBack / (thrownBack + body * (1 - thrownBack))) + SunColor.rgb * glitter;
    vec4 seenHere = vec4(color, alpha);
#ifdef WATER
    if (CameraPosition.y < position.y)
    {
        // From below the sky is seen in a round window overhead; around it the surface throws the depths back.
        float window = smoothstep(0.58, 0.78, way.y + normal.x * 0.5 + normal.z * 0.3);
        vec3 sky = mix(_HorizonColor.rgb, vec3(1), 0.25) * min(1.0, AmbientColor.g + SunColor.g);
        vec3 below = Water.rgb * (1.5 + (normal.x + normal.z) * 2.5);
        seenHere = vec4(mix(below, sky, window), mix(0.9, 0.5, window));
    }
#endif
    Result = vec4(Fogged(seenHere.rgb, position), seenHere.a);
}

#endif
