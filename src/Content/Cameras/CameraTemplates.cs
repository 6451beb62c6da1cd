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

    public static SceneObject MainCamera(MainCameraManager manager)
    {
        const float Far = 900;
        var camera = new Camera { Far = Far };
        var (second, third) = (new Camera { Enabled = false },
            new Camera { Clear = CameraClear.Nothing, Depth = 1, CullingMask = (int)Selected, Far = Far });
        var (transition, screenSize) = (new TransitionCamera(), new ScreenSizeOptimizer { Enabled = false });
        var pling = new AudioSource { Clip = Assets.Sound("player/pling"), PlaysOnStart = false };
        (manager.MainCamera, manager.SecondaryCamera, manager.TertiaryCamera) = (camera, second, third);
        (manager.TransitionCamera, manager.ScreenSizeOptimizer, manager.PlingSound) = (transition, screenSize, pling);
        manager.TransparentMultiplyColor = behindWalls;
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
        var set = new AvatarCamerasDesktop();
        return Set(set,
            Eye(set.FirstPersonDesktopCamera = new() { CameraHeight = EyeHeight, WeaponBob = Steps() },
                camera => camera.SmoothRotation = Immediate()),
            Eye(set.ThirdPersonDesktopCamera = new() { LookAtOffset = new(0, 0.75f, 0) }, camera => camera.TargetRot = Immediate(),
                camera => camera.CameraShake = Shake()));
    }

    public static SceneObject Mobile()
    {
        var set = new AvatarCamerasMobile();
        return Set(set,
            Eye(set.FirstPersonMobileCamera = new() { CameraHeight = EyeHeight, WeaponBob = Steps() },
                camera => camera.SmoothRotation = new(), camera => camera.AxisBias = Thumb(),
                camera => camera.InputMovementPrecisionModifier = Precision()),
            Eye(set.ThirdPersonMobileCamera = new() { LookAtHeightOffsetBase = new(0, 1.5f, 0) },
                camera => camera.TargetRotation = new(), camera => camera.CameraShake = Shake(), camera => camera.AxisBias = Thumb(),
                camera => camera.InputMovementPrecisionModifier = Precision()));
    }

    public static SceneObject BuildMode()
    {
        var set = new AvatarCamerasDesktopBuildMode();
        return new("AvatarCameras") { Components = { set },
            Children = { Eye(set.JetPackCamera = new()), Eye(set.AvatarEditModeCamera = new()) } };
    }

    /// <summary>For a seat, to follow a point of the vehicle.</summary>
    /// <param name="above">So high over it that the driver sees past his vehicle where he shoots.</param>
    public static SceneObject Vehicle(Transform lookAt, float above) =>
        Eye(new VehicleCamera { VehicleTransform = lookAt, DistanceToAvatar = 9.5f, LookAtOffset = new(0, above, 0) },
        camera => camera.TargetRot = new(), camera => camera.CameraShake = Shake());

    /// <summary>For a seat that flies, to keep its place behind it.</summary>
    public static SceneObject AirCraft(Transform lookAt)
    {
        var eye = Eye(new AirCraftCamera { LookAt = lookAt }, camera => camera.CameraShake = Shake());
        (eye.Transform.LocalPosition, eye.Transform.LocalAngles) = (new(0, 3.6f, -8.5f), new(14, 0, 0));
        return eye;
    }

    /// <summary>For a seat, to hang below the vehicle and circle a point of it.</summary>
    public static SceneObject TouchVehicle(Transform lookAt) =>
        Eye(new AndroidVehicleCamera { LookAtTransform = lookAt }, camera => camera.TargetRotation = new(),
            camera => camera.CameraShake = Shake());

    static SceneObject Set(PlayCameras set, params ReadOnlySpan<SceneObject> steered)
    {
        var cameras = new SceneObject("AvatarCameras") { Components = { set } };
        foreach (var eye in steered)
        {
            cameras.Children.Add(eye);
            if (eye.Get<FirstPersonCamera>() is { } own)
                FeedbackScreens.AddTo(set, own);
        }
        cameras.Children.Add(Eye(set.LobbyStateCamera = new() { Offset = new(0, 0.6f, -4.5f) }));
        TimeAttackFlagCountdownCamera countdown = new() { Offset = new(0, 1.2f, -4.5f) };
        TimeAttackFlagDebriefingCamera debriefing = new() { Offset = new(0, 1.5f, -6) };
        (set.TimeAttackFlagCountdownCamera, set.TimeAttackFlagDebriefingCamera) = (countdown, debriefing);
        cameras.Children.Add(Eye(countdown));
        cameras.Children.Add(Eye(debriefing));
        cameras.Children.Add(Eye(set.GhostCamera = new()));
        cameras.Children.Add(Eye(set.DeadCamera = new() { AvatarLocalLookAtOffset = new(0, 0.5f, 0) }));
        return cameras;
    }

    /// <summary>A camera on an object of its own, with what it needs beside it.</summary>
    static SceneObject Eye<T>(T camera, params ReadOnlySpan<Func<T, Component>> helpers) where T : QBCameraBase
    {
        var eye = new SceneObject(camera.GetType().Name) { Components = { camera } };
        foreach (var helper in helpers)
            eye.Add(helper(camera));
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
