using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Finds the target of an oculus: the nearest object that it can sense, even through walls.</summary>
sealed class AdvancedGhostPerception(QBAdvancedGhost ghost)
{
    const int MillisecondsBetweenLooks = 1000;

    readonly DeterministicSyncedInterval syncedInterval = new(ghost.Id, MillisecondsBetweenLooks);
    readonly OptimizedPerception perception = new(ghost);
    int currentWoID = -1;

    public OculusTerritory Ground { get; set; }

    /// <summary>Call this once a frame. Searches once a second, at the same time on every client.</summary>
    public void Update(Vector3 patrolPosition)
    {
        if (syncedInterval.Update())
            perception.Update(patrolPosition, Ground.Perception);
    }

    /// <summary>Null if no target is near enough.</summary>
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

    /// <summary>Returns the current target. During an attack, it is only given up when it leaves the territory.</summary>
    public QBWorldObjectClient? GetCurrentTarget() =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(currentWoID) is { } wo && ghost.IsPrey(wo) && IsWithinRoamRadius(wo) ? wo : null;

    bool IsWithinRoamRadius(QBWorldObjectClient wo) => Vector3.Distance(wo.GetTargetPosition(), ghost.WorldPosition) <= Ground.Roam;
}

/// <summary>Possible targets of an oculus. Searching is slow, so between searches it only drops targets that are no longer valid.</summary>
sealed class OptimizedPerception(QBAdvancedGhost ghost)
{
    readonly HashSet<int> potentialTargets = [];
    readonly List<QBWorldObjectClient> targets = [];

    public void Update(Vector3 position, float radius)
    {
        potentialTargets.Clear();
        foreach (var collider in Colliders.OverlapSphere(position, radius, (int)LayerFlags.Player))
            if (QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } wo && ghost.IsPrey(wo))
                potentialTargets.Add(wo.Id);
    }

    /// <summary>Returns the same list instance each time.</summary>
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
