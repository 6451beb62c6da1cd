namespace Pavuro.Engine;

/// <summary>Something that cameras draw. Its Enabled flag hides it; colliders and scripts don't mind.</summary>
public abstract class Renderer : Component
{
    Material[] own = [];

    /// <summary>Materials as they are shared with others, one for each part of the mesh.</summary>
    public Material?[] SharedMaterials { get; set; } = [];

    public Material? SharedMaterial
    {
        get => SharedMaterials.Length > 0 ? SharedMaterials[0] : null;
        set => SharedMaterials = SharedMaterials.Length > 1 ? [value, .. SharedMaterials[1..]] : [value];
    }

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
            if (own.Length != SharedMaterials.Length || !own.AsSpan().SequenceEqual(SharedMaterials!))
            {
                own = Array.ConvertAll(SharedMaterials, material => material!.Copy());
                SharedMaterials = [.. own];
            }
            return own;
        }
    }

    public ShadowMode Shadows { get; set; } = ShadowMode.CastAndReceive;

    /// <summary>World box of what is drawn.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>True when a camera drew it in the last frame.</summary>
    public bool IsVisible => VisibleFrame >= Time.Frame - 1;

    internal int VisibleFrame = -2;
}
