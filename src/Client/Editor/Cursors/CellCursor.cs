/*
 * Outlines cells of a model with a fixed set of outlines that are created up front and reused.
 * SetCursor takes the outline that already marks the cell, or else the one with the lowest SetAt;
 * its Set then places it, redraws it if the shape differs and restarts its fade. UpdateCursor
 * lowers the alpha of the outlines and hides those whose time is up. Remove ends their use,
 * because each outline owns a scene object, a mesh and a material copy.
 */
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Outlines of cells that fade out unless they are set again. A new cell reuses the outline that was set longest ago, so several outlines
/// leave a trail.
/// </summary>
public sealed class CellCursor
{
    const float LineWidth = 0.03f;

    readonly CellOutline[] outlines;

    /// <param name="count">Maximum number of outlines.</param>
    /// <param name="fadeSeconds">Duration of the fade-out.</param>
    public CellCursor(Material material, int count = 1, float fadeSeconds = 1) =>
        outlines = [.. Enumerable.Range(0, count).Select(_ => new CellOutline(material, fadeSeconds))];

    /// <summary>
    /// Setting true also shows outlines that were never set or have faded out; the next
    /// UpdateCursor hides them again.
    /// </summary>
    public bool Active
    {
        set
        {
            foreach (var outline in outlines)
                outline.SceneObject.SetActive(value);
        }
    }

    /// <param name="cube">The cube in the cell, for the shape of the outline.</param>
    public void SetCursor(IntVector cell, SceneObject model, CubeBase? cube = null) =>
        (Array.Find(outlines, outline => outline.Cell == cell) ?? outlines.MinBy(outline => outline.SetAt)!).Set(cell, model, cube);

    /// <summary>Call this once a frame to continue the fade-out.</summary>
    public void UpdateCursor()
    {
        foreach (var outline in outlines)
            outline.Update();
    }

    public void Remove()
    {
        foreach (var outline in outlines)
            outline.Destroy();
    }

    sealed class CellOutline
    {
        readonly Material material;
        readonly Mesh mesh = new();
        /// <summary>
        /// The fade scales baseAlpha, not the current alpha, so that the steps don't compound.
        /// </summary>
        readonly float fadeSeconds, baseAlpha;
        byte[] shape = [];

        internal CellOutline(Material look, float fadeSeconds)
        {
            (material, baseAlpha, this.fadeSeconds) = (look.Copy(), look.Color.A, fadeSeconds);
            SceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
            SceneObject.Add(new MeshFilter { Mesh = mesh });
            SceneObject.Add(new MeshRenderer { SharedMaterial = material, Shadows = ShadowMode.Off });
            SceneObject.SetActive(false);
        }

        internal SceneObject SceneObject { get; } = SceneObject.Create("CellCursor");

        /// <summary>
        /// Kept after the fade-out, so the same cell gets the same outline again.
        /// </summary>
        internal IntVector? Cell { get; private set; }

        /// <summary>
        /// Negative infinity makes unused outlines come first when the oldest is chosen.
        /// </summary>
        internal float SetAt { get; private set; } = float.NegativeInfinity;

        internal void Set(IntVector cell, SceneObject model, CubeBase? cube)
        {
            (Cell, SetAt) = (cell, Time.Now);
            Draw(cube?.ByteCorners ?? CubeBase.IdentityByteCorners);
            SceneObject.Transform.SetPose(GridPoints.LocalToWorld(model, cell), model.Transform.Rotation);
            SceneObject.Transform.LocalScale = model.Transform.Scale;
            SceneObject.SetActive(true);
            // Restores the alpha at once; a reused outline would otherwise appear with its faded
            // alpha.
            Update();
        }

        void Draw(ReadOnlySpan<byte> corners)
        {
            if (corners.SequenceEqual(shape))
                return;
            // A copy, so that later changes to the cube's own bytes are still noticed.
            shape = corners.ToArray();
            mesh.Clear();
            BoxMeshes.AddCubeMeshCubeLines(mesh, CubeDataPacker.ByteArrayToCorners(shape), LineWidth);
        }

        internal void Update()
        {
            // With a fade of 2 seconds, 0.5 seconds after Set this is 0.75, so a base alpha of 0.8
            // becomes 0.6.
            float left = 1 - (Time.Now - SetAt) / fadeSeconds;
            if (left <= 0)
                SceneObject.SetActive(false);
            else
                material.Color = material.Color.WithAlpha(baseAlpha * left);
        }

        internal void Destroy()
        {
            material.Destroy();
            mesh.Destroy();
            SceneObject.Destroy();
        }
    }
}
