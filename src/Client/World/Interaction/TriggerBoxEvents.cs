using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>A volume that raises events when world objects of the local player enter or leave it.</summary>
public sealed class TriggerBoxEvents : Component
{
    /// <summary>The argument is the id of the world object. If an override has handlers, only these are called.</summary>
    public event Action<int>? TriggerEnterOverride, TriggerExitOverride, TriggerEnter, TriggerExit;

    /// <summary>The collider on the same object, unless another one is set.</summary>
    public Collider? TriggerCollider { get; set; }

    public Collider Collider => TriggerCollider.OrNull() ?? (TriggerCollider = Get<Collider>()!);

    /// <summary>Entering only counts during a round.</summary>
    public void OnQBTriggerEnter(Collider body)
    {
        if (QBGameControllerBase.Game.IsRoundRunning && GetValidWorldObject(body) is { } wo)
            (TriggerEnterOverride ?? TriggerEnter)?.Invoke(wo.Id);
    }

    public void OnQBTriggerExit(Collider body)
    {
        if (GetValidWorldObject(body) is { } wo)
            (TriggerExitOverride ?? TriggerExit)?.Invoke(wo.Id);
    }

    /// <summary>
    /// The outermost moving object that a collider belongs to: an avatar, or the vehicle that it is in. Null if another player owns it.
    /// </summary>
    static QBWorldObjectClient? GetValidWorldObject(Collider body)
    {
        if (QBWorldObjectClientManager.GetQBObject(body.Transform) is not { } part)
            return null;
        var registry = QBGameControllerBase.WOCM;
        var wo = registry.GetWorldObjectClient(registry.GetWoIDHighestInHierarchyWithComponent<Body>(part.Id));
        return wo?.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr ? wo : null;
    }
}
