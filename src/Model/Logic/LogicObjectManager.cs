namespace Pavuro.Model;

/// <summary>The world's logic and its clock. So far it lets objects act to which no link leads; links carry no signals yet.</summary>
/// <param name="timeStamp">Logic time to start at, in ms.</param>
/// <param name="report">Told of what an object fails with.</param>
public partial class LogicObjectManager(int timeStamp, Action<Exception, string> report)
{
    public const int FrameMilliseconds = 100;

    /// <summary>Those to which no link leads: with them each frame begins.</summary>
    readonly Dictionary<int, IInputSignalReceiver> logicWorldObjects = [];

    /// <summary>Logic time in ms.</summary>
    public int TimeStamp { get; private set; } = timeStamp;

    /// <summary>Computes one frame of the logic.</summary>
    public void Update()
    {
        foreach (var (id, receiver) in logicWorldObjects)
        {
            // Whatever fails, time goes on here as on all other clients.
            try
            {
                receiver.UpdateSignal(receiver.DefaultInput);
            }
            catch (Exception exception)
            {
                report(exception, $"The logic object {id} failed");
            }
        }
        TimeStamp += FrameMilliseconds;
    }

    public void Reset() => TimeStamp = 0;

    public void AddLogicObjectToUpdate(int id, IInputSignalReceiver receiver) => logicWorldObjects.Add(id, receiver);

    /// <summary>A world object goes, or a link leads to it now.</summary>
    public void RemoveLogicObjectFromUpdate(int id) => logicWorldObjects.Remove(id);

    /// <summary>The session ends.</summary>
    public void Clear() => logicWorldObjects.Clear();
}
