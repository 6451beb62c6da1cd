namespace Pavuro.Engine;

/// <summary>Something that cameras draw. Its Enabled flag hides it; colliders and scripts don't mind.</summary>
public abstract class Renderer : Component, ITransformWatcher
{
    Material[] own = [];
    [Setting] ShadowMode shadows;
    bool waiting, looksAgain;

    /// <summary>Place in the <see cref="RenderList"/>; -1 while nothing can be seen of it.</summary>
    internal int Slot = -1;

    /// <summary>In which it was last drawn. The list keeps that as long as it has a place there.</summary>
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

    /// <summary>Materials as they are shared with others, one for each part of the mesh. To change one, set another array.</summary>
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

    /// <summary>While there is one, everything is drawn with it in place of the materials, which stay as they are.</summary>
    public Material? Disguise
    {
        get;
        set
        {
            field = value;
            RenderList.SetLooks(this);
        }
    }

    /// <summary>What it is drawn with now. Parts that have none here are drawn with the disguise.</summary>
    internal Material?[] Look => Disguise.OrNone()?.Alone ?? SharedMaterials;

    /// <summary>The renderer's own copy of its first material, made at the first call; whoever asked destroys it.</summary>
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
                own = Array.ConvertAll(SharedMaterials, material => (material.OrNone() ?? new Material("Missing")).Copy());
                SharedMaterials = [.. own];
            }
            return own;
        }
    }

    /// <summary>One by one: comparing them together makes garbage until the runtime has compiled that for speed.</summary>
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

    /// <summary>World box of what is drawn.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>True when a camera drew it in the last picture or draws it in this one.</summary>
    public bool IsVisible => VisibleFrame >= Camera.LastPicture;

    /// <summary>Has cameras find out whether it is covered by other things. For few renderers, which cause much work elsewhere.</summary>
    public bool AsksWhetherSeen
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Like <see cref="IsVisible"/>, and not wholly covered, if that is asked for: known some frames late.</summary>
    public bool IsSeen => IsVisible && Sight is not { WasSeen: false };

    internal SightQuery? Sight { get; set; }

    /// <summary>Lay wholly behind other things when it was last looked at.</summary>
    internal bool WasHidden { get; set; }

    /// <summary>The frame in which something of it or of its companions came to sight: it is asked for alone in the next.</summary>
    internal int DoubtFrame { get; set; } = -1;

    internal virtual Mesh? FindMesh() => null;

    /// <summary>Looks again at mesh and place before the next picture.</summary>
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

    /// <summary>Whether more than its place may have changed.</summary>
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
        // Of those that make themselves anew nobody keeps where they are.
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

    /// <summary>Invisible itself; only its shadow is seen.</summary>
    ShadowOnly,
}

/// <summary>
/// Draws quadrangles that are made anew for each camera: particles, lines, trails. World positions; the first material is used.
/// </summary>
public abstract class DynamicRenderer : Renderer
{
    /// <summary>There is nothing to draw now, wherever it is.</summary>
    internal virtual bool IsEmpty => false;

    /// <summary>Called while the camera draws, if <see cref="Renderer.Bounds"/> are in view.</summary>
    protected internal abstract void Fill(Camera camera, QuadBuffer quads);
}
