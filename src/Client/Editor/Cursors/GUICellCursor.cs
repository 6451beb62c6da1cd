/*
 * Shows a cell marker whose mesh and material copy are made once in OnCreate from the template's
 * values. SetCursorCube only places and activates it, while FadeState and FadeOverride decide how
 * visible it is. Update moves the alpha a step per frame towards the material's original alpha or
 * 0, and the state stays as set when the limit is reached.
 */
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Marks one cell of a model, and comes and goes when it is told to. A fade that is turned round takes only as long as it has come.
/// </summary>
public sealed class GUICellCursor : Component
{
    readonly Mesh mesh = new();
    Material look = null!;
    FadeState state;
    /// <summary>
    /// Both start at the material's alpha, so the marker is fully visible until a fade or an
    /// override changes it.
    /// </summary>
    float baseAlpha, alpha;

    // The template says these.

    public Material? Material { get; set; }

    public float FadeInTime { get; set; } = 0.5f;

    public float FadeOutTime { get; set; } = 0.5f;

    /// <summary>In cells.</summary>
    public float Scale { get; set; } = 1;

    public float LineWidth { get; set; } = 1;

    public bool LineMesh { get; set; }

    public bool CubeMesh { get; set; }

    public bool InvertedCubeMesh { get; set; }

    public IntVector LocalPos { get; private set; }

    public FadeState FadeState
    {
        get => state;
        // Leaves the alpha alone, so a new fade continues from the current one.
        set => state = value;
    }

    /// <summary>At once, whatever runs.</summary>
    public FadeOverride FadeOverride
    {
        set
        {
            // Stops a running fade; otherwise the next Update would move the alpha away from the
            // value set here.
            state = FadeState.Done;
            SetAlpha(value == FadeOverride.FadeAllIn ? baseAlpha : 0);
        }
    }

    public void SetCursorCube(IntVector cell, SceneObject model)
    {
        LocalPos = cell;
        Transform.SetPose(GridPoints.LocalToWorld(model, cell), model.Transform.Rotation);
        Transform.LocalScale = model.Transform.Scale;
        // The alpha isn't touched, so a marker that has faded out stays invisible until it is
        // faded in.
        Object.SetActive(true);
    }

    protected override void OnCreate()
    {
        look = Material!.Copy();
        baseAlpha = alpha = look.Color.A;
        Vector3[] corners = [.. CubeBase.IdentityCorners.ToArray().Select(corner => corner * Scale)];
        // The three flags are checked independently and only here; changing them later has no
        // effect.
        if (LineMesh)
            BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        if (CubeMesh)
            BoxMeshes.AddCubeMesh(mesh, corners);
        if (InvertedCubeMesh)
            BoxMeshes.AddCubeMesh(mesh, corners, insideOut: true);
        Object.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        Object.Add(new MeshFilter { Mesh = mesh });
        Object.Add(new MeshRenderer { SharedMaterial = look, Shadows = ShadowMode.Off });
    }

    protected override void Update()
    {
        // The fade times apply to the full range. With a base alpha of 0.8 and 0.5 seconds, a
        // frame of 0.1 seconds adds 0.16; turned round at 0.4, a fade-out of 0.5 seconds needs
        // only 0.25.
        if (state == FadeState.FadeIn && alpha < baseAlpha)
            SetAlpha(MathF.Min(baseAlpha, alpha + baseAlpha * Time.Delta / FadeInTime));
        else if (state == FadeState.FadeOut && alpha > 0)
            SetAlpha(MathF.Max(0, alpha - baseAlpha * Time.Delta / FadeOutTime));
    }

    protected override void OnDestroy()
    {
        look.Destroy();
        mesh.Destroy();
    }

    void SetAlpha(float value) => look.Color = look.Color.WithAlpha(alpha = value);
}

public enum FadeState
{
    Done = 0,
    FadeIn = 1,
    FadeOut = 2,
}

public enum FadeOverride
{
    FadeAllOut = 0,
    FadeAllIn = 1,
}
