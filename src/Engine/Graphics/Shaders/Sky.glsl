// A sky with a gradient of two colors and clouds, drawn as two halves of a dome. With RARE, the objects in it: sun, moon and stars.
// With WATER, everything that is seen through or behind water: the half below the horizon and, if the camera is underwater, all of it.

#ifdef VERTEX
#define FLAT flat out
#else
#define FLAT flat in
#endif

VARYING vec3 direction;
VARYING vec3 clear;        // the sky behind the clouds
VARYING vec3 clouds;       // position in their texture; z: opacity
VARYING vec2 spot;         // from the center of a sun, moon or star, whose radius is 1
FLAT int body;
FLAT vec4 shine;           // color of sun, moon or star, w: how much of the sky it covers; otherwise color of the clouds

uniform vec4 _TopColor;
uniform vec4 _BottomColor;
uniform vec4 _GroundColor;
uniform vec4 _SunTint;     // for this, the moon and the stars, w: how much of the sky they cover
uniform float _SunSize;
uniform mat4 sunMatrix;    // from the world to the sun's space, in which its light points along z
uniform vec4 _MoonTint;
uniform float _MoonSize;
uniform mat4 moonMatrix;
uniform vec4 _StarsTint;
uniform float _StarsExtinction;       // how quickly they emerge from the haze above the horizon
uniform float _StarsTwinklingSpeed;
uniform sampler2D _Clouds;
uniform vec4 _CloudsColor; // w: opacity
uniform float _CloudsHeight;          // of their lower edge; 1 is the zenith
uniform float _CloudsOffset;
uniform float _CloudsTurn;            // in full rotations

const int SUN = 0, MOON = 1;
const float Turn = 6.2831853, CloudsAround = 8, CloudsHigh = 38 / 90.0;

vec3 PlaceInClouds(float around, float height)
{
    float up = (height - _CloudsHeight) / CloudsHigh;
    float seen = smoothstep(0.0, 0.1, up) * (1 - smoothstep(0.8, 1.0, up)) * smoothstep(0.0, 0.1, height) * _CloudsColor.a;
    return vec3((around + _CloudsTurn) * CloudsAround, up + _CloudsOffset, seen);
}

#ifdef VERTEX
#ifdef RARE

const vec2 corners[6] = vec2[](vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(1, 1), vec2(-1, 1), vec2(-1, -1));

// A pseudorandom number from 0 to 1 that is the same on all machines.
float Chance(int star, int which)
{
    uint n = uint(star * 4 + which) * 747796405u + 2891336453u;
    n = ((n >> ((n >> 28) + 4u)) ^ n) * 277803737u;
    return float((n >> 22) ^ n & 1023u) / 1023.0;
}

void main()
{
    body = gl_VertexID / 6;
    vec2 corner = corners[gl_VertexID % 6];
    if (body <= MOON)
    {
        bool isSun = body == SUN;
        float size = sqrt(isSun ? _SunSize : _MoonSize) * 0.0469;
        shine = isSun ? _SunTint : _MoonTint;
        // The sun has a glow around it.
        spot = corner * (isSun ? 5.0 : 1.1);
        direction = vec3(spot * size, -1) * mat3(isSun ? sunMatrix : moonMatrix);
    }
    else
    {
        float around = Chance(body, 0) * Turn, height = Chance(body, 1), bright = pow(Chance(body, 2), 5.0);
        vec3 way = vec3(vec2(sin(around), cos(around)) * sqrt(1 - height * height), height).xzy;
        shine = _StarsTint * ((0.35 + 0.65 * bright) * min(1.0, height * _StarsExtinction) * (0.8 + 0.2 * sin(Time.x * _StarsTwinklingSpeed + around * 9)));
        // At least as large as a pixel.
        float size = max(0.0012 + 0.0024 * bright, 2 * Viewport.w / Projection[1][1]);
        vec3 right = vec3(cos(around), 0, -sin(around));
        spot = corner;
        direction = way + (right * corner.x + cross(way, right) * corner.y) * size;
    }
    gl_Position = BehindAll(shine.a > 0 ? direction : vec3(0));
}

#else

// How much the sun's color replaces that of the sky, far away from the sun.
float Halo(vec3 way)
{
    float near = max(-(mat3(sunMatrix) * way).z, 0.0), near4 = near * near * near * near;
    return near4 * near4 * near4 * 0.12;
}

void main()
{
    vec2 angles = SkyAngles();
    direction = SkyVertex();
    clear = mix(_BottomColor.rgb, _TopColor.rgb, 1 - pow(1 - max(direction.y, 0.0), 2.2));
    clear = Seen(clear + (_SunTint.rgb - clear * _SunTint.a) * Halo(direction));
    shine = vec4(Seen(_CloudsColor.rgb), 1);
    clouds = PlaceInClouds(angles.x / Turn, angles.y / Turn * 4);
}

#endif
#else

out vec4 Result;

// Five craters, and an edge in shadow.
float MoonFace(vec2 at)
{
    const vec3 craters[5] = vec3[](vec3(-0.35, 0.3, 0.26), vec3(0.3, 0.42, 0.15), vec3(0.2, -0.28, 0.3), vec3(-0.42, -0.36, 0.14), vec3(0.62, 0.05, 0.12));
    float light = 1 - 0.22 * smoothstep(0.55, 1.0, length(at - vec2(-0.18, 0.18)));
    for (int i = 0; i < 5; i++)
    {
        float far = length(at - craters[i].xy) / craters[i].z;
        light *= 1 - 0.13 * (1 - smoothstep(0.85, 1.0, far));
    }
    return light;
}

void main()
{
#if defined(RARE)
    vec3 way = normalize(direction);
    float far = length(spot), cover = 1 - smoothstep(0.95, 1.05, far);
    vec3 color = shine.rgb;
    if (body == SUN)
        cover = max(cover, 0.35 * exp(-0.2 * far * far) * (1 - smoothstep(4.0, 5.0, far)));
    if (body == MOON)
        color *= MoonFace(spot);
    vec3 place = PlaceInClouds(atan(way.x, way.z) / Turn, asin(way.y) / Turn * 4);
    cover *= (1 - textureLod(_Clouds, place.xy, 0).a * place.z) * smoothstep(0.0, 0.05, way.y);
    Result = vec4(Seen(color), shine.a) * cover;
#elif defined(WATER)
    vec3 way = normalize(direction);
    vec3 sky = mix(_BottomColor.rgb, _GroundColor.rgb, smoothstep(0.0, 0.35, -way.y));
    Result = vec4(Seen(SkyInWater(sky, way)), 1);
#else
    vec4 cloud = textureLod(_Clouds, clouds.xy, 0);
    Result = vec4(mix(clear, cloud.rgb * shine.rgb, cloud.a * clouds.z), 1);
#endif
}

#endif
