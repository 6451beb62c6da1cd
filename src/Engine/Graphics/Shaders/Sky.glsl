// Two colours from the horizon up, one below it, and a sun. Without WATER only what lies above the horizon is wanted.

VARYING vec3 direction;

#ifdef VERTEX

void main() { direction = SkyVertex(); }

#else

uniform vec4 _TopColor;
uniform vec4 _BottomColor;
uniform vec4 _GroundColor;
uniform vec4 _SunTint;
uniform vec4 _SunSize;

out vec4 Result;

void main()
{
    vec3 way = normalize(direction);
    float height = clamp(way.y, 0.0, 1.0);
    vec3 sky = mix(_BottomColor.rgb, _TopColor.rgb, 1 - pow(1 - height, 2.2));
#ifdef WATER
    if (way.y < 0)
        sky = mix(_BottomColor.rgb, _GroundColor.rgb, smoothstep(0.0, 0.35, -way.y));
#endif

    float toSun = max(dot(way, SunDirection.xyz), 0.0);
    float size = max(_SunSize.x, 0.001);
    float toSun4 = toSun * toSun * toSun * toSun, halo = toSun4 * toSun4 * toSun4, halo3 = halo * halo * halo, corona = halo3 * halo3 * halo3 * halo3 * halo3;
    sky += _SunTint.rgb * (smoothstep(1 - size * 0.0016, 1 - size * 0.0011, toSun) + corona * 0.35 + halo * 0.12) * step(-0.05, way.y);
#ifdef WATER
    sky = SkyInWater(sky, way);
#endif
    Result = vec4(Seen(sky), 1);
}

#endif
