// A force field: clear in the center, brighter towards its outline. A higher _Rim makes it less visible.
// FLAT: a faint color, the same everywhere.

VARYING vec3 position;
VARYING vec3 normal;

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;

void main()
{
    mat4 place = ObjectToWorld();
    position = (place * vec4(Position, 1)).xyz;
    normal = NormalToWorld(place, Normal);
    gl_Position = Project(position);
}

#else

uniform vec4 m_Color;
uniform float _Rim;

out vec4 Result;

void main()
{
#ifdef FLAT
    Result = vec4(Fogged(m_Color.rgb, position), m_Color.a);
#else
    float facing = min(abs(dot(normalize(normal), normalize(CameraPosition.xyz - position))), 1.0);
    Result = vec4(Fogged(m_Color.rgb, position), m_Color.a * (0.15 + 0.85 * pow(1 - facing, max(_Rim, 0.1))));
#endif
}

#endif
