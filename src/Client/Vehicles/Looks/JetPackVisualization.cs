/*
 * Tilts JetPackRoot by the velocity in each frame, while flames and sounds change only when
 * JetMode does. Init attaches the hull, subscribes to the mode and applies its current value; from
 * then on OnJetModeChange reacts to changes and Update only handles the lean. The overheat
 * blinking and the warning are public and triggered from outside, independently of the mode
 * handling here.
 */
using Pavuro.Client.UI;
using static Pavuro.Client.Vehicles.QBJetPack;

namespace Pavuro.Client.Vehicles;

/// <summary>Makes a jetpack lean in its flight direction. The flames show how hot it is.</summary>
public sealed class JetPackVisualization : VehicleVisualizationBase
{
    const float PitchMax = 60, PitchSpeedTime = 15, PitchFactor = 2.5f, SmoothMoveSpeedTime = 10;

    const float BlinkSeconds = 0.3f, BetweenWarnings = 2;

    /// <summary>Factors for the size and number of particles while overheating.</summary>
    const float HotSize = 3, HotRate = 10;

    /// <summary>
    /// Starts as NotSet so that the first real mode passes the equality check in OnJetModeChange.
    /// </summary>
    JetModeType mode = JetModeType.NotSet;
    float smoothMoveSpeed, smoothPitch, smoothRoll, lastWarning = float.NegativeInfinity;

    /// <summary>The tilting part, and the parent of the hull that players have built.</summary>
    public required SceneObject JetPackRoot { get; set; }

    public ParticleSystem[] Thrusters { get; set; } = [];

    public required AudioSource Moving { get; set; }

    public required AudioSource Overheated { get; set; }

    public override void Init(QBVehicleBase vehicle)
    {
        ParentHullTransformToVisualizationRoot(vehicle, JetPackRoot);
        base.Init(vehicle);
        // In a spawner, base.Init has only called ShowStill, so the mode is not followed and the
        // thrusters keep their settings.
        if (vehicle.Group is QBWorldObjectSpawnerVehicle)
            return;
        var jetMode = ((QBJetPack)vehicle).JetMode;
        jetMode.OnChange += OnJetModeChange;
        OnJetModeChange(jetMode.Value);
    }

    public override void ShowStill(QBVehicleBase vehicle)
    {
        ParentHullTransformToVisualizationRoot(vehicle, JetPackRoot);
        base.ShowStill(vehicle);
    }

    public void DoOverheatBlinking() => Blinker.StartBlinking(BlinkType.Damage, BlinkSeconds);

    public void ShowOverHeatWarning()
    {
        // Allows repeated calls while the heat lasts: after a warning at second 10, the next one
        // appears only after second 12. The initial negative infinity lets the first through.
        if (Time.Now <= lastWarning + BetweenWarnings)
            return;
        lastWarning = Time.Now;
        NotificationController.PushNotification(NotificationType.JetPackOverheating, NotificationLifetime.High);
    }

    protected override void Update()
    {
        base.Update();
        float dt = Time.Delta;
        if (dt <= 0)
            return;
        smoothMoveSpeed = SmoothStep(smoothMoveSpeed, Velocity.Length(), dt * SmoothMoveSpeedTime);
        // Gives the smoothed speed the current direction, scaled to degrees. Flying straight
        // forward at 10 m/s aims for a pitch of 25, and the limit of 60 is reached at 24 m/s.
        var way = Vectors.Normalize(Velocity) * (smoothMoveSpeed * PitchFactor);
        // The shares along the forward and right axes become pitch and roll, so a diagonal flight
        // tilts both ways and a vertical one leaves an upright jetpack upright.
        smoothPitch = SmoothStep(smoothPitch, Vector3.Dot(Transform.Forward, way), dt * PitchSpeedTime);
        smoothRoll = SmoothStep(smoothRoll, -Vector3.Dot(Transform.Right, way), dt * PitchSpeedTime);
        JetPackRoot.Transform.LocalRotation = Rotations.AngleAxis(Math.Clamp(smoothPitch, -PitchMax, PitchMax), Vector3.UnitX)
            * Rotations.AngleAxis(Math.Clamp(smoothRoll, -PitchMax, PitchMax), Vector3.UnitZ);
    }

    void OnJetModeChange(object? value)
    {
        // The value must be a boxed byte, as unboxing null or an int would throw.
        var next = (JetModeType)(byte)value!;
        // Keeps a repeated value from restarting the overheating sound.
        if (next == mode)
            return;
        mode = next;
        bool isHot = mode == JetModeType.Overheating;
        foreach (var thruster in Thrusters)
        {
            thruster.Emits = mode is JetModeType.On or JetModeType.Overheating;
            (thruster.SizeFactor, thruster.RateFactor) = isHot ? (HotSize, HotRate) : (1, 1);
        }
        // Runs in all modes but Off, even in those without flames.
        Sound(Moving, mode == JetModeType.Off ? 0 : 1, 1);
        if (isHot)
            Overheated.Play();
    }
}

/// <summary>Warns players that the jetpack is about to explode, when they can't see it.</summary>
public sealed class JetPackOverheatNotification : Notification
{
    public override NotificationLifetime Lifetime => NotificationLifetime.Low;
}
