// A conspicuous pattern that replaces missing or broken shaders and materials.

VARYING vec3 place;

#ifdef VERTEX

layout(location = 0) in vec3 Position;

void main()
{
    place = (ObjectToWorld() * vec4(Position, 1)).xyz;
    gl_Position = Project(place);
}

#else

out vec4 Result;

void main()
{
    ivec3 cell = ivec3(floor(place * 2 + 0.001));
    Result = ((cell.x + cell.y + cell.z) & 1) == 0 ? vec4(1, 0, 1, 1) : vec4(0.1, 0, 0.1, 1);
}

#endif
