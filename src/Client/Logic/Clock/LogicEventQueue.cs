namespace Pavuro.Client.Logic;

/// <summary>Keeps what the server decides about the logic until the frame for which it is meant, which is the same on all clients.</summary>
sealed class LogicEventQueue
{
    readonly Dictionary<int, Queue<Action>> logicEvents = [];

    /// <summary>How many frames are still to come with something in them.</summary>
    public int Count => logicEvents.Count;

    public void Enqueue(int timestamp, Action logicEvent)
    {
        if (!logicEvents.TryGetValue(timestamp, out var events))
            logicEvents.Add(timestamp, events = []);
        events.Enqueue(logicEvent);
    }

    /// <summary>Lets all happen that is meant for this frame.</summary>
    public void Dequeue(int timestamp)
    {
        if (!logicEvents.Remove(timestamp, out var events))
            return;
        foreach (var logicEvent in events)
        {
            try
            {
                logicEvent();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"Logic event failed at {timestamp}");
            }
        }
    }

    public void Clear() => logicEvents.Clear();
}
