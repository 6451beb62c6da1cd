namespace Pavuro.Client.Logic;

/// <summary>The world's logic and its clock. So far only the clock; signals are being built here.</summary>
/// <param name="timeStamp">Logic time to start at, in ms.</param>
public partial class LogicObjectManager(int timeStamp)
{
    public const int FrameMilliseconds = 100;

    /// <summary>The objects that are computed in each frame.</summary>
    readonly HashSet<int> updated = [];

    /// <summary>Logic time in ms.</summary>
    public int TimeStamp { get; private set; } = timeStamp;

    /// <summary>Computes one frame of the logic.</summary>
    public void Update() => TimeStamp += FrameMilliseconds;

    public void Reset() => TimeStamp = 0;

    /// <summary>A world object goes and takes no part any more.</summary>
    public void RemoveLogicObjectFromUpdate(int id) => updated.Remove(id);
}
