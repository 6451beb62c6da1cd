namespace Pavuro.Engine;

/// <summary>The forms in which a shader is compiled. The light's parts are left out where they don't reach: slow machines would compute them for nothing.</summary>
[Flags]
enum ProgramKind
{
    Plain = 0,
    Skinned = 1,
    Shadow = 2,

    /// <summary>Some lamp may reach it.</summary>
    Lamps = 4,

    /// <summary>It lies where the sun's shade is known.</summary>
    Shade = 8,
    EveryLight = Lamps | Shade,

    /// <summary>How many forms there are.</summary>
    Count = 16,
}
