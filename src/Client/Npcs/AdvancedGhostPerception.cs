using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Whom an oculus goes after. It looks around once a second, at the same moments on every client, and through walls.</summary>
sealed class AdvancedGhostPerception(QBAdvancedGhost ghost)
{
    const int MillisecondsBetweenLooks = 1000;

    readonly DeterministicSyncedInterval interval = new(ghost.Id, MillisecondsBetweenLooks);
    readonly List<int> potentialTargets = [];
    int target = -1;

    public OculusGround Ground { get; set; }

    /// <summary>Once a frame.</summary>
    public void Update(Vector3 patrolPosition)
    {
        if (!interval.Update())
            return;
        potentialTargets.Clear();
        var buffer = CollisionDetectionGlobalBuffers.colliderBuffer;
        foreach (var collider in buffer.AsSpan(0, Colliders.OverlapSphere(patrolPosition, Ground.Perception, (int)LayerFlags.Player, buffer)))
            if (QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } wo && wo != ghost && !potentialTargets.Contains(wo.Id) && IsTarget(wo))
                potentialTargets.Add(wo.Id);
    }

    /// <summary>The nearest that it can sense.</summary>
    public QBWorldObjectClient? FindTarget(Vector3 patrolPosition)
    {
        QBWorldObjectClient? nearest = null;
        float best = Ground.Perception;
        for (int i = potentialTargets.Count - 1; i >= 0; i--)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(potentialTargets[i]) is not { } wo || !IsTarget(wo))
            {
                potentialTargets.RemoveAt(i);
                continue;
            }
            float distance = Vector3.Distance(wo.GetTargetPosition(), patrolPosition);
            if (distance <= best && IsWithinRoamRadius(wo))
                (nearest, best) = (wo, distance);
        }
        target = nearest?.Id ?? -1;
        return nearest;
    }

    /// <summary>Once it charges, it gives up only who leaves its ground.</summary>
    public QBWorldObjectClient? KeepTarget(Vector3 patrolPosition) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(target) is { } wo && IsTarget(wo) && IsWithinRoamRadius(wo) ? wo : FindTarget(patrolPosition);

    bool IsWithinRoamRadius(QBWorldObjectClient wo) => Vector3.Distance(wo.GetTargetPosition(), ghost.WorldPosition) <= Ground.Roam;

    /// <summary>Who can't be hit is left alone, as are its own side and its like.</summary>
    bool IsTarget(QBWorldObjectClient wo) => wo is not QBAdvancedGhost && Prey.Is(wo) && ghost.IsFoe(wo);
}
