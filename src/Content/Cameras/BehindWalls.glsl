// The silhouette of a held item behind other objects: a single color, with slightly different shades for its sides.

VARYING vec3 position;

#ifdef VERTEX

layout(location = 0) in vec3 Position;

void main()
{
    position = (ObjectToWorld() * vec4(Position, 1)).xyz;
    gl_Position = Project(position);
    // Slightly nearer, so that the item doesn't hide itself.
    gl_Position.z -= 2e-5 * gl_Position.w;
}

#else

out vec4 Result;

void main()
{
    vec3 side = normalize(cross(dFdx(position), dFdy(position)));
    Result = vec4(vec3(1, 0.7, 0.14) * (0.72 + 0.28 * abs(side.y)), 0.5);
}

#endif
