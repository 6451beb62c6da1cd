namespace Pavuro.Engine;

/// <summary>The forms in which a shader is compiled; <see cref="Skinned"/> and <see cref="Shadow"/> combine.</summary>
[Flags]
enum ProgramKind
{
    Plain = 0,
    Skinned = 1,
    Shadow = 2,
}
