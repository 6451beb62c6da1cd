// A tube of light that looks solid: dense in the middle, and fading towards its sides.

VARYING vec3 position;
VARYING vec3 normal;
VARYING vec3 along;
VARYING vec2 texCoord;
VARYING vec4 color;

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec2 TexCoord;
layout(location = 3) in vec4 VertexColor;

void main()
{
    mat4 place = ObjectToWorld();
    position = (place * vec4(Position, 1)).xyz;
    normal = NormalToWorld(place, Normal);
    along = normalize(mat3(place) * vec3(0, 1, 0));
    texCoord = TexCoord;
    color = VertexColor;
    gl_Position = Project(position);
}

#else

uniform sampler2D _MainTex;
uniform vec4 _Color;

out vec4 Result;

void main()
{
    vec4 surface = texture(_MainTex, texCoord) * color * _Color;
    // Ignores the direction along the tube, so that the sides also fade when seen from above.
    vec3 toEye = CameraPosition.xyz - position;
    float facing = abs(dot(normalize(normal), normalize(toEye - along * dot(toEye, along))));
    Result = vec4(Fogged(surface.rgb, position), surface.a * facing * facing);
}

#endif
