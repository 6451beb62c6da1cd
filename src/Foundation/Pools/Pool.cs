namespace Pavuro.Foundation;

/// <summary>
/// A pool of copies of one template, created in advance. If all are in use, it creates additional ones, which are destroyed when they are
/// returned.
/// </summary>
public sealed class Pool
{
    Component[] pool = [];
    int[] available = [];
    Transform? parent;

    /// <summary>A component on the template's root object. Callers receive the same component of a copy.</summary>
    public required Component Template { get; init; }

    /// <summary>Null if callers have a reference to the pool itself.</summary>
    public PoolEnums? PoolType { get; init; }

    public int PoolSize { get; init; } = 10;

    public int ObjectsAvailable { get; private set; }

    /// <summary>Creates the copies. Unused ones are inactive children of the parent.</summary>
    public void Initialize(Transform parent)
    {
        (this.parent, ObjectsAvailable) = (parent, 0);
        pool = new Component[PoolSize];
        available = new int[PoolSize];
        for (int i = 0; i < PoolSize; i++)
        {
            pool[i] = CopyTemplate();
            PutAway(i);
        }
    }

    /// <summary>Returns an active copy, the most recently returned one first. The caller has to set its position and state.</summary>
    public Component Next()
    {
        if (ObjectsAvailable == 0)
            return CopyTemplate();
        var next = pool[available[--ObjectsAvailable]];
        next.Object.SetActive(true);
        return next;
    }

    /// <summary>
    /// Returns the next copy as the given type. If it has another type, returns null, and the copy isn't returned to the pool.
    /// </summary>
    public T? Instantiate<T>() where T : class => Next() as T;

    /// <summary>Returns a copy to the pool, given any of its components.</summary>
    public void ReturnObject(Component component)
    {
        int slot = pool.Length - 1;
        while (slot >= 0 && !ReferenceEquals(pool[slot].Object, component.Object))
            slot--;
        if (slot < 0)
            component.Object.Destroy();
        else if (Array.IndexOf(available, slot, 0, ObjectsAvailable) < 0)
            PutAway(slot);
    }

    void PutAway(int slot)
    {
        var idle = pool[slot].Object;
        idle.SetActive(false);
        idle.SetParent(parent!.Object);
        available[ObjectsAvailable++] = slot;
    }

    Component CopyTemplate()
    {
        var type = Template.GetType();
        return Template.Object.Copy().GetAll<Component>().First(component => component.GetType() == type);
    }
}
