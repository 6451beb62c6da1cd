using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Whom an oculus goes after: the nearest that it can sense, through walls as well.</summary>
sealed class AdvancedGhostPerception(QBAdvancedGhost ghost)
{
    const int MillisecondsBetweenLooks = 1000;

    readonly DeterministicSyncedInterval syncedInterval = new(ghost.Id, MillisecondsBetweenLooks);
    readonly OptimizedPerception perception = new(ghost);
    int currentWoID = -1;

    public OculusGround Ground { get; set; }

    /// <summary>Once a frame. It looks around once a second, at the same moments on every client.</summary>
    public void Update(Vector3 patrolPosition)
    {
        if (syncedInterval.Update())
            perception.Update(patrolPosition, Ground.Perception);
    }

    /// <summary>Null when nobody is near enough.</summary>
    public QBWorldObjectClient? GetNewTarget(Vector3 patrolPosition)
    {
        QBWorldObjectClient? nearest = null;
        float best = Ground.Perception;
        foreach (var wo in perception.GetTargets())
            if (Vector3.Distance(wo.GetTargetPosition(), patrolPosition) is var distance && distance <= best && IsWithinRoamRadius(wo))
                (nearest, best) = (wo, distance);
        currentWoID = nearest?.Id ?? -1;
        return nearest;
    }

    /// <summary>The one of before. Once it charges, it gives up only who leaves its ground.</summary>
    public QBWorldObjectClient? GetCurrentTarget() =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(currentWoID) is { } wo && ghost.IsPrey(wo) && IsWithinRoamRadius(wo) ? wo : null;

    bool IsWithinRoamRadius(QBWorldObjectClient wo) => Vector3.Distance(wo.GetTargetPosition(), ghost.WorldPosition) <= Ground.Roam;
}

/// <summary>
/// Whom an oculus could go after. Looking around takes time; between two looks it only drops those who don't count any more.
/// </summary>
sealed class OptimizedPerception(QBAdvancedGhost ghost)
{
    readonly HashSet<int> potentialTargets = [];
    readonly List<QBWorldObjectClient> targets = [];

    public void Update(Vector3 position, float radius)
    {
        potentialTargets.Clear();
        var buffer = CollisionDetectionGlobalBuffers.colliderBuffer;
        int count = Colliders.OverlapSphere(position, radius, (int)LayerFlags.Player, buffer);
        foreach (var collider in buffer.AsSpan(0, count))
            if (QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } wo && ghost.IsPrey(wo))
                potentialTargets.Add(wo.Id);
        Array.Clear(buffer, 0, count);
    }

    /// <summary>The same list each time.</summary>
    public List<QBWorldObjectClient> GetTargets()
    {
        targets.Clear();
        foreach (int id in potentialTargets)
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { } wo && ghost.IsPrey(wo))
                targets.Add(wo);
            else
                potentialTargets.Remove(id);
        return targets;
    }
}
