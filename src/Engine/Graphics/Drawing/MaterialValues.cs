/*
 * Keeps one slot per wish in parallel arrays, so index i here belongs to uniform i of a program
 * with these wishes; ShaderProgram.Apply calls Refresh when the versions differ, then reads by
 * index.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A material's values in the order that a program needs, so that drawing doesn't look up names.</summary>
sealed class MaterialValues(MaterialWish[] wishes)
{
    readonly Vector4[] vectors = new Vector4[wishes.Length];
    readonly Texture?[] textures = new Texture?[wishes.Length];
    /// <summary>
    /// Empty when no wish is a matrix, so read it only at an index whose kind is Matrix.
    /// </summary>
    readonly Matrix4x4[] matrices = Array.Exists(wishes, wish => wish.Kind == UniformKind.Matrix)
        ? new Matrix4x4[wishes.Length]
        : [];

    internal MaterialWish[] Wishes => wishes;

    internal ReadOnlySpan<Vector4> Vectors => vectors;

    internal ReadOnlySpan<Texture?> Textures => textures;

    internal ReadOnlySpan<Matrix4x4> Matrices => matrices;

    internal long Version { get; private set; } = -1;

    internal void Refresh(Material material)
    {
        Version = material.Version;
        for (int i = 0; i < wishes.Length; i++)
        {
            string name = wishes[i].Name;
            switch (wishes[i].Kind)
            {
                case UniformKind.Texture:
                    // A missing texture leaves null, for which ShaderProgram.Apply binds the white
                    // one.
                    textures[i] = material.Textures.GetValueOrDefault(name);
                    break;
                case UniformKind.Matrix:
                    matrices[i] = material.GetMatrix(name);
                    break;
                default:
                    vectors[i] = material.Vectors.TryGetValue(name, out var value) ? value : Default(name);
                    break;
            }
        }
    }

    /// <summary>
    /// For vectors that the material lacks: "_MainTex_ST" gives (1, 1, 0, 0), the two color names
    /// give ones, other names zeros.
    /// </summary>
    static Vector4 Default(string name) =>
        name.EndsWith("_ST") ? new(1, 1, 0, 0) : name is "_Color" or "_TintColor" ? Vector4.One : default;
}
