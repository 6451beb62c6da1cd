namespace Pavuro.Foundation;

/// <summary>A set of ids that expire after the given number of seconds of game time.</summary>
public sealed class TimeoutMap(float timeOut)
{
    readonly Dictionary<int, float> addedAt = [];

    /// <summary>Adding an id again restarts its time.</summary>
    public void Add(int id) => addedAt[id] = Time.Now;

    public bool Contains(int id) => addedAt.ContainsKey(id);

    /// <summary>Removes expired ids. Call this once per frame.</summary>
    public void Update()
    {
        foreach (var (id, time) in addedAt)
            if (time + timeOut <= Time.Now)
                addedAt.Remove(id);
    }
}
