using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The main camera, and the camera sets that avatars and vehicles bring along.</summary>
public static class CameraTemplates
{
    const LayerFlags Selected = LayerFlags.CamRotateTarget | LayerFlags.LogicSelected | LayerFlags.PlayerSelected;

    /// <summary>Height of the eyes. They fit through the lowest doors, which are two meters high.</summary>
    const float EyeHeight = 1.7f;

    static readonly Shader behindWalls = Shader.Register("BehindWalls", ShaderText.Read(typeof(CameraTemplates), "BehindWalls"),
        ShaderState.Fade with { OnlyBehind = true });

    /// <summary>No shake at walking speed. The view starts to shake at the speed of a fast vehicle.</summary>
    static readonly Curve shakeBySpeed = Curve.Smooth((0, 0), (10, 0), (30, 0.08f));

    /// <summary>Slow swipes count less, for precise aiming.</summary>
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

    /// <summary>The camera of a seat. It follows a point of the vehicle.</summary>
    /// <param name="above">Height above that point, so that drivers can see past the vehicle when they aim.</param>
    public static SceneObject Vehicle(Transform lookAt, float above)
    {
        var (turning, shake) = (new TargetRotation(), Shake());
        return Eye(new VehicleCamera { VehicleTransform = lookAt, DistanceToAvatar = 9.5f, LookAtOffset = new(0, above, 0),
            TargetRot = turning, CameraShake = shake }, turning, shake);
    }

    /// <summary>The camera of a seat on touch screens. It belongs below the vehicle and orbits a point of it.</summary>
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

    /// <summary>A camera on its own object, with its helper components.</summary>
    static SceneObject Eye(QBCameraBase camera, params ReadOnlySpan<Component> helpers)
    {
        var eye = new SceneObject(camera.GetType().Name) { Components = { camera } };
        foreach (var helper in helpers)
            eye.Add(helper);
        return eye;
    }

    /// <summary>Lowers the weapon with each step and swings it to the side of that foot.</summary>
    static FirstPersonWeaponBob Steps()
    {
        const float StepsPerSecond = 2.8f;
        Curve step = Curve.Smooth((0, 0), (0.5f, -1), (1, 0)), stride = Curve.Smooth((0, -1), (1, 1), (2, -1));
        step.Loops = stride.Loops = true;
        return new() { BobFrequency = 2 * StepsPerSecond, Bob = step, BobMultiplier = 0.04f, Rotation = stride, RotationMultiplier = 2.5f };
    }

    /// <summary>Turns the view in the same frame, for mice.</summary>
    static TargetRotation Immediate() => new() { LerpSpeedX = TargetRotation.AtOnce, LerpSpeedY = TargetRotation.AtOnce };

    /// <summary>Nearly horizontal swipes turn the view without tilting it. All others follow the finger.</summary>
    static AxisBias Thumb() => new() { HorizontalBias = Curve.Linear((0, 0), (0.85f, 0), (1, 1)) };

    static CameraShake Shake() => new() { ShakeFactorSpeedCurve = shakeBySpeed };

    static InputMovementPrecisionModifier Precision() => new() { InputMovementModificationCurve = fingerPrecision };
}
