using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>A volume that tells which world objects of the local player enter and leave it.</summary>
public sealed class TriggerBoxEvents : Component
{
    /// <summary>
    /// With the world object that has come or gone. Those come first, and alone, that want to be asked in place of the others.
    /// </summary>
    public event Action<int>? TriggerEnterOverride, TriggerExitOverride, TriggerEnter, TriggerExit;

    /// <summary>The one on the same object, unless another is set.</summary>
    public Collider? TriggerCollider { get; set; }

    public Collider Collider => TriggerCollider.OrNone() ?? (TriggerCollider = Get<Collider>()!);

    /// <summary>Nobody comes in while no round runs.</summary>
    public void OnQBTriggerEnter(Collider body)
    {
        if (QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.Round
            && GetValidWorldObject(body) is { } wo)
            (TriggerEnterOverride ?? TriggerEnter)?.Invoke(wo.Id);
    }

    public void OnQBTriggerExit(Collider body)
    {
        if (GetValidWorldObject(body) is { } wo)
            (TriggerExitOverride ?? TriggerExit)?.Invoke(wo.Id);
    }

    /// <summary>
    /// The outermost moving thing to which a collider belongs: an avatar, or the vehicle around it. None for somebody else's.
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
