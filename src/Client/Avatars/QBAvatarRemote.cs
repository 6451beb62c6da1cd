/*
 * Shows another player's avatar, taking its speed from a movement component and passing rises and
 * drops of health and shield on to the heal particles. Initialize must run first: it adds that
 * component, subscribes the handlers and ends with Begin, which leaves the avatar inactive.
 * Activate then places and shows it, and DeActivate hides it again.
 */
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar of another player. It is visible while that player is using it and isn't in the lobby.</summary>
[Kind(WorldObjectType.PlayModeAvatar)]
public sealed class QBAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects) : QBAvatar(data, worldObjects), ISpawnRoleRemote
{
    AvatarRemoteMovementCalculator? movement;
    float previousHealth, previousShield;

    public override Vector3 VelocityRelative => IsSeated ? VelocityInSeat : VelocityAbsolute;

    /// <summary>
    /// Zero until Initialize has added the calculator.
    /// </summary>
    public override Vector3 VelocityAbsolute => movement.OrNull()?.VelocityEstimate ?? Vector3.Zero;

    protected override bool IsLocal => false;

    public override void Initialize()
    {
        base.Initialize();
        movement = SceneObject.Add(new AvatarRemoteMovementCalculator());
        (previousHealth, previousShield) = (Health.Value, Shield.Value);
        // The previous values are read before subscribing, so that the first change isn't compared
        // with 0.
        Health.OnChange += _ => ShowHealing(ref previousHealth, Health.Value);
        Shield.OnChange += _ => ShowHealing(ref previousShield, Shield.Value);
        // The base class only subscribes to later changes, so the current mode is applied here.
        AvatarStateChangedHandler(SpawnRoleModeTypes.Value);
        Begin();
    }

    public void Activate(int idFrom, Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkListener)?.SetToCurrentPosition();
        SceneObject.SetActive(true);
    }

    public void DeActivate(int idTo) => SceneObject.SetActive(false);

    public override void OnJumped()
    {
        base.OnJumped();
        movement.OrNull()?.Restart();
    }

    protected override AvatarLimbManager CreateLimbManager(QBBodyObject body) =>
        new AvatarLimbManagerRemote(Transform, body, SceneObject.Get<AvatarEnabledChangeHandler>(), LimbRotationRuntimeData);

    /// <summary>Restoring the health after a respawn isn't healing.</summary>
    protected override void AvatarStateChangedHandler(object? mode)
    {
        HealParticleSpawnTime = Time.Now;
        base.AvatarStateChangedHandler(mode);
        Body?.Visible = !IsInMode(SpawnRoleModeType.Hidden);
    }

    /// <summary>
    /// Health and shield each keep their own last value through the reference: a change from 40 to
    /// 60 passes both numbers on, then stores 60 for the next comparison.
    /// </summary>
    void ShowHealing(ref float previous, float current)
    {
        TrySpawningHealParticles(previous, current);
        previous = current;
    }
}
