using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.Logic;

/// <summary>Fades the player's avatar out here and in again there. Who dies meanwhile stays here.</summary>
public sealed class TeleportAvatar : Component
{
    /// <summary>In how many steps the avatar fades.</summary>
    const int Steps = 10;

    QBAvatarLocal avatar = null!;
    bool isCancelled;

    /// <summary>Nobody is taken in two directions at once.</summary>
    public static bool IsRunning => SessionState.Find<TeleportAvatar>() != null;

    /// <summary>Seconds for each of the two.</summary>
    public float TeleportTime { get; set; } = 2;

    /// <param name="arrive">Called when he is there, unless he has died on the way.</param>
    public void Begin(QBAvatarLocal avatar, Vector3 target, Action arrive)
    {
        this.avatar = avatar;
        SessionState.Set(this);
        avatar.SetTransform(Transform.Position, avatar.WorldRotation);
        avatar.RigidBody.IsMovementLocked = true;
        QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.OnChange += OnModeChange;
        StartRoutine(Teleport(target, arrive));
    }

    /// <summary>As long as he fades out he stays here.</summary>
    public void CancelTeleportation() => isCancelled = true;

    protected override void OnDestroy()
    {
        if (avatar is null)
            return;
        QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.SpawnRoleMode.OnChange -= OnModeChange;
        if (avatar.SceneObject == null)
            return;
        avatar.RigidBody.IsMovementLocked = false;
        avatar.SetTransparency(1);
    }

    IEnumerator Teleport(Vector3 target, Action arrive)
    {
        for (var fade = pTween.To(TeleportTime, 1, 0, Fade); fade.MoveNext() && !isCancelled;)
            yield return null;
        if (!isCancelled)
        {
            arrive();
            Transform.Position = target;
            avatar.SetTransform(target, avatar.WorldRotation);
            for (var fade = pTween.To(TeleportTime, 0, 1, Fade); fade.MoveNext();)
                yield return null;
        }
        Object.Destroy();
    }

    void Fade(float alpha) => avatar.SetTransparency(MathF.Round(alpha * Steps) / Steps);

    void OnModeChange(SpawnRoleModeType mode) => CancelTeleportation();
}
