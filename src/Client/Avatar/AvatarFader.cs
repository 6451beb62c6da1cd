namespace Pavuro.Client.Avatar;

/// <summary>Makes a figure see-through, for cameras that come close. Its shadow stays whole.</summary>
public sealed class AvatarFader : Component
{
    readonly Dictionary<Material, Material> faded = [];
    readonly List<(Renderer Renderer, Material Material)> body = [];
    readonly List<Renderer> renderers = [];
    float fadeFactor = 1;

    /// <summary>What takes the place of solid shaders meanwhile.</summary>
    public Dictionary<Shader, Shader> FadeShaders { get; set; } = [];

    /// <param name="fadeFactor">From 0, invisible, to 1.</param>
    public void SetTransparency(float fadeFactor)
    {
        this.fadeFactor = fadeFactor;
        if (fadeFactor >= 1)
        {
            foreach (var (renderer, material) in body)
                renderer.OrNone()?.SharedMaterial = material;
            body.Clear();
            return;
        }
        if (body.Count == 0)
            Exchange();
        Show();
    }

    /// <summary>The figure has taken up something: that is no more to be seen than the figure.</summary>
    public void OnPartsChanged()
    {
        Prepare();
        if (fadeFactor >= 1)
            return;
        Exchange();
        Show();
    }

    protected override void Start() => Prepare();

    /// <summary>Who falls, or sees himself for the first time, shouldn't have to wait for it.</summary>
    void Prepare()
    {
        if (!Graphics.IsByProcessor)
            return;
        Object.CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            if (renderer.SharedMaterial.OrNone() is { } material)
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

    /// <summary>What is exchanged already stays as it is.</summary>
    void Exchange()
    {
        Object.CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.SharedMaterial.OrNone() is not { } material || FindFaded(material).OrNone() is not { } copy)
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
