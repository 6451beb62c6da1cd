using System.Diagnostics;

namespace Pavuro.Engine;

/// <summary>
/// With software rendering, drivers compile each shader variant when something is first drawn with it, which would stall the game. To avoid
/// this, objects are drawn in advance without a visible result.
/// </summary>
sealed class ShaderWarmup(GraphicsDevice device)
{
    /// <summary>The variants that a <see cref="DrawList"/> may need, besides shadows.</summary>
    static readonly ShaderVariant[] quadForms = [ShaderVariant.Everything],
        meshForms =
        [
            ShaderVariant.Shadows | ShaderVariant.Rare, ShaderVariant.Shadows | ShaderVariant.Rare | ShaderVariant.Lights,
            ShaderVariant.Shadows | ShaderVariant.Rare | ShaderVariant.Water, ShaderVariant.Everything,
        ],
        packedForms =
        [
            0, ShaderVariant.Water, ShaderVariant.Shadows, ShaderVariant.Shadows | ShaderVariant.Water,
            ShaderVariant.Shadows | ShaderVariant.Lights | ShaderVariant.FewLights,
            ShaderVariant.Shadows | ShaderVariant.Lights | ShaderVariant.FewLights | ShaderVariant.Water,
            ShaderVariant.Shadows | ShaderVariant.Lights, ShaderVariant.Shadows | ShaderVariant.Lights | ShaderVariant.Water,
                ShaderVariant.Everything,
        ];

    /// <summary>The maximum time in milliseconds for a variant that the driver has cached since an earlier start.</summary>
    const double Quick = 20;

    /// <summary>Decreases slowly, because new variants can follow many cached ones.</summary>
    const double Fading = 0.9;

    readonly HashSet<(Shader Shader, VertexLayout? Layout, bool IsMesh, int Looks)> known = [];
    readonly Queue<(Mesh? Mesh, Material Material, ShaderVariant Form, bool Asks)> forms = [];

    /// <summary>The time that the slowest of the last variants took. Older ones count less.</summary>
    double lately;

    /// <summary>Whether compiling the remaining variants would be noticeable.</summary>
    internal bool TakesLong => lately > Quick && forms.Count > 0;

    /// <param name="mesh">Null for quads that are created for each camera.</param>
    internal void Add(Mesh? mesh, Material material, bool asksWhetherSeen)
    {
        var shader = material.Shader;
        var looks = new HashCode();
        foreach (var (name, picture) in material.Textures.OrderBy(pair => pair.Key, StringComparer.Ordinal))
            looks.Add((name, picture?.Filter, picture?.Wrap, picture?.Mipmaps, picture?.Anisotropy > 1));
        if (!known.Add((shader, mesh?.Packed?.Layout, mesh is not null, looks.ToHashCode())))
            return;
        var wanted = mesh is null || shader.State.HidesItself || shader.IsGlass ? quadForms : mesh.Packed is null ? meshForms : packedForms;
        foreach (var form in wanted.Select(form => form & shader.Parts).Distinct())
            forms.Enqueue((mesh, material, form, asksWhetherSeen));
        if (mesh is not null && material.HasShadow)
            forms.Enqueue((mesh, material, ShaderVariant.Shadow, asksWhetherSeen));
    }

    /// <summary>Compiles one more variant. Called in each frame.</summary>
    internal void GoOn()
    {
        if (!forms.TryDequeue(out var next) || next.Material.IsDestroyed || next.Mesh is { IsDestroyed: true })
            return;
        long start = Stopwatch.GetTimestamp();
        device.Painter.DrawNothing(next.Mesh, next.Material, next.Form, next.Asks);
        lately = Math.Max(Stopwatch.GetElapsedTime(start).TotalMilliseconds, lately * Fading);
    }
}
