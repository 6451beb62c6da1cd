using System.Diagnostics;

namespace Pavuro.Engine;

/// <summary>
/// Where the processor draws, drivers compile each form of a shader when something is drawn with it for the first time, and the game would
/// halt for a moment. So what is going to be seen is drawn before, without a trace.
/// </summary>
sealed class Rehearsal(GraphicsDevice device)
{
    /// <summary>What a <see cref="DrawList"/> may ask for, beside the shadow.</summary>
    static readonly ProgramKind[] quadForms = [ProgramKind.Everything],
        meshForms =
        [
            ProgramKind.Shade | ProgramKind.Rare, ProgramKind.Shade | ProgramKind.Rare | ProgramKind.Lamps,
            ProgramKind.Shade | ProgramKind.Rare | ProgramKind.Water, ProgramKind.Everything,
        ],
        packedForms =
        [
            0, ProgramKind.Water, ProgramKind.Shade, ProgramKind.Shade | ProgramKind.Water,
            ProgramKind.Shade | ProgramKind.Lamps | ProgramKind.FewLamps,
            ProgramKind.Shade | ProgramKind.Lamps | ProgramKind.FewLamps | ProgramKind.Water,
            ProgramKind.Shade | ProgramKind.Lamps, ProgramKind.Shade | ProgramKind.Lamps | ProgramKind.Water, ProgramKind.Everything,
        ];

    /// <summary>Milliseconds for a form that the driver has kept from an earlier start, and then some.</summary>
    const double Quick = 20;

    /// <summary>Among many that are known already come some that are new.</summary>
    const double Fading = 0.9;

    readonly HashSet<(Shader Shader, VertexLayout? Layout, bool IsMesh, int Looks)> known = [];
    readonly Queue<(Mesh? Mesh, Material Material, ProgramKind Form, bool Asks)> forms = [];

    /// <summary>What the slowest of the last forms took; the longer ago, the less it counts.</summary>
    double lately;

    /// <summary>So much is left to compile that it would be felt.</summary>
    internal bool TakesLong => lately > Quick && forms.Count > 0;

    /// <param name="mesh">Null stands for quadrangles that are made for each camera.</param>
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
            forms.Enqueue((mesh, material, ProgramKind.Shadow, asksWhetherSeen));
    }

    /// <summary>One more form, in each frame.</summary>
    internal void GoOn()
    {
        if (!forms.TryDequeue(out var next) || next.Material.IsGone || next.Mesh is { IsGone: true })
            return;
        long start = Stopwatch.GetTimestamp();
        device.Painter.DrawNothing(next.Mesh, next.Material, next.Form, next.Asks);
        lately = Math.Max(Stopwatch.GetElapsedTime(start).TotalMilliseconds, lately * Fading);
    }
}
