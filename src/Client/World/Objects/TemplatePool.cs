using System.Runtime.CompilerServices;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// What the game copies and applies by reference: templates, materials and effects. The content fills it in. A kind of world object
/// finds its template under its class; whatever else an area needs it names by itself (CosmeticsPool is the shortest example).
/// </summary>
public sealed class TemplatePool : Component
{
    [Setting]
    readonly Dictionary<string, object> entries = [];

    /// <summary>Of the running game; null before and after it.</summary>
    public static TemplatePool Instance => SessionState.Find<TemplatePool>()!;

    /// <summary>Of everything that appears many times a second.</summary>
    public required EnumPoolManager EnumPoolManager { get; set; }

    /// <summary>All that is named below and in the areas, and the templates of world objects by the names of their classes.</summary>
    public IReadOnlyDictionary<string, object> Entries => entries;

    // Particle systems sit on these objects or below. One-shot effects go by themselves.

    public SceneObject ParticleExplosion { get => Get<SceneObject>(); set => Set(value); }

    /// <summary>Of cubes that were hit, or of many that broke.</summary>
    public SceneObject ParticleCubeDust { get => Get<SceneObject>(); set => Set(value); }

    /// <summary>Of a single cube that broke.</summary>
    public SceneObject ParticleCubeDustDestroyed { get => Get<SceneObject>(); set => Set(value); }

    /// <summary>One chunk of a cube model.</summary>
    public CubeModelChunkTemplate CubeModelChunkTemplate { get => Get<CubeModelChunkTemplate>(); set => Set(value); }

    public MaterialButtonTextureGenerator MaterialButtonTextureGenerator { get =>
        Get<MaterialButtonTextureGenerator>(); set => Set(value); }

    public Material SelectBoxMaterial { get => Get<Material>(); set => Set(value); }

    public Material PreviewBoxMaterial { get => Get<Material>(); set => Set(value); }

    public SceneObject LogicInputConnectorTemplate { get => Get<SceneObject>(); set => Set(value); }

    public SceneObject LogicOutputConnectorTemplate { get => Get<SceneObject>(); set => Set(value); }

    public SceneObject LogicObjectConnectorTemplate { get => Get<SceneObject>(); set => Set(value); }

    public Material LogicCubeConnectorRedMaterial { get => Get<Material>(); set => Set(value); }

    public Material LogicCubeConnectorRedSelectedMaterial { get => Get<Material>(); set => Set(value); }

    public Material LogicCubeConnectorBlueMaterial { get => Get<Material>(); set => Set(value); }

    public Material LogicCubeConnectorBlueSelectedMaterial { get => Get<Material>(); set => Set(value); }

    /// <summary>What the objects of a class are copies of.</summary>
    public void Add<T>(SceneObject template) where T : QBWorldObjectClient => Set(template, typeof(T).Name);

    /// <inheritdoc cref="Add{T}(SceneObject)"/>
    public void Add<T>(ObjectTemplate template) where T : QBWorldObjectClient => Add<T>(template.Object);

    /// <summary>Null for classes without one, of whose bases none has one either.</summary>
    public SceneObject? FindTemplate(Type worldObjectClass)
    {
        for (var type = worldObjectClass; type != typeof(QBWorldObjectClient); type = type.BaseType!)
            if (entries.TryGetValue(type.Name, out object? template))
                return (SceneObject)template;
        return null;
    }

    /// <summary>The entry of whoever asks: for properties that are no more than a name.</summary>
    public T Get<T>([CallerMemberName] string name = "") => (T)entries[name];

    /// <inheritdoc cref="Get"/>
    public void Set(object entry, [CallerMemberName] string name = "") => entries[name] = entry;

    /// <summary>For what follows from other entries.</summary>
    public T GetOrMake<T>(Func<TemplatePool, T> make, [CallerMemberName] string name = "") where T : notnull
    {
        if (!entries.TryGetValue(name, out object? entry))
            entries.Add(name, entry = make(this));
        return (T)entry;
    }

    protected override void OnCreate() => SessionState.Set(this);
}
