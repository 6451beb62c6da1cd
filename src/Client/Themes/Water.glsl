// The surface of the sea. Objects below it already have their color (InWater); this adds the reflections.
// MIRROR adds an image of the surroundings. Values that are the same everywhere are computed in the few vertices.

VARYING vec3 position;
VARYING vec3 sight;              // from the camera
flat VARYING vec4 low;           // the sky's color at the horizon; w: seconds
flat VARYING vec3 high;          // the sky's color overhead
flat VARYING vec3 own;
flat VARYING vec4 sun;           // w: strength of the glitter; 0 in faint light, when sun and moon replace each other
flat VARYING vec3 toSun;
flat VARYING vec4 fog;
flat VARYING vec4 fogRange;
#ifdef MIRROR
VARYING vec3 inMirror;           // position in the reflection, before the perspective division
#endif

#ifdef VERTEX

layout(location = 0) in vec3 Position;

uniform mat4 _MirrorMatrix;      // from world space to the reflection
uniform vec4 _RefrColor;
uniform vec4 _HorizonColor;
uniform vec4 _TopColor;

void main()
{
    position = (ObjectToWorld() * vec4(Position, 1)).xyz;
    sight = position - CameraPosition.xyz;
    low = vec4(_HorizonColor.rgb, Time.x);
    high = _TopColor.rgb;
    own = _RefrColor.rgb * (AmbientColor.rgb + SunColor.rgb * 0.6);
    sun = vec4(SunColor.rgb, 1.6 * clamp(max(SunColor.r, SunColor.b) * 14 - 2.6, 0.0, 1.0));
    toSun = SunDirection.xyz;
    fog = FogColor;
    fogRange = FogRange;
#ifdef MIRROR
    inMirror = (_MirrorMatrix * vec4(position, 1)).xyw;
#endif
    gl_Position = Project(position);
}

#else

uniform sampler2D _BumpMap;
#ifdef MIRROR
uniform sampler2D _ReflectionTex;
#endif

out vec4 Result;

// Two layers of small waves that move in different directions, and long waves.
vec2 Slope(vec2 at, float t)
{
    vec2 slope = texture(_BumpMap, at * 0.13 + vec2(0.020, 0.031) * t).xy + texture(_BumpMap, at * 0.091 - vec2(0.027, 0.011) * t).xy - 1;
    return slope + (texture(_BumpMap, at * 0.017 + vec2(0.004, -0.007) * t).xy - 0.5) * 0.8;
}

void main()
{
    float far = length(sight), t = low.w;
    vec3 way = sight / far;
    // Distant waves are flatter.
    vec2 slope = Slope(position.xz, t);
    vec3 normal = normalize(vec3(slope.x, 0, slope.y) * (0.34 / (1 + far * 0.012)) + vec3(0, 1, 0));
    float facing = clamp(dot(-way, normal), 0.0, 1.0);
    float slanting = 1 - facing, slanting2 = slanting * slanting;
    float thrownBack = 0.03 + 0.41 * slanting2 * slanting2 * (1 + slanting);
    vec3 back = reflect(way, normal);
    back.y = abs(back.y);
    float level = 1 - back.y;
    vec3 seen = mix(high, low.rgb, level * level * (0.8 + 0.2 * level));
#ifdef MIRROR
    vec2 at = inMirror.xy / inMirror.z * 0.5 + 0.5 + normal.xz * 0.1;
    vec2 edge = abs(at * 2 - 1);
    seen = mix(texture(_ReflectionTex, at).rgb, seen, smoothstep(0.94, 1.0, max(edge.x, edge.y)));
#endif
    // Only the steepest small waves reflect the sun, as separate sparks near the camera.
    vec2 ripples = texture(_BumpMap, position.xz * 0.83 + vec2(0.11, -0.07) * t).xy + texture(_BumpMap, position.xz * 0.57 - vec2(0.05, 0.13) * t).xy - 1;
    vec3 steep = normalize(vec3(slope.x, 0, slope.y) * 1.1 + vec3(ripples.x, 0, ripples.y) * 1.4 + vec3(0, 1, 0));
    float glitter = max(dot(reflect(way, steep), toSun), 0.0);
    for (int i = 0; i < 8; i++)
        glitter *= glitter;
    glitter *= sun.w * clamp(1.3 - far * 0.006, 0.0, 1.0);
    // Always adds some of the water's own color, so that it doesn't look like glass.
    float body = 0.22;
    float alpha = clamp(thrownBack + body * (1 - thrownBack) + glitter, 0.0, 1.0);
    vec3 color = mix(own, seen, thrownBack / (thrownBack + body * (1 - thrownBack))) + sun.rgb * glitter;
#ifdef WATER
    if (sight.y > 0)
    {
        // From below, the sky is only visible in a circle overhead. The rest of the surface reflects the water below.
        float window = smoothstep(0.58, 0.78, way.y + normal.x * 0.5 + normal.z * 0.3);
        vec3 sky = mix(low.rgb, vec3(1), 0.25) * min(1.0, AmbientColor.g + SunColor.g);
        vec3 below = Water.rgb * (1.5 + (normal.x + normal.z) * 2.5);
        color = mix(below, sky, window);
        alpha = mix(0.9, 0.5, window);
    }
    Result = vec4(Fogged(color, position), alpha);
#else
    Result = vec4(Seen(mix(fog.rgb, color, FogClearness(far, fog.w, fogRange)), fogRange.w), alpha);
#endif
}

#endif
