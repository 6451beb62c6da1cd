using System.Runtime.CompilerServices;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// Templates, materials and effects that the game copies or uses by reference. The content module fills it. A world object's template is
/// stored under the name of its class, and features define properties for everything else (AccessoriesPool is the shortest example).
/// </summary>
public sealed class TemplatePool : Component
{
    [Setting]
    readonly Dictionary<string, object> entries = [];

    /// <summary>The pool of the running game; null before and after it.</summary>
    public static TemplatePool Instance => SessionState.Find<TemplatePool>()!;

    /// <summary>Pools objects that appear many times a second.</summary>
    public required EnumPoolManager EnumPoolManager { get; set; }

    /// <summary>All entries: those below, those of other features, and the templates of world objects by class name.</summary>
    public IReadOnlyDictionary<string, object> Entries => entries;

    // These objects have particle systems on them or below. One-shot effects destroy themselves.

    public SceneObject ParticleExplosion { get => Get<SceneObject>(); set => Set(value); }

    /// <summary>For cubes that were hit, or many that broke.</summary>
    public SceneObject ParticleCubeDust { get => Get<SceneObject>(); set => Set(value); }

    /// <summary>For a single cube that broke.</summary>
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

    /// <summary>Sets the template for all objects of a class.</summary>
    public void Add<T>(SceneObject template) where T : QBWorldObjectClient => Set(template, typeof(T).Name);

    /// <inheritdoc cref="Add{T}(SceneObject)"/>
    public void Add<T>(ObjectTemplate template) where T : QBWorldObjectClient => Add<T>(template.Object);

    /// <summary>The template of a class or its closest base class; null if there is none.</summary>
    public SceneObject? FindTemplate(Type worldObjectClass)
    {
        for (var type = worldObjectClass; type != typeof(QBWorldObjectClient); type = type.BaseType!)
            if (entries.TryGetValue(type.Name, out object? template))
                return (SceneObject)template;
        return null;
    }

    /// <summary>The entry with the caller's name, for use in properties.</summary>
    public T Get<T>([CallerMemberName] string name = "") => (T)entries[name];

    /// <inheritdoc cref="Get"/>
    public void Set(object entry, [CallerMemberName] string name = "") => entries[name] = entry;

    /// <summary>For entries that are derived from others.</summary>
    public T GetOrMake<T>(Func<TemplatePool, T> make, [CallerMemberName] string name = "") where T : notnull
    {
        if (!entries.TryGetValue(name, out object? entry))
            entries.Add(name, entry = make(this));
        return (T)entry;
    }

    protected override void OnCreate() => SessionState.Set(this);
}
