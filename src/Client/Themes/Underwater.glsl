// A plane in front of the camera while it is under water. Tints the image, more brightly near the surface.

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
    float near = exp(position.y - _WaterY.x);
    Result = vec4(Seen(Water.rgb * 1.3 + _Color.rgb * 0.35 * near), 0.16);
}

#endif
