namespace Pavuro.Foundation;

/// <summary>Ids that are remembered for some seconds of game time.</summary>
public sealed class TimeoutMap(float timeOut)
{
    readonly Dictionary<int, float> addedAt = [];

    /// <summary>Adding an id again starts its time afresh.</summary>
    public void Add(int id) => addedAt[id] = Time.Now;

    public bool Contains(int id) => addedAt.ContainsKey(id);

    /// <summary>Once a frame: forgets what is over.</summary>
    public void Update()
    {
        foreach (var (id, time) in addedAt)
            if (time + timeOut <= Time.Now)
                addedAt.Remove(id);
    }
}
