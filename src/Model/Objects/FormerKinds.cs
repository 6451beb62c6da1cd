/*
 * Creates one kind for each listed object type, so that the type still has an entry.
 */
namespace Pavuro.Model;

/// <summary>Kinds that only old worlds may still name. No client shows them.</summary>
static class FormerKinds
{
    /// <summary>
    /// Only the type is passed on, so everything else keeps the defaults of ObjectKind. A type that
    /// needs settings or parts can't be described here.
    /// </summary>
    public static readonly ObjectKind[] All = Array.ConvertAll((WorldObjectType[])
    [
        WorldObjectType.Mover, WorldObjectType.Path, WorldObjectType.PathNode, WorldObjectType.Action, WorldObjectType.BlueprintActivator,
        WorldObjectType.ParticleEmitter, WorldObjectType.BlueprintFire, WorldObjectType.BlueprintSmoke, WorldObjectType.BlueprintExplosion,
        WorldObjectType.TestLogicCube, WorldObjectType.PickupItemHealthPack, WorldObjectType.PickupItemCenterGun, WorldObjectType.PickupItemImpulseGun,
        WorldObjectType.PickupItemBazookaGun, WorldObjectType.PickupItemRailGun, WorldObjectType.ShrinkGun,
    ], type => new ObjectKind(type));
}
