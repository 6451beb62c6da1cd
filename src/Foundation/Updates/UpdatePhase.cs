namespace Pavuro.Foundation;

/// <summary>One phase of the frame, with its subscribers in buckets by priority.</summary>
/// <param name="name">The name of the phase in the log.</param>
sealed class UpdatePhase<T>(string name, Action<T> run) where T : class, IUpdatecontrollerSubscriberBase
{
    readonly List<Entry>[] buckets = [[], [], [], [], []];

    public void Add(T subscriber, UpdatePriority priority, UpdateCondition condition) =>
        buckets[(int)priority].Add(new(subscriber, subscriber as EngineObject, condition));

    public void Remove(T subscriber)
    {
        foreach (var bucket in buckets)
            for (int i = bucket.Count - 1; i >= 0; i--)
                if (ReferenceEquals(bucket[i].Subscriber, subscriber))
                    bucket.RemoveAt(i);
    }

    /// <summary>
    /// Subscribers can be added and removed during the pass. Those that are added to the current bucket or a later one are called in the
    /// same pass.
    /// </summary>
    public void Run(UpdateCondition present)
    {
        foreach (var bucket in buckets)
        {
            for (int i = 0; i < bucket.Count; i++)
            {
                var entry = bucket[i];
                if ((entry.Condition & present) == 0 || entry.Component is { IsDestroyed: true })
                    continue;
                try
                {
                    run(entry.Subscriber);
                }
                catch (Exception exception)
                {
                    Log.Error($"Exception in {name}: {exception}");
                }
            }
        }
    }

    /// <param name="Component">The subscriber itself if it can be destroyed, or else null.</param>
    readonly record struct Entry(T Subscriber, EngineObject? Component, UpdateCondition Condition);
}
