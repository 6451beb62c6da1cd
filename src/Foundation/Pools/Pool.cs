namespace Pavuro.Foundation;

/// <summary>
/// Copies of one template, made at the start and then handed out and taken back. When all are out it makes extra ones, which are
/// destroyed when they come back.
/// </summary>
public sealed class Pool
{
    Component[] pool = [];
    int[] available = [];
    Transform? parent;

    /// <summary>A component on the template's topmost object; takers get the same component of a copy.</summary>
    public required Component Template { get; init; }

    /// <summary>None when whoever takes from it knows the pool itself.</summary>
    public PoolEnums? PoolType { get; init; }

    public int PoolSize { get; init; } = 10;

    public int ObjectsAvailable { get; private set; }

    /// <summary>Makes the copies; idle ones hang inactive under the parent.</summary>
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

    /// <summary>An active copy, the last returned first. Where it stands and what it does is the taker's business.</summary>
    public Component Next()
    {
        if (ObjectsAvailable == 0)
            return CopyTemplate();
        var next = pool[available[--ObjectsAvailable]];
        next.Object.SetActive(true);
        return next;
    }

    /// <summary>The next copy as a type; null when it is none, and then it stays out.</summary>
    public T? Instantiate<T>() where T : class => Next() as T;

    /// <summary>Takes a copy back, by any of its components.</summary>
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
