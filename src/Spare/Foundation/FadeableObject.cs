namespace Pavuro.Spare;

/// <summary>Fades everything below it together.</summary>
public interface IFadeParent
{
    void AddFadeMaterial(Material material);

    void RemoveFadeMaterial(Material material);
}

/// <summary>Adds the materials of its object, and of all objects below, to the <see cref="IFadeParent"/> above.</summary>
public sealed class FadeableObject : Component
{
    readonly List<Material> materials = [];
    IFadeParent? parent;

    protected override void Start()
    {
        foreach (var renderer in Object.GetAllBelow<Renderer>())
            materials.AddRange(renderer.Materials);
        parent = Object.GetAbove<IFadeParent>();
        foreach (var material in materials)
            parent?.AddFadeMaterial(material);
    }

    protected override void OnDestroy()
    {
        foreach (var material in materials)
            parent?.RemoveFadeMaterial(material);
        materials.Clear();
    }
}
