/*
 * Tracks the world objects inside a trigger and acts on them in each fixed step. Trigger events
 * fill and empty the set by id; FixedUpdate then removes friction from what is inside and pushes
 * back bodies that aren't moving away.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Pushes back players who run into an upright capsule, and removes their friction near it.</summary>
public sealed class ForceField : Component
{
    const float Bounce = 2;

    readonly Dictionary<int, SceneObject> inField = [];

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required CapsuleCollider Trigger { get; set; }

    protected override void Start()
    {
        TriggerBoxEvents.TriggerEnter += id =>
        {
            // Ids without a world object or scene object are never tracked.
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.SceneObject.OrNull() is { } scene)
                inField[id] = scene;
        };
        TriggerBoxEvents.TriggerExit += id => inField.Remove(id);
    }

    protected override void FixedUpdate()
    {
        foreach (var (_, scene) in inField)
        {
            // Entries stay until the exit event, so a scene object may vanish before that.
            if (scene == null)
                continue;
            scene.Get<QBInteractableBase>()?.AddModifier(AvatarModifierPackageType.NoFriction, -1);
            if (scene.Get<QBRigidBody>() is { } body)
                ApplyForceTo(body);
        }
    }

    /// <summary>Bodies that move away from the axis aren't affected.</summary>
    void ApplyForceTo(QBRigidBody body)
    {
        var (place, size) = (Transform.Position, Transform.Scale);
        var (at, velocity) = (body.Transform.Position, body.Velocity);
        // The capsule's straight part: with height 4, radius 0.5 and scale 1, half is 1.5. Height
        // must be at least twice the radius, or Math.Clamp throws.
        float middle = place.Y + Trigger.Center.Y * size.Y, half = (Trigger.Height / 2 - Trigger.Radius) * size.Y;
        var away = at - new Vector3(place.X, Math.Clamp(at.Y, middle - half, middle + half), place.Z);
        // Scales with speed: 4 m/s and a 0.02 s step give 4 / 0.02 * 2 = 400.
        if (Vector3.Dot(velocity, away) <= 0)
            body.AddImpulse(Vectors.Normalize(away) * (velocity.Length() / Time.FixedDelta * Bounce), suspendImpactDamage: false);
    }
}
