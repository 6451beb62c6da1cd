// Lit, unlit, transparent and glowing surfaces. The table in StandardShaders selects them with macros that are defined before this code.

VARYING vec3 position;
VARYING vec3 normal;
VARYING vec2 texCoord;
VARYING vec4 color;

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec2 TexCoord;
layout(location = 3) in vec4 VertexColor;

uniform vec4 _MainTex_ST;

void main()
{
    mat4 place = ObjectToWorld();
    position = (place * vec4(Position, 1)).xyz;
    normal = NormalToWorld(place, Normal);
    texCoord = TexCoord * _MainTex_ST.xy + _MainTex_ST.zw;
    color = VertexColor;
    gl_Position = Project(position);
}

#else

uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform vec4 _TintColor;
uniform vec4 _EmissionColor;

out vec4 Result;

void main()
{
    vec4 surface = texture(_MainTex, texCoord) * color * _Color * _TintColor;
#ifdef CUTOUT
    if (surface.a < 0.5)
        discard;
#endif
#ifdef LIT
    // For meshes without normals, compute the normal from the surface.
    vec3 up = dot(normal, normal) > 1e-8 ? normalize(normal) : -normalize(cross(dFdx(position), dFdy(position)));
    if (!gl_FrontFacing)
        up = -up;
    surface.rgb = surface.rgb * Light(position, up) + _EmissionColor.rgb;
#endif
#ifdef GLOW
    Result = vec4(Seen(surface.rgb) * FogClearness(position), surface.a);
#else
    Result = vec4(Fogged(surface.rgb, position), surface.a);
#endif
}

#endif
