// Painted wood and plastic, with a soft highlight from the sun and a faint reflection of the sky along the outline.
// An alpha below 1 makes a part glow.

VARYING vec3 position;
VARYING vec3 normal;
VARYING vec4 color;

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 3) in vec4 VertexColor;

void main()
{
    mat4 place = ObjectToWorld();
    position = (place * vec4(Position, 1)).xyz;
    normal = NormalToWorld(place, Normal);
    color = VertexColor;
    gl_Position = Project(position);
}

#else

uniform vec4 _Color;
uniform vec4 _EmissionColor;
uniform vec4 _MaskedColor;   // replaces white on objects that show a variable color
uniform float _Grey;

out vec4 Result;

void main()
{
    vec3 up = normalize(normal), toEye = normalize(CameraPosition.xyz - position);
    vec3 surface = color.rgb * _Color.rgb;
    if (_MaskedColor.a > 0)
        surface *= _MaskedColor.rgb;
    // Less blue, because the color of the sky would make yellow objects look olive.
    vec3 sky = AmbientLight(up);
    sky = mix(sky, vec3(1.08, 1, 0.9) * dot(sky, vec3(0.3, 0.59, 0.11)), 0.6) * 1.12;
    vec3 light = sky + SecondColor.rgb * max(dot(up, SecondDirection.xyz), 0.0) + LampLight(position, up);
    float facing = dot(up, SunDirection.xyz), shine = 0;
    if (facing > 0)
    {
        float reaches = SunReaches(position, up);
        light += SunColor.rgb * (facing * reaches);
        shine = pow(max(dot(up, normalize(toEye + SunDirection.xyz)), 0.0), 40) * 0.22 * reaches;
    }
    float outline = pow(1 - clamp(dot(up, toEye), 0.0, 1.0), 4) * (0.5 + 0.5 * up.y) * 0.35;
    vec3 seen = surface * light + SunColor.rgb * shine + AmbientColor.rgb * outline;
    seen = mix(surface, seen, color.a) + _EmissionColor.rgb;
    if (_Grey > 0)
        seen = mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), vec3(0.55), 0.35);
    Result = vec4(Fogged(seen, position), _Color.a);
}

#endif
