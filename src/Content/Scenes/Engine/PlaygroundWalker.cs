/*
 * Connects input, controller, motor, animation and camera for one avatar. Input is read in both
 * Update and FixedUpdate; the fixed step turns it into a direction, moves the motor, picks an
 * animation and checks for a fall. Start creates the motor and camera that GoTo resets, so GoTo
 * can't be used before it.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;

namespace Pavuro.Content;

/// <summary>Walks like a player's avatar, in a scene without a session. Restarts after falling off.</summary>
sealed class PlaygroundWalker : Component, IFollowedAvatar
{
    readonly IAvatarInputController controller = new AvatarInputController();
    readonly InputToPlayerMovementAvatarEdit input = new();
    AvatarMotor motor = null!;
    BoneAnimation figure = null!;
    (Vector3 Place, float Yaw) start;

    internal required MotorSurroundings Surroundings { private get; init; }

    /// <summary>The walker restarts when it falls below this height.</summary>
    internal required float MinGround { private get; init; }

    int IFollowedAvatar.Id => -1;

    public Vector3 VelocityRelative => motor.Velocity;

    public void SetTransparency(float factor) => Get<AvatarFader>()?.SetTransparency(factor);

    internal void GoTo(Vector3 place, float yaw)
    {
        // The controller gets the same rotation as the body, so the two agree on where the avatar
        // faces after the jump.
        Transform.SetPose(place, controller.Rotation = Rotations.FromAngles(0, yaw, 0));
        motor.Reset();
        MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
    }

    protected override void Start()
    {
        figure = Object.GetBelow<BoneAnimation>()!;
        figure.Attach(null, isLocal: true);
        motor = Object.Add(new AvatarMotor { LooksForParent = false });
        motor.Init(Object.Add(new OfflineBody()), QBAvatar.CharacterControllerCenterOffset, null, new(), Surroundings);
        var cameras = CameraTemplates.Desktop().Copy().Get<PlayCameras>()!;
        cameras.Initialize(this);
        cameras.SetCamera(CameraType.ThirdPerson);
        // Taken from where the scene has put the avatar. GoTo comes last, as it needs the motor,
        // and the camera should be reset too.
        start = (Transform.Position, 0);
        GoTo(start.Place, start.Yaw);
    }

    protected override void FixedUpdate()
    {
        input.HandleInputState(fromFrameUpdate: false);
        // The controller works before the motor, which takes it as its input, and the animation is
        // chosen from the results; jumping wins over walking.
        controller.HandleInput(input.Direction, input.Jump, didShoot: false, motor.Velocity, inGunMode: false,
            forceRotateToCamDirection: false);
        motor.FixedUpdateFunction(controller);
        figure.StartAnimation(motor.IsJumping ? "Jump" : controller.Direction == Vector3.Zero ? "Idle" : "Walk", 0);
        if (motor.Controller.Transform.Position.Y < MinGround)
            GoTo(start.Place, start.Yaw);
    }

    protected override void Update()
    {
        input.HandleInputState(fromFrameUpdate: true);
        motor.UpdateFunction();
    }
}
