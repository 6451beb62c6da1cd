namespace Pavuro.Engine;

/// <summary>
/// A list for objects that exist a hundred thousand times and mostly have few or no items. It uses no more memory than they need.
/// </summary>
struct CompactList<T> where T : class
{
    T[]? items;

    public int Count { get; private set; }

    public readonly T this[int index] => All[index];

    /// <summary>The current items. Don't add or remove any while looping over them.</summary>
    public readonly ReadOnlySpan<T> All => new(items, 0, Count);

    public readonly ReadOnlySpan<T>.Enumerator GetEnumerator() => All.GetEnumerator();

    public readonly T[] ToArray() => All.ToArray();

    public readonly int IndexOf(T item)
    {
        for (int i = 0; i < Count; i++)
            if (ReferenceEquals(items![i], item))
                return i;
        return -1;
    }

    /// <summary>Makes room for the given total number of items.</summary>
    public void Reserve(int count)
    {
        if (count > (items?.Length ?? 0))
            Array.Resize(ref items, count);
    }

    public void Add(T item) => Insert(Count, item);

    public void Insert(int index, T item)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)Count);
        if (items is null || items.Length == Count)
            Reserve(Math.Max(1, 2 * Count));
        Array.Copy(items!, index, items!, index + 1, Count - index);
        items![index] = item;
        Count++;
    }

    public void Remove(T item)
    {
        int index = IndexOf(item);
        if (index < 0)
            return;
        Count--;
        Array.Copy(items!, index + 1, items!, index, Count - index);
        items![Count] = null!;
    }
}
