using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>Finds the targets of shots and applies hits.</summary>
public static class Shots
{
    /// <summary>Layers of everything except players and their vehicles.</summary>
    public const int Things = (int)LayerFlags.Default;

    /// <summary>Layers of players and their vehicles.</summary>
    public const int Bodies = (int)LayerFlags.Player;

    const int Solid = ~(int)(LayerFlags.IgnoreRaycast | LayerFlags.Logic);

    /// <summary>Cosine of the largest angle at which somebody next to the shooter is still in front.</summary>
    const float MinAhead = 0.5f;

    /// <summary>
    /// Finds the nearest hit on a solid object, or on one that passes hits on to another object. Shots pass through everything else.
    /// </summary>
    /// <param name="ignored">Ids of world objects to ignore.</param>
    public static bool Find(in Ray ray, float distance, HashSet<int> ignored, out VoxelHit hit, int layerMask = Solid)
    {
        if (!CollisionDetection.QBHit(ray, out hit, distance, ignored, layerMask))
            return false;
        if (TakesHit(ref hit))
            return true;
        // Ignore the object that was passed through.
        int passed = hit.WoId;
        ignored.Add(passed);
        bool isHit = Find(ray, distance, ignored, out hit, layerMask);
        ignored.Remove(passed);
        return isHit;
    }

    /// <summary>
    /// Returns the object affected by a hit on one of its parts: the outermost one that can take damage. Null for the ground and walls.
    /// </summary>
    public static QBWorldObjectClient? FindTarget(int woId)
    {
        var registry = QBGameControllerBase.WOCM;
        return registry.GetWorldObjectClient(registry.GetWoIDHighestInHierarchyWithComponent<InteractionDataHandlerBase>(woId));
    }

    /// <summary>Finds all targets in a wide beam that aren't behind a wall.</summary>
    /// <param name="layerMask">Include <see cref="Things"/> to find other targets too, such as buttons.</param>
    public static List<(QBWorldObjectClient Target, VoxelHit Hit)> Sweep(QBPickupOwner shooter, Ray beam, float radius, float distance,
        int layerMask = Bodies)
    {
        var found = new List<(QBWorldObjectClient, VoxelHit)>();
        var ownIds = shooter.IgnoreWOIDs;
        // The ground can't be damaged this way, and checking it would be slow.
        HashSet<int> ignored = (layerMask & Things) == 0
            ? ownIds
            : [.. ownIds, .. QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.CubeModelPrototypeTerrain),
            .. QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.CubeModelTerrainFineGrained)];
        VoxelHit[] hits = [.. FindAtMuzzle(shooter, beam, radius, ignored, layerMask),
            .. CollisionDetection.QBSphereCastAll(beam, radius, distance, ignored, layerMask)];
        foreach (var hit in hits)
        {
            if (FindTarget(hit.WoId) is not { } target || found.Exists(other => other.Item1 == target)
                || hit.Collider.OrNull() is not { } body)
                continue;
            var way = body.Bounds.Center - shooter.LookOrigin;
            if (!Find(new(shooter.LookOrigin, Vectors.Normalize(way)), way.Length(), ownIds, out var first)
                || FindTarget(first.WoId) is not null)
                found.Add((target, hit));
        }
        return found;
    }

    /// <summary>
    /// Finds objects right in front of the shooter. The beam already touches them at its start, so a cast ignores them.
    /// </summary>
    static IEnumerable<VoxelHit> FindAtMuzzle(QBPickupOwner shooter, Ray beam, float radius, HashSet<int> ignored, int layerMask)
    {
        var ahead = Vectors.Normalize(beam.Direction with { Y = 0 });
        foreach (var body in Colliders.OverlapSphere(beam.Origin, radius, layerMask))
        {
            var way = Vectors.Normalize((body.Bounds.Center - shooter.Transform.Position) with { Y = 0 });
            if (!body.IsTrigger && Vector3.Dot(way, ahead) > MinAhead && VoxelHits.OwnerOf(body, ignored) is { } owner)
                yield return VoxelHits.ToHit(new() { Point = beam.Origin, Normal = -beam.Direction, Collider = body }, owner);
        }
    }

    /// <summary>Sends a hit by the local player.</summary>
    public static void Strike(QBWorldObjectClient? target, InteractionData hit) =>
        target?.SceneObject.Get<InteractionDataHandlerBase>()?.HandleInteraction(hit, local: false);

    /// <summary>Damages a cube of the ground with a weapon of the local player.</summary>
    public static void Chip(VoxelHit hit, float damage)
    {
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is QBCubeModelTerrain)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRemoveOneFineGrainedCube(hit, damage);
    }

    /// <summary>Shows a hit: with the target's own effect if it can take damage, otherwise with sparks.</summary>
    /// <param name="shooter">Actor number of the shooter.</param>
    public static void ShowImpact(VoxelHit hit, Ray lineOfFire, int shooter, float damage, PoolEnums sparks = PoolEnums.NormalBulletSparks)
    {
        var target = FindTarget(hit.WoId);
        if (BulletImpactVisualizer.Of(target).OrNull() is { } impact)
            impact.VisualizeBulletImpact(target!, hit, lineOfFire, shooter, damage);
        else
            ShowGroundImpact(hit, sparks);
    }

    static void ShowGroundImpact(in VoxelHit hit, PoolEnums sparks)
    {
        var ground =
            TemplatePool.Instance.GroundImpacts[hit.IsCubeHit
                ? QBMaterialRepository.Current.GetMaterial(hit.MaterialId).Sound
                : MaterialSound.None];
        QBGameControllerBase.AudioManager.OrNull()?.Play("Impact", ground.Sound, hit.Point, 0.5f, SoundRangeDistance.Short,
            1.2f + 0.4f * Random.Shared.NextSingle());
        if (OneShotPooledParticleSystem.Instantiate(sparks, hit.Point, Rotations.Look(hit.Normal)).OrNull() is not { } particles)
            return;
        particles.StartColor = ground.Sparks;
        particles.Play();
    }

    static bool TakesHit(ref VoxelHit hit)
    {
        var wo = QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(hit.WoId);
        if (wo is null or { PlayInteractionType: PlayInteractionType.Solid })
            return true;
        if (wo.GetHitInteractionHandlingWO() is not { } handler)
            return false;
        hit.WoId = handler.Id;
        return true;
    }
}
