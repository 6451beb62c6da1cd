// A pane right before the eye. It tints as much of the picture as is below the water's surface.

VARYING vec3 position;

#ifdef VERTEX

layout(location = 0) in vec3 Position;

void main()
{
    position = (ObjectToWorld() * vec4(Position, 1)).xyz;
    gl_Position = Project(position);
}

#else

uniform vec4 _Color;
uniform vec4 _WaterY;

out vec4 Result;

void main()
{
    float depth = _WaterY.x - position.y;
    if (depth < 0)
        discard;
    // The waterline itself is bright.
    float line = 1 - smoothstep(0.0, 0.003, depth);
    Result = vec4(Seen(mix(Water.rgb * 1.3, _Color.rgb + 0.35, line)), 0.16 + 0.4 * line);
}

#endif
