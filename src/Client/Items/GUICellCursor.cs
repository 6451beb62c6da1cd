using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>Marks one cell of a model and fades in and out. Reversing a fade halfway takes only as long as the fade has lasted.</summary>
public sealed class GUICellCursor : Component
{
    Material? look;
    Mesh? mesh;
    MeshRenderer? renderer;
    float strength;

    // Set by the template.

    public required Material Material { get; set; }

    public float FadeInTime { get; set; } = 0.5f;

    public float FadeOutTime { get; set; } = 0.5f;

    /// <summary>In cells.</summary>
    public float Scale { get; set; } = 1;

    public float LineWidth { get; set; } = 1;

    public bool LineMesh { get; set; }

    public bool CubeMesh { get; set; }

    public bool InvertedCubeMesh { get; set; }

    /// <summary>Null until a cell has been marked.</summary>
    public IntVector? LocalPos { get; private set; }

    public FadeState FadeState { get; set; }

    /// <summary>Immediately shows or hides the cursor and ends a running fade.</summary>
    public FadeOverride FadeOverride
    {
        set
        {
            FadeState = FadeState.Done;
            SetStrength(value == FadeOverride.FadeAllIn ? 1 : 0);
        }
    }

    public void SetCursorCube(IntVector cell, SceneObject model)
    {
        if (renderer == null)
            Prepare();
        LocalPos = cell;
        Transform.SetPose(GridPoints.LocalToWorld(model, cell), model.Transform.Rotation);
        Transform.LocalScale = model.Transform.Scale;
    }

    protected override void Update()
    {
        if (FadeState == FadeState.FadeIn && strength < 1)
            SetStrength(MathF.Min(1, strength + Time.Delta / FadeInTime));
        else if (FadeState == FadeState.FadeOut && strength > 0)
            SetStrength(MathF.Max(0, strength - Time.Delta / FadeOutTime));
    }

    protected override void OnDestroy()
    {
        look.OrNull()?.Destroy();
        mesh.OrNull()?.Destroy();
    }

    // Created on demand, because most cursors are never used: only the local player's aim is shown.
    void Prepare()
    {
        (look, mesh) = (Material.Copy(), new());
        Vector3[] corners = [.. CubeBase.IdentityCorners.ToArray().Select(corner => corner * Scale)];
        if (LineMesh)
            BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        if (CubeMesh)
            BoxMeshes.AddCubeMesh(mesh, corners);
        if (InvertedCubeMesh)
            BoxMeshes.AddCubeMesh(mesh, corners, insideOut: true);
        Object.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        Object.Add(new MeshFilter { Mesh = mesh });
        renderer = Object.Add(new MeshRenderer { SharedMaterial = look, Shadows = ShadowMode.Off, Enabled = false });
    }

    void SetStrength(float value)
    {
        strength = value;
        renderer.OrNull()?.Enabled = value > 0;
        look.OrNull()?.Color = Material.Color.WithAlpha(Material.Color.A * value);
    }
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
