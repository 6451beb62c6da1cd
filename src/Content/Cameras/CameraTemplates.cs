using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The camera through which the world is seen, and the sets that come with avatars and lead it.</summary>
public static class CameraTemplates
{
    const LayerFlags Selected = LayerFlags.CamRotateTarget | LayerFlags.LogicSelected | LayerFlags.PlayerSelected;

    /// <summary>Of the eyes: they pass below the lowest doors, which are two metres high.</summary>
    const float EyeHeight = 1.7f;

    static readonly Shader behindWalls = Shader.Register("BehindWalls", ShaderText.Read(typeof(CameraTemplates), "BehindWalls"),
        ShaderState.Fade with { OnlyBehind = true });

    /// <summary>Still while walking; from a fast vehicle's speed on the view trembles.</summary>
    static readonly Curve shakeBySpeed = Curve.Smooth((0, 0), (10, 0), (30, 0.08f));

    /// <summary>Who moves the finger slowly aims.</summary>
    static readonly Curve fingerPrecision = Curve.Linear((0, 0), (0.02f, 0.01f), (0.08f, 0.08f), (1, 1));

    public static SceneObject MainCamera()
    {
        const float Far = 900;
        var camera = new Camera { Far = Far };
        var (second, third) = (new Camera { Enabled = false },
            new Camera { Clear = CameraClear.Nothing, Depth = 1, CullingMask = (int)Selected, Far = Far });
        var (transition, screenSize) = (new TransitionCamera(), new ScreenSizeOptimizer { Enabled = false });
        var pling = new AudioSource { Clip = Assets.Sound("player/pling"), PlaysOnStart = false };
        var manager = new MainCameraManager { MainCamera = camera, SecondaryCamera = second, TertiaryCamera = third,
            TransitionCamera = transition, ScreenSizeOptimizer = screenSize, PlingSound = pling, TransparentMultiplyColor = behindWalls };
        return new("MainCamera")
        {
            Transform = { LocalPosition = new(0, 4, -10) },
            Components = { camera, new AudioListener(), pling, new LineDrawManager(), screenSize, manager },
            Children =
            {
                new SceneObject("SecondaryCamera") { Components = { second } },
                new SceneObject("TertiaryCamera") { ActiveSelf = false, Components = { third } },
                new SceneObject("TransitionCamera") { Components = { transition } },
            },
        };
    }

    public static SceneObject Desktop()
    {
        var (own, behind, shake) = (Immediate(), Immediate(), Shake());
        return Set(new AvatarCamerasDesktop(),
            Eye(new DesktopFirstPersonCamera { CameraHeight = EyeHeight, WeaponBob = Steps(), SmoothRotation = own }, own),
            Eye(new ThirdPersonCamera { LookAtOffset = new(0, 0.75f, 0), TargetRot = behind, CameraShake = shake }, behind, shake));
    }

    public static SceneObject Mobile()
    {
        var (own, ownThumb, ownPrecision) = (new TargetRotation(), Thumb(), Precision());
        var (behind, thumb, precision, shake) = (new TargetRotation(), Thumb(), Precision(), Shake());
        return Set(new AvatarCamerasMobile(),
            Eye(new AndroidFirstPersonCamera { CameraHeight = EyeHeight, WeaponBob = Steps(), SmoothRotation = own, AxisBias = ownThumb,
                InputMovementPrecisionModifier = ownPrecision }, own, ownThumb, ownPrecision),
            Eye(new AndroidThirdPersonCamera { LookAtHeightOffsetBase = new(0, 1.5f, 0), TargetRotation = behind, CameraShake = shake,
                AxisBias = thumb, InputMovementPrecisionModifier = precision }, behind, shake, thumb, precision));
    }

    public static SceneObject BuildMode() => new("AvatarCameras")
    {
        Components = { new AvatarCamerasDesktopBuildMode() },
        Children = { Eye(new JetPackCamera()), Eye(new AvatarEditModeCamera()) },
    };

    /// <summary>For a seat, to follow a point of the vehicle.</summary>
    /// <param name="above">So high over it that the driver sees past his vehicle where he shoots.</param>
    public static SceneObject Vehicle(Transform lookAt, float above)
    {
        var (turning, shake) = (new TargetRotation(), Shake());
        return Eye(new VehicleCamera { VehicleTransform = lookAt, DistanceToAvatar = 9.5f, LookAtOffset = new(0, above, 0),
            TargetRot = turning, CameraShake = shake }, turning, shake);
    }

    /// <summary>For a seat, to hang below the vehicle and circle a point of it.</summary>
    public static SceneObject TouchVehicle(Transform lookAt)
    {
        var (turning, shake) = (new TargetRotation(), Shake());
        return Eye(new AndroidVehicleCamera { LookAtTransform = lookAt, TargetRotation = turning, CameraShake = shake }, turning, shake);
    }

    static SceneObject Set(PlayCameras set, params ReadOnlySpan<SceneObject> steered)
    {
        var cameras = new SceneObject("AvatarCameras") { Components = { set } };
        foreach (var eye in steered)
        {
            cameras.Children.Add(eye);
            if (eye.Get<FirstPersonCamera>() is { } own)
                FeedbackScreens.AddTo(set, own);
        }
        cameras.Children.Add(Eye(new LobbyStateCamera { Offset = new(0, 0.6f, -4.5f) }));
        cameras.Children.Add(Eye(new TimeAttackFlagCountdownCamera { Offset = new(0, 1.2f, -4.5f) }));
        cameras.Children.Add(Eye(new TimeAttackFlagDebriefingCamera { Offset = new(0, 1.5f, -6) }));
        cameras.Children.Add(Eye(new GhostCamera()));
        cameras.Children.Add(Eye(new DeadCamera { AvatarLocalLookAtOffset = new(0, 0.5f, 0) }));
        return cameras;
    }

    /// <summary>A camera on an object of its own, with what it needs beside it.</summary>
    static SceneObject Eye(QBCameraBase camera, params ReadOnlySpan<Component> helpers)
    {
        var eye = new SceneObject(camera.GetType().Name) { Components = { camera } };
        foreach (var helper in helpers)
            eye.Add(helper);
        return eye;
    }

    /// <summary>A weapon goes down with each step and swings to the side of the foot.</summary>
    static FirstPersonWeaponBob Steps()
    {
        const float StepsPerSecond = 2.8f;
        Curve step = Curve.Smooth((0, 0), (0.5f, -1), (1, 0)), stride = Curve.Smooth((0, -1), (1, 1), (2, -1));
        step.Loops = stride.Loops = true;
        return new() { BobFrequency = 2 * StepsPerSecond, Bob = step, BobMultiplier = 0.04f, Rotation = stride, RotationMultiplier = 2.5f };
    }

    /// <summary>A mouse turns the view in the same frame.</summary>
    static TargetRotation Immediate() => new() { LerpSpeedX = TargetRotation.AtOnce, LerpSpeedY = TargetRotation.AtOnce };

    /// <summary>Swipes that are nearly level turn the view without tilting it; all others go where the finger does.</summary>
    static AxisBias Thumb() => new() { HorizontalBias = Curve.Linear((0, 0), (0.85f, 0), (1, 1)) };

    static CameraShake Shake() => new() { ShakeFactorSpeedCurve = shakeBySpeed };

    static InputMovementPrecisionModifier Precision() => new() { InputMovementModificationCurve = fingerPrecision };
}
