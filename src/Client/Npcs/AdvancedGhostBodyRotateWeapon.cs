using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>The spinning body of an oculus, which strikes whoever touches its cubes. Every client strikes its own player alone.</summary>
sealed class AdvancedGhostBodyRotateWeapon(QBAdvancedGhost ghost, QBCubeModelInstance body, AudioSource hitSound)
{
    const float Damage = 55, Push = 2500, SecondsBetweenHits = 0.5f;

    /// <summary>Of whatever a player may sit in.</summary>
    const float LargestTarget = 4;

    readonly TimeoutMap recentlyHit = new(SecondsBetweenHits);
    float reach = body.ComputeObjectRadius();

    /// <summary>How hard it strikes, up to 1.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Its builder has reshaped the body.</summary>
    public void OnBodyChanged() => reach = body.ComputeObjectRadius();

    /// <summary>Once a frame, while it can be touched.</summary>
    public void Update()
    {
        var place = body.Transform.Position;
        recentlyHit.Update();
        if (QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar is not { } player
            || Vector3.DistanceSquared(player.WorldPosition, place) > (reach + LargestTarget) * (reach + LargestTarget))
            return;
        var buffer = CollisionDetectionGlobalBuffers.colliderBuffer;
        int count = Colliders.OverlapSphere(place, reach, (int)LayerFlags.Player, buffer);
        Collider[] touched = [.. buffer.AsSpan(0, count)];
        Array.Clear(buffer, 0, count);
        foreach (var collider in touched)
            if (collider != null && QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } wo
                && wo.SceneObject.Get<QBInteractableBase>() is not null
                && wo.InteractionDataHandlerBase.OrNone() is { Enabled: true } handler && !recentlyHit.Contains(wo.Id)
                && Touches(collider.Bounds))
                Strike(wo, handler);
    }

    void Strike(QBWorldObjectClient wo, InteractionDataHandlerBase handler)
    {
        // Its own side is only pushed.
        var push = Vectors.Normalize(wo.GetTargetPosition() - body.Transform.Position) * (Push * Strength);
        if (!handler.HandleInteraction(
            new(InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage, ghost.IsFoe(wo) ? Damage * Strength : 0, push), local: true))
            return;
        recentlyHit.Add(wo.Id);
        hitSound.Play();
    }

    /// <summary>What touches only the box around it isn't struck.</summary>
    bool Touches(Bounds target) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckSector(target.Extents, target.Center, Quaternion.Identity, (int)LayerFlags.Player, null)
            .Exists(overlap => overlap.WoId == body.Id);
}
