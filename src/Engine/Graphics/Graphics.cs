using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Things drawn without an object of their own, for this frame only.</summary>
public static class Graphics
{
    internal struct Draw
    {
        internal Mesh Mesh;
        internal Material Material;
        internal Matrix4x4 Place;
        internal int Part, Layer;
        internal Camera? Camera;
    }

    internal static readonly List<Draw> Draws = [];

    /// <summary>What this machine draws with; without a name while there is no window.</summary>
    public static GraphicsCard Card => GraphicsDevice.Current?.Card ?? GraphicsCard.None;

    /// <summary>Whether the processor draws, for want of a card: what costs much and shows little is to be done less often.</summary>
    public static bool IsByProcessor => GraphicsDevice.Current is { IsProcessor: true };

    /// <summary>Nobody minds a halt where pictures are few anyway.</summary>
    static bool Rehearses => IsByProcessor && double.IsInfinity(Window.PictureRate);

    /// <summary>
    /// Queues a mesh for the cameras of this frame, or for one of them. One camera's draws are used up by its next picture,
    /// so several pictures may be made in a row (<see cref="Camera.RenderNow"/>).
    /// </summary>
    public static void DrawMesh(Mesh mesh, in Matrix4x4 place, Material material, int layer = 0, Camera? camera = null, int part = 0)
    {
        if (mesh != null && material != null)
            Draws.Add(new() { Mesh = mesh, Material = material, Place = place, Part = part, Layer = layer, Camera = camera });
    }

    /// <summary>
    /// Has the driver compile what a thing needs that isn't seen yet, bit by bit in the next frames. Where the processor draws, the game
    /// would halt for a moment when it appears for the first time.
    /// </summary>
    /// <param name="look">The material that it will have; its own if none.</param>
    public static void Prepare(Renderer renderer, Material? look = null)
    {
        if (Rehearses && (look ?? renderer.SharedMaterial).OrNone() is { } material
            && (renderer is DynamicRenderer || renderer.FindMesh() is not null))
            GraphicsDevice.Current!.Rehearsal.Add(renderer.FindMesh(), material, renderer.AsksWhetherSeen);
    }

    /// <inheritdoc cref="Prepare(Renderer, Material?)"/>
    public static void Prepare(Mesh mesh, Material material)
    {
        if (Rehearses)
            GraphicsDevice.Current!.Rehearsal.Add(mesh, material, false);
    }

    /// <summary><see cref="Prepare(Renderer, Material?)"/> for all that is there, hidden things and writing to come included.</summary>
    public static void PrepareAll()
    {
        if (!Rehearses)
            return;
        var renderers = new List<Renderer>();
        foreach (var scene in Scenes.Loaded)
            foreach (var root in scene.Roots)
                root.CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            Prepare(renderer);
        Prepare(Shapes.Card, TextMesh.MakeMaterial());
    }

    /// <summary>
    /// The driver has so much to compile that pictures would halt. It goes on behind a cover (<see cref="Camera.AreCovered"/>).
    /// </summary>
    public static bool IsPreparing => GraphicsDevice.Current is { Rehearsal.TakesLong: true };

    /// <summary>Lines of one pixel between pairs of points, at once: for calls from <see cref="Camera.AfterRender"/>.</summary>
    public static void DrawLines(ReadOnlySpan<Vector3> ends, Color color, Material material) =>
        GraphicsDevice.Current?.DrawLines(ends, color, material);

    internal static void ForgetFor(Camera camera)
    {
        for (int i = Draws.Count - 1; i >= 0; i--)
            if (ReferenceEquals(Draws[i].Camera, camera))
                Draws.RemoveAt(i);
    }
}
