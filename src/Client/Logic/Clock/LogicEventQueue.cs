namespace Pavuro.Client.Logic;

/// <summary>What is to change in the logic at moments that it hasn't come to yet.</summary>
sealed class LogicEventQueue
{
    readonly Dictionary<int, Queue<Action>> logicEvents = [];

    /// <summary>Moments at which something is to change.</summary>
    public int Count => logicEvents.Count;

    /// <summary>Whether something is to change at exactly this moment.</summary>
    public bool Has(int time) => logicEvents.ContainsKey(time);

    public void Enqueue(int time, Action change)
    {
        if (!logicEvents.TryGetValue(time, out var changes))
            logicEvents.Add(time, changes = []);
        changes.Enqueue(change);
    }

    /// <summary>Makes the changes of exactly this moment, in the order in which they came.</summary>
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
                Log.Exception(exception, "A change of the logic failed");
            }
        }
    }

    public void Clear() => logicEvents.Clear();
}
