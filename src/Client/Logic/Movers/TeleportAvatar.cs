using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>
/// Fades the local player's avatar out, moves it and fades it in again. If the player dies or begins another run while fading out, the
/// avatar isn't moved.
/// </summary>
public sealed class TeleportAvatar : Component
{
    /// <summary>Number of opacity steps.</summary>
    const int Steps = 10;

    QBAvatarLocal avatar = null!;
    FlagDebriefingControl run = null!;
    bool isCanceled;

    /// <summary>Only one teleportation at a time.</summary>
    public static bool IsRunning => SessionState.Find<TeleportAvatar>() != null;

    /// <summary>Duration in seconds of each fade.</summary>
    public float TeleportTime { get; set; } = 2;

    /// <param name="arrive">Called when the avatar is moved.</param>
    /// <param name="stay">Called if the teleportation is canceled before that.</param>
    public void Begin(QBAvatarLocal avatar, Vector3 target, Action arrive, Action stay)
    {
        (this.avatar, run) = (avatar, QBGameControllerBase.FlagDebriefingControl);
        SessionState.Set(this);
        avatar.SetTransform(Transform.Position, avatar.WorldRotation);
        avatar.RigidBody.IsMovementLocked = true;
        QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.OnChange += OnModeChange;
        run.OnFlagDebriefingEnd += CancelTeleportation;
        StartRoutine(Teleport(target, arrive, stay));
    }

    /// <summary>Has no effect once the avatar has been moved.</summary>
    public void CancelTeleportation() => isCanceled = true;

    protected override void OnDestroy()
    {
        if (avatar is null)
            return;
        QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.SpawnRoleMode.OnChange -= OnModeChange;
        run.OnFlagDebriefingEnd -= CancelTeleportation;
        if (avatar.SceneObject == null)
            return;
        avatar.RigidBody.IsMovementLocked = false;
        avatar.SetTransparency(1);
    }

    IEnumerator Teleport(Vector3 target, Action arrive, Action stay)
    {
        for (var fade = pTween.To(TeleportTime, 1, 0, Fade); fade.MoveNext() && !isCanceled;)
            yield return null;
        if (isCanceled)
        {
            stay();
        }
        else
        {
            arrive();
            avatar.Arrive(target, avatar.WorldRotation);
            // Giants can't grow again while their movement is locked, and the camera would be too close to them.
            avatar.RigidBody.GetSizeState.UpdateScale();
            Transform.Position = avatar.WorldPosition;
            for (var fade = pTween.To(TeleportTime, 0, 1, Fade); fade.MoveNext();)
                yield return null;
        }
        Object.Destroy();
    }

    void Fade(float alpha) => avatar.SetTransparency(MathF.Round(alpha * Steps) / Steps);

    void OnModeChange(SpawnRoleModeType mode) => CancelTeleportation();
}
