using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>A volume that tells which world objects enter and leave it, whoever they belong to.</summary>
public sealed class AllWorldObjectTriggerBoxEvents : Component
{
    /// <summary>With the world object that has come or gone.</summary>
    public event Action<int>? TriggerEnter, TriggerExit;

    protected override void OnTriggerEnter(Collider other)
    {
        if (QBGameControllerBase.GameOrNone?.NetworkGameStateListener.CurrentGameState == QBGameStateType.Round
            && QBWorldObjectClientManager.GetQBObject(other.Transform) is { } wo)
            TriggerEnter?.Invoke(wo.Id);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (QBWorldObjectClientManager.GetQBObject(other.Transform) is { } wo)
            TriggerExit?.Invoke(wo.Id);
    }
}
