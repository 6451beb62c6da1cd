namespace Pavuro.Client.Logic;

/// <summary>Logic changes that are scheduled for a later logic time.</summary>
sealed class LogicEventQueue
{
    readonly Dictionary<int, Queue<Action>> logicEvents = [];

    /// <summary>The number of different times with changes.</summary>
    public int Count => logicEvents.Count;

    /// <summary>Whether there are changes for exactly this time.</summary>
    public bool Has(int time) => logicEvents.ContainsKey(time);

    public void Enqueue(int time, Action change)
    {
        if (!logicEvents.TryGetValue(time, out var changes))
            logicEvents.Add(time, changes = []);
        changes.Enqueue(change);
    }

    /// <summary>Makes the changes for exactly this time, in the order in which they were added.</summary>
    public void Dequeue(int time)
    {
        if (!logicEvents.Remove(time, out var changes))
            return;
        foreach (var change in changes)
        {
            try
            {
                change();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "A logic change failed");
            }
        }
    }

    public void Clear() => logicEvents.Clear();
}
