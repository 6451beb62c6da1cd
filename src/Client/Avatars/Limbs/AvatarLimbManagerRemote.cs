namespace Pavuro.Client.Avatars;

/// <summary>Makes another player's avatar look, point and play emotes.</summary>
public sealed class AvatarLimbManagerRemote : AvatarLimbManager
{
    const float MaxYaw = 90, MaxPitch = 45;

    (float Yaw, float Pitch) head, pointing;

    /// <param name="data">Runtime values sent by the avatar's owner; null for avatars without one.</param>
    public AvatarLimbManagerRemote(Transform avatar, QBBodyObject body, AvatarEnabledChangeHandler? enabledChangeHandler,
        LimbRotationRuntimeData? data)
        : base(avatar, body, enabledChangeHandler)
    {
        if (data is null)
            return;
        data.HeadRotationYaw.OnChange += yaw => UpdateHeadRotationRemotely((float)yaw!, head.Pitch);
        data.HeadRotationPitch.OnChange += pitch => UpdateHeadRotationRemotely(head.Yaw, (float)pitch!);
        data.PointRotationYaw.OnChange += yaw => UpdatePointingRemotely((float)yaw!, pointing.Pitch);
        data.PointRotationPitch.OnChange += pitch => UpdatePointingRemotely(pointing.Yaw, (float)pitch!);
        data.Emote.OnChange += emote => StartEmote((EmoteTypes)(int)emote!);
    }

    /// <summary>Plays the full duration, even if the owner has finished earlier.</summary>
    public override void StartEmote(EmoteTypes type) => Emotes.TryStartEmote(type);

    /// <summary>Degrees to the right and down.</summary>
    public void UpdateHeadRotationRemotely(float yaw, float pitch)
    {
        ResetIdleTimer();
        head = (Math.Clamp(Numbers.AngleBetween(0, yaw), -MaxYaw, MaxYaw), Math.Clamp(Numbers.AngleBetween(0, pitch), -MaxPitch, MaxPitch));
    }

    /// <summary>Points until both angles are 0.</summary>
    public void UpdatePointingRemotely(float yaw, float pitch)
    {
        if (!IsActive)
            return;
        pointing = (yaw, pitch);
        if (pointing == default)
            StopPointing();
    }

    protected override void UpdateLook() => Look(head.Yaw, head.Pitch, leans: true);

    protected override void UpdatePointing()
    {
        if (pointing != default)
            Point(Numbers.AngleBetween(0, pointing.Yaw), Numbers.AngleBetween(0, pointing.Pitch), 0);
    }
}
