using System.Security.Cryptography;

namespace Pavuro.Model;

/// <summary>
/// The world's logic and its clock. Server and clients compute it independently, frame by frame, with the same results: each action of a
/// player and each change of the world happens between the same two frames everywhere. Only objects with changes act, and each acts after
/// those from which it receives signals.
/// </summary>
/// <param name="timeStamp">Initial logic time in ms.</param>
/// <param name="report">Receives exceptions thrown by objects.</param>
public sealed partial class LogicObjectManager(int timeStamp, Action<Exception, string> report)
{
    public const int FrameMilliseconds = 100;

    readonly Dictionary<int, InputSignalReceiver> nodes = [];

    /// <summary>The objects that act in this frame, by rank.</summary>
    InputSignalReceiver?[] due = new InputSignalReceiver?[16];

    /// <summary>The objects that act in the next frame, and an empty list to swap with.</summary>
    List<InputSignalReceiver> awake = [], spare = [];

    int lastRankDue;

    /// <summary>Raised when an object's input has changed or the object has restarted. Objects in a scene are notified directly.</summary>
    public event Action<QBWorldObject>? Switched;

    /// <summary>Raised after each frame.</summary>
    public event Action? Computed;

    /// <summary>Logic time in ms.</summary>
    public int TimeStamp { get; private set; } = timeStamp;

    public int Count => nodes.Count;

    /// <summary>Adds an object. Ignores objects without logic.</summary>
    public void Add(QBWorldObject worldObject)
    {
        var kind = worldObject.Kind;
        if (kind.DefaultInput == null)
            return;
        var node = kind.Logic();
        node.Join(this, worldObject);
        nodes.Add(worldObject.Id, node);
        Relink(node);
        // They may have been added before this one.
        foreach (var link in worldObject.Outputs)
            if (nodes.TryGetValue(link.InputWOID, out var target))
                Relink(target);
        Wake(node);
    }

    public void Remove(int id)
    {
        if (!nodes.Remove(id, out var node))
            return;
        node.WorldObject.InputSignalReceiver = null;
        foreach (var link in node.WorldObject.Inputs)
            link.Target = null;
        foreach (var link in node.WorldObject.Outputs)
            if (link.Target is { } target)
                Relink(target);
    }

    /// <summary>Called at the end of the session.</summary>
    public void Clear()
    {
        foreach (int id in nodes.Keys.ToArray())
            Remove(id);
    }

    public void Update()
    {
        Settle();
        Connect();
        (awake, spare) = (spare, awake);
        foreach (var node in spare)
        {
            node.IsAwake = false;
            if (node.WorldObject.InputSignalReceiver == node)
                Call(node);
        }
        spare.Clear();
        for (int rank = 0; rank <= lastRankDue; rank++)
        {
            while (due[rank] is { } node)
            {
                (due[rank], node.NextDue, node.IsDue) = (node.NextDue, null, false);
                // After an error, time must continue as it does everywhere else.
                try
                {
                    node.ActNow();
                }
                catch (Exception exception)
                {
                    report(exception, $"The logic of {node.WorldObject} failed");
                }
            }
        }
        lastRankDue = 0;
        TimeStamp += FrameMilliseconds;
        Computed?.Invoke();
    }

    /// <summary>
    /// Advances to the next full second, or the closest frame to it: after weeks, the time wraps around in the middle of a second.
    /// </summary>
    public void FinishSecond()
    {
        while ((uint)TimeStamp % 1000 >= FrameMilliseconds)
            Update();
    }

    /// <summary>Starts a new round: resets time and all objects.</summary>
    public void Reset()
    {
        TimeStamp = 0;
        restarting.Clear();
        foreach (var node in nodes.Values)
            node.Reset();
    }

    /// <summary>A short hash that is equal on all clients if all objects have the same state.</summary>
    public string GetDigest()
    {
        Settle();
        var stream = new BytePacker();
        foreach (var (id, node) in nodes.OrderBy(entry => entry.Key))
        {
            var values = new DataDictionary();
            node.Save(values);
            stream.Write(id);
            BytePackerFunctionsVersion11.WriteDataToBytePacker(stream, values);
        }
        return Convert.ToHexStringLower(SHA256.HashData(stream.ToArray()))[..8];
    }

    /// <summary>Converts a duration that builders set.</summary>
    internal static int Milliseconds(float seconds) => (int)(seconds * 1000);

    internal void Tell(QBWorldObject worldObject)
    {
        worldObject.OnInputStateChanged();
        Switched?.Invoke(worldObject);
    }

    internal InputSignalReceiver? Find(int id) => nodes.GetValueOrDefault(id);

    internal void Wake(InputSignalReceiver node)
    {
        if (node.IsAwake)
            return;
        node.IsAwake = true;
        awake.Add(node);
    }

    internal void Call(InputSignalReceiver node)
    {
        if (node.IsDue)
            return;
        node.IsDue = true;
        (node.NextDue, due[node.Rank]) = (due[node.Rank], node);
        lastRankDue = Math.Max(lastRankDue, node.Rank);
    }
}
