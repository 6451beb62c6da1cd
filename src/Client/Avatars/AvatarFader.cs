namespace Pavuro.Client.Avatars;

/// <summary>Makes an avatar transparent when a camera comes close. Its shadow doesn't change.</summary>
public sealed class AvatarFader : Component
{
    readonly Dictionary<Material, Material> faded = [];
    readonly List<(Renderer Renderer, Material Material)> body = [];
    readonly List<Renderer> renderers = [];
    float fadeFactor = 1;

    /// <summary>Shaders that replace opaque ones while the avatar is transparent.</summary>
    public Dictionary<Shader, Shader> FadeShaders { get; set; } = [];

    /// <param name="fadeFactor">From 0 (invisible) to 1.</param>
    public void SetTransparency(float fadeFactor)
    {
        this.fadeFactor = fadeFactor;
        if (fadeFactor >= 1)
        {
            foreach (var (renderer, material) in body)
                renderer.OrNull()?.SharedMaterial = material;
            body.Clear();
            return;
        }
        if (body.Count == 0)
            Exchange();
        Show();
    }

    /// <summary>Call this after parts were added, so that they get the same transparency.</summary>
    public void OnPartsChanged()
    {
        Prepare();
        if (fadeFactor >= 1)
            return;
        Exchange();
        Show();
    }

    protected override void Start() => Prepare();

    /// <summary>
    /// Prepares the materials for software rendering in advance, so that the game doesn't stall when the avatar fades for the first time.
    /// </summary>
    void Prepare()
    {
        Object.CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            if (renderer.SharedMaterial.OrNull() is { } material)
            {
                Graphics.Prepare(renderer);
                Graphics.Prepare(renderer, FindFaded(material));
            }
        renderers.Clear();
    }

    void Show()
    {
        foreach (var material in faded.Values)
            material.Color = material.Color with { A = fadeFactor };
    }

    /// <summary>Skips materials that are already replaced.</summary>
    void Exchange()
    {
        Object.CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.SharedMaterial.OrNull() is not { } material || FindFaded(material).OrNull() is not { } copy)
                continue;
            body.Add((renderer, material));
            renderer.SharedMaterial = copy;
        }
        renderers.Clear();
    }

    Material? FindFaded(Material material)
    {
        if (faded.TryGetValue(material, out var copy) || !FadeShaders.TryGetValue(material.Shader, out var shader))
            return copy;
        copy = faded[material] = material.Copy();
        copy.Shader = shader;
        return copy;
    }
}
