using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// What the whole numbers of a packed mesh mean. The position in the object's space is <paramref name="Origin"/> plus the stored
/// one times <paramref name="Size"/> (0 counts as 1); drawing puts this into the object's matrix, so shaders never see it.
/// <paramref name="Values"/> are for the mesh's own shader, which reads them as <c>uniform vec4 _MeshValues</c>.
/// </summary>
public readonly record struct PackedUnits(Vector3 Origin, float Size, Vector4 Values = default)
{
    /// <summary>From stored positions to the object's space.</summary>
    public Matrix4x4 ToObject => Matrix4x4.CreateScale(Size == 0 ? 1 : Size) * Matrix4x4.CreateTranslation(Origin);
}
