namespace Pavuro.Engine;

/// <summary>A component that cameras draw. Disabling it only hides it, and doesn't affect colliders and scripts.</summary>
public abstract class Renderer : Component, ITransformWatcher
{
    Material[] own = [];
    [Setting] ShadowMode shadows;
    bool waiting, looksAgain;

    /// <summary>The index in the <see cref="RenderList"/>, or -1 while it is disabled.</summary>
    internal int Slot = -1;

    /// <summary>The frame in which it was last drawn. Stored in the list while the renderer is in it.</summary>
    internal int VisibleFrame
    {
        get => Slot < 0 ? field : RenderList.SeenAt[Slot];
        set
        {
            if (Slot < 0)
                field = value;
            else
                RenderList.SeenAt[Slot] = value;
        }
    } = -2;

    /// <summary>
    /// The materials for each part of the mesh, which may be shared with other renderers. Assign a new array to change one.
    /// </summary>
    public Material?[] SharedMaterials
    {
        get;
        set
        {
            field = value;
            RenderList.SetLooks(this);
        }
    } = [];

    public Material? SharedMaterial
    {
        get => SharedMaterials.Length > 0 ? SharedMaterials[0] : null;
        set => SharedMaterials = SharedMaterials.Length > 1 ? [value, .. SharedMaterials[1..]] : value?.Alone ?? [null];
    }

    /// <summary>If set, everything is drawn with it instead of the materials, which aren't changed.</summary>
    public Material? OverrideMaterial
    {
        get;
        set
        {
            field = value;
            RenderList.SetLooks(this);
        }
    }

    /// <summary>The materials that are currently used. Parts without one are drawn with the <see cref="OverrideMaterial"/>.</summary>
    internal Material?[] Look => OverrideMaterial.OrNull()?.Alone ?? SharedMaterials;

    /// <summary>The renderer's own copy of its first material, created on first access. The caller must destroy it.</summary>
    public Material Material
    {
        get => Materials[0];
        set => SharedMaterial = value;
    }

    public Material[] Materials
    {
        get
        {
            if (!HasOwnMaterials())
            {
                own = Array.ConvertAll(SharedMaterials, material => (material.OrNull() ?? new Material("Missing")).Copy());
                SharedMaterials = [.. own];
            }
            return own;
        }
    }

    /// <summary>
    /// Compares one by one, because comparing whole sequences allocates memory until the runtime has optimized that code.
    /// </summary>
    bool HasOwnMaterials()
    {
        if (own.Length != SharedMaterials.Length)
            return false;
        for (int i = 0; i < own.Length; i++)
            if (!ReferenceEquals(own[i], SharedMaterials[i]))
                return false;
        return true;
    }

    public ShadowMode Shadows
    {
        get => shadows;
        set
        {
            shadows = value;
            Refresh();
        }
    }

    /// <summary>The box in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether a camera drew it in the last drawn frame, or draws it in this one.</summary>
    public bool IsVisible => VisibleFrame >= Camera.LastPicture;

    /// <summary>
    /// Makes cameras check whether it is occluded by other objects. For the few renderers that cause much work elsewhere.
    /// </summary>
    public bool UsesOcclusionQuery
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>
    /// Whether it <see cref="IsVisible"/> and, if that is checked, not completely occluded. The result is some frames late.
    /// </summary>
    public bool IsSeen => IsVisible && Sight is not { WasSeen: false };

    internal OcclusionQuery? Sight { get; set; }

    /// <summary>Whether it was completely occluded when it was last checked.</summary>
    internal bool WasHidden { get; set; }

    /// <summary>
    /// The frame in which it, or another object in the same occlusion query, became visible. In the next frame, it gets its own query.
    /// </summary>
    internal int DoubtFrame { get; set; } = -1;

    internal virtual Mesh? FindMesh() => null;

    /// <summary>Updates the mesh and the position before the next frame is drawn.</summary>
    internal void Refresh()
    {
        looksAgain = true;
        Wait();
    }

    void Wait()
    {
        if (Slot < 0 || waiting)
            return;
        waiting = true;
        RenderList.Changed(this);
    }

    /// <summary>Whether more than the position may have changed.</summary>
    internal bool Refreshed()
    {
        bool looked = looksAgain;
        waiting = looksAgain = false;
        return looked;
    }

    ITransformWatcher? ITransformWatcher.NextWatcher { get; set; }

    void ITransformWatcher.TransformChanged() => Wait();

    protected internal override void OnEnable()
    {
        RenderList.Add(this);
        // Dynamic renderers have no stored position that needs updates.
        if (this is not DynamicRenderer)
            Transform.AddWatcher(this);
        Refresh();
    }

    protected internal override void OnDisable()
    {
        Transform.RemoveWatcher(this);
        RenderList.Remove(this);
    }
}

public enum ShadowMode
{
    CastAndReceive,
    Off,

    /// <summary>Invisible itself, only its shadow is drawn.</summary>
    ShadowOnly,
}

/// <summary>
/// Draws quads that are created again for each camera: particles, lines, trails. They use world positions and the first material.
/// </summary>
public abstract class DynamicRenderer : Renderer
{
    /// <summary>Whether there is currently nothing to draw, regardless of the position.</summary>
    internal virtual bool IsEmpty => false;

    /// <summary>Called while the camera draws, if <see cref="Renderer.Bounds"/> are in view.</summary>
    protected internal abstract void Fill(Camera camera, QuadBuffer quads);
}
