/*
 * Keeps one pool per component type, found by the runtime type of its template. OnCreate fills the
 * dictionary from Pools, so the list must be complete by then. Instantiate and Return both go
 * through GetPool, which throws for a type without a pool.
 */
namespace Pavuro.Spare;

/// <summary>Pools by component type, with one pool per type.</summary>
public sealed class TypePoolManager : Component
{
    readonly Dictionary<Type, Pool> poolAsDictionary = [];

    public List<Pool> Pools { get; set; } = [];

    public Pool GetPool<T>() where T : Component => poolAsDictionary[typeof(T)];

    public T Instantiate<T>() where T : Component => (T)GetPool<T>().Next();

    public void Return<T>(T component) where T : Component => GetPool<T>().ReturnObject(component);

    protected override void OnCreate()
    {
        foreach (var pool in Pools)
        {
            pool.Initialize(Transform);
            // Throws if two templates have the same type.
            poolAsDictionary.Add(pool.Template.GetType(), pool);
        }
    }
}
