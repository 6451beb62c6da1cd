using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>A volume that raises events when any world object enters or leaves it, regardless of the owner.</summary>
public sealed class AllWorldObjectTriggerBoxEvents : Component
{
    /// <summary>The argument is the id of the world object.</summary>
    public event Action<int>? TriggerEnter, TriggerExit;

    protected override void OnTriggerEnter(Collider other)
    {
        if (QBGameControllerBase.GameOrNull?.IsRoundRunning == true && QBWorldObjectClientManager.GetQBObject(other.Transform) is { } wo)
            TriggerEnter?.Invoke(wo.Id);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (QBWorldObjectClientManager.GetQBObject(other.Transform) is { } wo)
            TriggerExit?.Invoke(wo.Id);
    }
}
