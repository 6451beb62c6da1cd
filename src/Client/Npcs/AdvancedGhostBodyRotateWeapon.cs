using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>
/// The spinning body of an oculus, which hits players that touch its cubes. Every client only applies hits to its own player.
/// </summary>
sealed class AdvancedGhostBodyRotateWeapon(QBAdvancedGhost ghost, QBCubeModelInstance body, AudioSource hitSound)
{
    const float Damage = 55, Push = 2500, SecondsBetweenHits = 0.5f;

    /// <summary>Maximum size of a vehicle that a player can be in.</summary>
    const float MaxTargetSize = 4;

    readonly TimeoutMap recentlyHit = new(SecondsBetweenHits);
    float reach = ReachOf(body);

    /// <summary>Fraction of the full damage and push, up to 1.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Called when the builder has changed the body.</summary>
    public void OnBodyChanged() => reach = ReachOf(body);

    /// <summary>Call this once a frame while the oculus is active.</summary>
    public void Update()
    {
        var place = body.Transform.Position;
        recentlyHit.Update();
        if (QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar is not { } player
            || Vector3.DistanceSquared(player.WorldPosition, place) > (reach + MaxTargetSize) * (reach + MaxTargetSize))
            return;
        foreach (var collider in Colliders.OverlapSphere(place, reach, (int)LayerFlags.Player))
            if (collider != null && QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } wo
                && wo.SceneObject.Get<QBInteractableBase>() is not null
                && wo.InteractionDataHandlerBase.OrNull() is { Enabled: true } handler && !recentlyHit.Contains(wo.Id)
                && Touches(collider.Bounds))
                Strike(wo, handler);
    }

    /// <summary>The distance from the eye to the farthest corner. Builders can put all cubes on one side.</summary>
    static float ReachOf(QBCubeModelInstance body)
    {
        var bounds = body.GetLocalBounds(BoundsContext.Default);
        return ((Vector3.Abs(bounds.Center) + bounds.Extents) * body.Scale).Length();
    }

    void Strike(QBWorldObjectClient wo, InteractionDataHandlerBase handler)
    {
        // Its own team is only pushed.
        var push = Vectors.Normalize(wo.GetTargetPosition() - body.Transform.Position) * (Push * Strength);
        if (!handler.HandleInteraction(
            new(InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage, ghost.IsFoe(wo) ? Damage * Strength : 0, push), local: true))
            return;
        recentlyHit.Add(wo.Id);
        hitSound.Play();
    }

    /// <summary>Checks the cubes, not only the box around them.</summary>
    bool Touches(Bounds target) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckSector(target.Extents, target.Center, Quaternion.Identity, (int)LayerFlags.Player, null)
            .Exists(overlap => overlap.WoId == body.Id);
}
