using Pavuro.Client.Cameras;
using Pavuro.Client.Social;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Lets the figure of the player at this machine look where he does, point, and express what he says with the camera: shaking and nodding
/// it does the same for the head, and shaking it while he points waves. Others hear of all that.
/// </summary>
public sealed class AvatarLimbManagerLocal : AvatarLimbManager
{
    const float MaxYaw = 90, MaxPitch = 45, MaxPointPitch = 90;

    /// <summary>Degrees to each side beyond which the figure would have to look behind itself.</summary>
    const float YawDeadzone = 135;

    /// <summary>Degrees by which the camera looks down on the figure without its looking down.</summary>
    const float CameraPitchOffset = 25;

    /// <summary>An arm points a little past the target, so that it doesn't hide it; in degrees.</summary>
    const float RightArmOffset = 20, LeftArmOffset = -30;

    /// <summary>Seconds.</summary>
    const float PointingDuration = 0.8f, HeadMessageInterval = 1;

    static readonly (ChatCommand Command, EmoteTypes Emote)[] chatCommands =
        [(ChatCommand.StartShake, EmoteTypes.Shake), (ChatCommand.StartNod, EmoteTypes.Nod), (ChatCommand.StartWave, EmoteTypes.Wave)];

    readonly LimbRotationRuntimeData told;
    readonly AvatarEmoteRecogniser wave = new(startsPositive: true), shake = new(startsPositive: true), nod = new(startsPositive: false);
    readonly Action[] chatCallbacks;
    Vector3 pointingDirection, lastLookDirection;
    float pointingTime, pointYaw, headMessageCooldown, pointMessageCooldown;
    bool hasTurnedHead, hasToldPointing;

    /// <param name="told">Where the others read it.</param>
    public AvatarLimbManagerLocal(Transform avatar, QBBodyObject body, AvatarEnabledChangeHandler? enabledChangeHandler,
        LimbRotationRuntimeData told)
        : base(avatar, body, enabledChangeHandler)
    {
        this.told = told;
        Emotes.OnEmoteUpdate += emote => told.Emote.Value = (int)emote;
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

    /// <summary>The figure is no more: nobody speaks for it.</summary>
    public void Destroy()
    {
        for (int i = 0; i < chatCommands.Length; i++)
            ChatCommandManager.UpdateChatCommandCallback(chatCommands[i].Command,
                ChatCommandManager.GetChatCommandCallback(chatCommands[i].Command) - chatCallbacks[i]);
    }

    /// <summary>While it lasts the others hear nothing else of those limbs.</summary>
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
        if (MainCameraManager.Instance.OrNone() is not { } view)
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
            Tell(told.HeadRotationYaw, told.HeadRotationPitch, yaw, pitch);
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
            if (hasToldPointing)
                Tell(told.PointRotationYaw, told.PointRotationPitch, 0, 0);
            hasToldPointing = false;
            return;
        }
        float yaw = MathFunctions.SignedYawFromLocalDirection(pointingDirection);
        bool isInReach = MathF.Abs(yaw) <= YawDeadzone;
        float pitch = Math.Clamp(MathFunctions.PitchFromLocalDirection(pointingDirection), -MaxPointPitch, MaxPointPitch);
        // The arm that points goes on as long as it can.
        pointYaw = Math.Clamp(yaw, -MaxYaw, MaxYaw) + (pointYaw > -RightArmOffset ? RightArmOffset : LeftArmOffset);
        pointMessageCooldown -= Time.Delta;
        if (pointMessageCooldown <= 0)
        {
            Tell(told.PointRotationYaw, told.PointRotationPitch, isInReach ? pointYaw : 0, isInReach ? pitch : 0);
            (pointMessageCooldown, hasToldPointing) = (PointingDuration, true);
        }
        if (isInReach)
            Point(pointYaw, pitch, pointingTime);
        else
            StopPointing();
        pointingTime -= Time.Delta;
    }

    static void Tell(QBRuntimeDataVariable yawVariable, QBRuntimeDataVariable pitchVariable, float yaw, float pitch)
    {
        yawVariable.Set(MathFunctions.NormalizeAngle(yaw));
        pitchVariable.Set(MathFunctions.NormalizeAngle(pitch));
    }
}
