using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>What shots find, and what they do there.</summary>
public static class Shots
{
    /// <summary>Everything that isn't alive, nor driven by anybody.</summary>
    public const int Things = (int)LayerFlags.Default;

    /// <summary>Those who play, and what they drive.</summary>
    public const int Bodies = (int)LayerFlags.Player;

    const int Solid = ~(int)(LayerFlags.IgnoreRaycast | LayerFlags.Logic);

    /// <summary>The nearest hit on something solid, or on what takes the hits for it. Everything else lets shots through.</summary>
    /// <param name="ignored">World objects that are none of its business.</param>
    public static bool Find(in Ray ray, float distance, HashSet<int> ignored, out VoxelHit hit, int layerMask = Solid)
    {
        if (!CollisionDetection.QBHit(ray, out hit, distance, ignored, layerMask))
            return false;
        if (TakesHit(ref hit))
            return true;
        // What it passes isn't to be met again.
        int passed = hit.WoId;
        ignored.Add(passed);
        bool isHit = Find(ray, distance, ignored, out hit, layerMask);
        ignored.Remove(passed);
        return isHit;
    }

    /// <summary>
    /// The object that a hit on one of its parts concerns: the outermost that can be hurt. None for the ground and for walls.
    /// </summary>
    public static QBWorldObjectClient? FindTarget(int woId)
    {
        var registry = QBGameControllerBase.WOCM;
        return registry.GetWorldObjectClient(registry.GetWoIDHighestInHierarchyWithComponent<InteractionDataHandlerBase>(woId));
    }

    /// <summary>Everybody who can be hurt in a wide beam, unless he stands behind a wall.</summary>
    /// <param name="layerMask">With <see cref="Things"/> also what else can be hit, such as buttons.</param>
    public static List<(QBWorldObjectClient Target, VoxelHit Hit)> Sweep(QBPickupOwner shooter, Ray beam, float radius, float distance,
        int layerMask = Bodies)
    {
        var found = new List<(QBWorldObjectClient, VoxelHit)>();
        var himself = shooter.IgnoreWOIDs;
        // The ground is never hurt so, and it would be long to look at.
        HashSet<int> ignored = (layerMask & Things) == 0
            ? himself
            : [.. himself, .. QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.CubeModelPrototypeTerrain),
            .. QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.CubeModelTerrainFineGrained)];
        foreach (var hit in CollisionDetection.QBSphereCastAll(beam, radius, distance, ignored, layerMask).ToArray())
        {
            if (FindTarget(hit.WoId) is not { } target || found.Exists(other => other.Item1 == target)
                || hit.Collider.OrNone() is not { } body)
                continue;
            var way = body.Bounds.Center - shooter.LookOrigin;
            if (!Find(new(shooter.LookOrigin, Vectors.Normalize(way)), way.Length(), himself, out var first)
                || FindTarget(first.WoId) is not null)
                found.Add((target, hit));
        }
        return found;
    }

    /// <summary>A hit by the player at this machine.</summary>
    public static void Strike(QBWorldObjectClient? target, InteractionData hit) =>
        target?.SceneObject.Get<InteractionDataHandlerBase>()?.HandleInteraction(hit, local: false);

    /// <summary>A weapon of the player at this machine damages a cube of the ground.</summary>
    public static void Chip(VoxelHit hit, float damage)
    {
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is QBCubeModelTerrain)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRemoveOneFineGrainedCube(hit, damage);
    }

    /// <summary>Shows a hit: on who can be hurt by it as that one does, otherwise by sparks.</summary>
    /// <param name="shooter">Actor of whoever fired.</param>
    public static void ShowImpact(VoxelHit hit, Ray lineOfFire, int shooter, float damage, PoolEnums sparks = PoolEnums.NormalBulletSparks)
    {
        var target = FindTarget(hit.WoId);
        if (BulletImpactVisualizer.Of(target).OrNone() is { } impact)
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
        QBGameControllerBase.AudioManager.OrNone()?.Play("Impact", ground.Sound, hit.Point, 0.5f, SoundRangeDistance.Short,
            1.2f + 0.4f * Random.Shared.NextSingle());
        if (OneShotPooledParticleSystem.Instantiate(sparks, hit.Point, Rotations.Look(hit.Normal)).OrNone() is not { } particles)
            return;
        particles.StartColor = ground.Sparks;
        particles.Play();
    }

    static bool TakesHit(ref VoxelHit hit)
    {
        var wo = QBGameControllerBase.WOCMOrNone?.GetWorldObjectClient(hit.WoId);
        if (wo is null or { PlayInteractionType: PlayInteractionType.Solid })
            return true;
        if (wo.GetHitInteractionHandlingWO() is not { } handler)
            return false;
        hit.WoId = handler.Id;
        return true;
    }
}
