using System.Security.Cryptography;

namespace Pavuro.Model;

/// <summary>
/// The world's logic and its clock. Server and clients compute it by themselves, frame by frame, and get the same results: what a player
/// does, and every change of the world, falls between the same two frames everywhere. Only those objects act for which something has
/// changed, and each after all from which it gets signals.
/// </summary>
/// <param name="timeStamp">Logic time to start at, in ms.</param>
/// <param name="report">Told of what an object fails with.</param>
public sealed partial class LogicObjectManager(int timeStamp, Action<Exception, string> report)
{
    public const int FrameMilliseconds = 100;

    readonly Dictionary<int, InputSignalReceiver> nodes = [];

    /// <summary>Those who act in this frame, by their ranks.</summary>
    InputSignalReceiver?[] due = new InputSignalReceiver?[16];

    /// <summary>Those who act in the next frame, and an empty list to change over to.</summary>
    List<InputSignalReceiver> awake = [], spare = [];

    int lastRankDue;

    /// <summary>What an object gets has changed, or it starts afresh. Objects of a scene hear of it themselves.</summary>
    public event Action<QBWorldObject>? Switched;

    /// <summary>After each frame.</summary>
    public event Action? Computed;

    /// <summary>Logic time in ms.</summary>
    public int TimeStamp { get; private set; } = timeStamp;

    public int Count => nodes.Count;

    /// <summary>An object comes into the world. Those that have no part in the logic are passed over.</summary>
    public void Add(QBWorldObject worldObject)
    {
        var kind = worldObject.Kind;
        if (kind.DefaultInput == null)
            return;
        var node = kind.Logic();
        node.Join(this, worldObject);
        nodes.Add(worldObject.Id, node);
        Relink(node);
        // They may have come first.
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

    /// <summary>The session ends.</summary>
    public void Clear()
    {
        foreach (int id in nodes.Keys.ToArray())
            Remove(id);
    }

    /// <summary>Computes one frame.</summary>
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
                // Whatever fails, time goes on here as everywhere.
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

    /// <summary>Goes on to the next full second, or to the frame next to it: after weeks time wraps around in the middle of one.</summary>
    public void FinishSecond()
    {
        while ((uint)TimeStamp % 1000 >= FrameMilliseconds)
            Update();
    }

    /// <summary>A new round: time begins anew, and everything as its builder has left it.</summary>
    public void Reset()
    {
        TimeStamp = 0;
        restarting.Clear();
        foreach (var node in nodes.Values)
            node.Reset();
    }

    /// <summary>A few letters that are the same wherever all objects are in the same state.</summary>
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

    /// <summary>Of the seconds that builders set.</summary>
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
