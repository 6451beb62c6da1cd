namespace Pavuro.Foundation;

/// <summary>The pools of all objects that appear many times per second, by kind.</summary>
public sealed class EnumPoolManager : Component
{
    readonly Pool?[] lookupTable = new Pool?[(int)PoolEnums.LENGTH];

    /// <summary>The manager of the running game; null before and after it.</summary>
    public static EnumPoolManager Current => SessionState.Find<EnumPoolManager>()!;

    public List<Pool> Pools { get; set; } = [];

    public Pool? GetPool(PoolEnums kind) => lookupTable[(int)kind];

    public T? Instantiate<T>(PoolEnums kind) where T : class
    {
        if (GetPool(kind) is { } pool)
            return pool.Instantiate<T>();
        Log.Error($"There is no pool of type {kind}.");
        return null;
    }

    /// <summary>Returns a component to its pool. Objects without a pool are destroyed.</summary>
    public void Return(Component component, PoolEnums kind)
    {
        if (GetPool(kind) is { } pool)
            pool.ReturnObject(component);
        else
            component.Object.Destroy();
    }

    protected override void OnCreate()
    {
        SessionState.Set(this);
        var renderers = new List<Renderer>();
        foreach (var pool in Pools)
        {
            pool.Initialize(Transform);
            pool.Template.Object.CollectBelow(renderers, includeInactive: true);
            renderers.ForEach(static renderer => Graphics.Prepare(renderer));
            renderers.Clear();
            if (pool.PoolType is not { } kind)
                continue;
            ref var place = ref lookupTable[(int)kind];
            if (place is not null)
                Log.Error($"A pool of type {kind} does already exist!");
            place ??= pool;
        }
    }
}
