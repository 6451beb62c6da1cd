using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Draws meshes without an object, for the current frame only.</summary>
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

    /// <summary>The GPU of this machine. Has no name while there is no window.</summary>
    public static GraphicsCard Card => GraphicsDevice.Current?.Card ?? GraphicsCard.None;

    /// <summary>
    /// Whether the machine uses software rendering, because it has no GPU. If so, effects that cost much and show little should be updated
    /// less often.
    /// </summary>
    public static bool IsSoftwareRenderer => GraphicsDevice.Current is { IsSoftwareRenderer: true };

    /// <summary>If the frame rate is limited anyway, a stall doesn't matter.</summary>
    static bool WarmsUpShaders => IsSoftwareRenderer && double.IsInfinity(Window.FrameRateLimit);

    /// <summary>
    /// Queues a mesh for all cameras in this frame, or for one of them. After a camera has drawn, its own meshes are removed, so several
    /// images can be drawn in a row (<see cref="Camera.RenderNow"/>).
    /// </summary>
    public static void DrawMesh(Mesh mesh, in Matrix4x4 place, Material material, int layer = 0, Camera? camera = null, int part = 0)
    {
        if (mesh != null && material != null)
            Draws.Add(new() { Mesh = mesh, Material = material, Place = place, Part = part, Layer = layer, Camera = camera });
    }

    /// <summary>
    /// Makes the driver compile everything that an object needs before it is visible, spread over the next frames. With software rendering,
    /// the game would otherwise stall when the object first appears.
    /// </summary>
    /// <param name="look">The material that it will have. By default, its current one.</param>
    public static void Prepare(Renderer renderer, Material? look = null)
    {
        if (WarmsUpShaders && (look ?? renderer.SharedMaterial).OrNull() is { } material
            && (renderer is DynamicRenderer || renderer.FindMesh() is not null))
            GraphicsDevice.Current!.Rehearsal.Add(renderer.FindMesh(), material, renderer.UsesOcclusionQuery);
    }

    /// <inheritdoc cref="Prepare(Renderer, Material?)"/>
    public static void Prepare(Mesh mesh, Material material)
    {
        if (WarmsUpShaders)
            GraphicsDevice.Current!.Rehearsal.Add(mesh, material, false);
    }

    /// <summary>
    /// Calls <see cref="Prepare(Renderer, Material?)"/> for everything in the scenes, including hidden objects and future texts.
    /// </summary>
    public static void PrepareAll()
    {
        if (!WarmsUpShaders)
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
    /// Whether the driver still has to compile so much that the game would stall. This continues while the screen is covered
    /// (<see cref="Camera.IsScreenCovered"/>).
    /// </summary>
    public static bool IsPreparing => GraphicsDevice.Current is { Rehearsal.TakesLong: true };

    internal static void ForgetFor(Camera camera)
    {
        for (int i = Draws.Count - 1; i >= 0; i--)
            if (ReferenceEquals(Draws[i].Camera, camera))
                Draws.RemoveAt(i);
    }
}
