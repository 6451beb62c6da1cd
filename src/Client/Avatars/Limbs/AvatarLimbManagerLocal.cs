using Pavuro.Client.Cameras;
using Pavuro.Client.Social;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Makes the local player's avatar look where the player looks, point, and play emotes. Shaking or nodding with the camera does the same
/// with the avatar's head, and shaking while pointing waves. Other players receive all of this.
/// </summary>
public sealed class AvatarLimbManagerLocal : AvatarLimbManager
{
    const float MaxYaw = 90, MaxPitch = 45, MaxPointPitch = 90;

    /// <summary>Degrees to each side beyond which the avatar looks straight ahead instead.</summary>
    const float YawDeadzone = 135;

    /// <summary>Degrees that the camera can look down before the avatar does too.</summary>
    const float CameraPitchOffset = 25;

    /// <summary>Degrees by which an arm points past the target, so that it doesn't cover it.</summary>
    const float RightArmOffset = 20, LeftArmOffset = -30;

    /// <summary>In seconds.</summary>
    const float PointingDuration = 0.8f, HeadMessageInterval = 1;

    static readonly (ChatCommand Command, EmoteTypes Emote)[] chatCommands =
        [(ChatCommand.StartShake, EmoteTypes.Shake), (ChatCommand.StartNod, EmoteTypes.Nod), (ChatCommand.StartWave, EmoteTypes.Wave)];

    readonly LimbRotationRuntimeData data;
    readonly AvatarEmoteRecogniser wave = new(startsPositive: true), shake = new(startsPositive: true), nod = new(startsPositive: false);
    readonly Action[] chatCallbacks;
    Vector3 pointingDirection, lastLookDirection;
    float pointingTime, pointYaw, headMessageCooldown, pointMessageCooldown;
    bool hasTurnedHead, hasSentPointing;

    /// <param name="data">Runtime values that other clients read.</param>
    public AvatarLimbManagerLocal(Transform avatar, QBBodyObject body, AvatarEnabledChangeHandler? enabledChangeHandler,
        LimbRotationRuntimeData data)
        : base(avatar, body, enabledChangeHandler)
    {
        this.data = data;
        Emotes.OnEmoteUpdate += emote => data.Emote.Value = (int)emote;
        OnAvatarRotate += () =>
        {
            wave.ResetRecognition();
            shake.ResetRecognition();
            nod.ResetRecognition();
        };
        chatCallbacks = Array.ConvertAll(chatCommands, command => (Action)(() => StartEmote(command.Emote)));
        for (int i = 0; i < chatCommands.Length; i++)
            ChatCommandManager.UpdateChatCommandCallback(chatCommands[i].Command,
                ChatCommandManager.GetChatCommandCallback(chatCommands[i].Command) + chatCallbacks[i]);
    }

    bool IsPointing => pointingTime > 0;

    /// <summary>Unregisters the chat commands.</summary>
    public void Destroy()
    {
        for (int i = 0; i < chatCommands.Length; i++)
            ChatCommandManager.UpdateChatCommandCallback(chatCommands[i].Command,
                ChatCommandManager.GetChatCommandCallback(chatCommands[i].Command) - chatCallbacks[i]);
    }

    /// <summary>Sends nothing else about the emote's limbs while it is playing.</summary>
    public override void StartEmote(EmoteTypes type)
    {
        if (!Emotes.TryStartEmote(type))
            return;
        float seconds = Emotes.GetLifeTime(type);
        headMessageCooldown = MathF.Max(headMessageCooldown, seconds);
        hasTurnedHead = false;
        if (type == EmoteTypes.Wave)
            pointMessageCooldown = seconds;
    }

    public override void StartPointing()
    {
        if (IsActive)
            (pointingTime, pointingDirection) = (PointingDuration, lastLookDirection);
    }

    protected override void OnLookDirectionChange() => hasTurnedHead = true;

    protected override void UpdateView()
    {
        if (MainCameraManager.Instance.OrNull() is not { } view)
            return;
        var angles = view.Transform.Angles;
        if (wave.HandleNewAngle(angles.Y, IsPointing))
            StartEmote(EmoteTypes.Wave);
        if (shake.HandleNewAngle(angles.Y))
            StartEmote(EmoteTypes.Shake);
        if (nod.HandleNewAngle(angles.X))
            StartEmote(EmoteTypes.Nod);
    }

    protected override void UpdateLook()
    {
        float yaw = MathFunctions.SignedYawFromLocalDirection(LocalLookDirection),
            pitch = MathFunctions.PitchFromLocalDirection(LocalLookDirection);
        bool isAhead = MathF.Abs(yaw) <= YawDeadzone;
        yaw = isAhead ? Math.Clamp(yaw, -MaxYaw, MaxYaw) : 0;
        pitch = Math.Clamp(pitch > 0 ? MathF.Max(0, pitch - CameraPitchOffset) : pitch, -MaxPitch, MaxPitch);
        headMessageCooldown -= Time.Delta;
        if (hasTurnedHead && headMessageCooldown <= 0)
        {
            Send(data.HeadRotationYaw, data.HeadRotationPitch, yaw, pitch);
            headMessageCooldown = HeadMessageInterval;
            hasTurnedHead = false;
        }
        Look(yaw, pitch, isAhead);
    }

    protected override void UpdatePointing()
    {
        lastLookDirection = LocalLookDirection;
        if (!IsPointing)
        {
            if (hasSentPointing)
                Send(data.PointRotationYaw, data.PointRotationPitch, 0, 0);
            hasSentPointing = false;
            return;
        }
        float yaw = MathFunctions.SignedYawFromLocalDirection(pointingDirection);
        bool isInReach = MathF.Abs(yaw) <= YawDeadzone;
        float pitch = Math.Clamp(MathFunctions.PitchFromLocalDirection(pointingDirection), -MaxPointPitch, MaxPointPitch);
        // The arm that points is only changed when it can't reach the target.
        pointYaw = Math.Clamp(yaw, -MaxYaw, MaxYaw) + (pointYaw > -RightArmOffset ? RightArmOffset : LeftArmOffset);
        pointMessageCooldown -= Time.Delta;
        if (pointMessageCooldown <= 0)
        {
            Send(data.PointRotationYaw, data.PointRotationPitch, isInReach ? pointYaw : 0, isInReach ? pitch : 0);
            (pointMessageCooldown, hasSentPointing) = (PointingDuration, true);
        }
        if (isInReach)
            Point(pointYaw, pitch, pointingTime);
        else
            StopPointing();
        pointingTime -= Time.Delta;
    }

    static void Send(QBRuntimeDataVariable yawVariable, QBRuntimeDataVariable pitchVariable, float yaw, float pitch)
    {
        yawVariable.Set(MathFunctions.NormalizeAngle(yaw));
        pitchVariable.Set(MathFunctions.NormalizeAngle(pitch));
    }
}
