namespace Pavuro.Client.Npcs;

/// <summary>
/// The visuals and sounds of an oculus, which show its state. At rest its eye wanders and its body turns slowly. Before an attack it
/// stares, spins faster and hums at a higher pitch.
/// </summary>
public sealed class AdvancedGhostVisualizaton : Component
{
    const float MaxSpin = 13 * 180 / MathF.PI, SpinDelay = 0.2f, MaxPitch = 3, BlinkSeconds = 1.3f;

    float spin, size = 1;

    public required GhostEye GhostEye { get; set; }

    public required AdvancedGhostBlinker Blinker { get; set; }

    /// <summary>Plays continuously.</summary>
    public required AudioSource Moving { get; set; }

    public required AudioSource ReceiveDamage { get; set; }

    public required AudioSource WeaponHitSound { get; set; }

    /// <summary>The cubes, which rotate around the eye.</summary>
    public Transform? Body { get; set; }

    /// <summary>Fraction of the maximum speed, up to 1.</summary>
    public float RotationSpeed { get; set; }

    /// <summary>From 0 to 1. Animated when the oculus appears and disappears.</summary>
    public float Size
    {
        set
        {
            if (size != value)
                Transform.LocalScale = new(size = value);
        }
    }

    public void ShowHit(float damage)
    {
        if (!Object.IsActive || damage == 0)
            return;
        if (damage > 0)
            ReceiveDamage.Play();
        Blinker.StartBlinking(damage > 0 ? BlinkType.Damage : BlinkType.Healing, BlinkSeconds);
    }

    protected override void OnEnable() => Moving.Play();

    protected override void OnDisable() => Moving.Stop();

    protected override void Update()
    {
        Moving.Pitch = MaxPitch * RotationSpeed;
        spin = Numbers.Lerp(spin, RotationSpeed * MaxSpin, Time.Delta / SpinDelay);
        Body?.Rotate(Vector3.UnitY, spin * Time.Delta);
    }
}

/// <summary>The eye of an oculus, which wanders or looks at a target.</summary>
public sealed class GhostEye : Component
{
    const float TurnsPerSecond = 0.5f, MaxPitch = 20, MaxYaw = 70, TurnRate = 6, RolledBack = -90;

    float phase;
    Vector3 target;

    public required Transform EyeBall { get; set; }

    public GhostEyeState EyeState
    {
        get;
        set
        {
            if (field != value)
                phase = 0;
            field = value;
        }
    }

    public void UpdateLookAtTarget(Vector3 target) => (this.target, EyeState) = (target, GhostEyeState.LookAtTarget);

    /// <summary>Makes the eye wander again.</summary>
    public void ClearLookAtTarget()
    {
        if (EyeState == GhostEyeState.LookAtTarget)
            EyeState = GhostEyeState.RandomEyeRoll;
    }

    protected override void Update()
    {
        phase = (phase + Time.Delta * TurnsPerSecond) % 1;
        EyeBall.LocalRotation = Rotations.Slerp(EyeBall.LocalRotation, FindRotation(), TunedFrame.Share(TurnRate));
    }

    Quaternion FindRotation()
    {
        var (sin, cos) = MathF.SinCos(phase * MathF.Tau);
        return EyeState switch
        {
            GhostEyeState.LookAtTarget when Vector3.DistanceSquared(target, EyeBall.Position) > 0.1f =>
                Rotations.Look(EyeBall.Parent!.DirectionToLocal(Vectors.Normalize(target - EyeBall.Position))),
            GhostEyeState.LookAtTarget => EyeBall.LocalRotation,
            GhostEyeState.DieRollback => Rotations.FromAngles(RolledBack, 0, 0),
            GhostEyeState.SneakySideToSide => Rotations.FromAngles(0, MaxYaw * sin, 0),
            _ => Rotations.FromAngles(MaxPitch * cos, MaxYaw * sin, 0),
        };
    }
}

public enum GhostEyeState
{
    RandomEyeRoll = 0,
    LookAtTarget = 1,
    DieRollback = 2,
    SneakySideToSide = 3,
}

/// <summary>Makes an oculus blink when it takes damage or is healed.</summary>
public sealed class AdvancedGhostBlinker : BlinkerBase
{
    const float Rate = 4;

    public Color BlinkDamageColor { get; set; } = "#FB0000";

    public Color BlinkHealingColor { get; set; } = "#00FA7D";

    protected override void OnCreate()
    {
        Blinkers.Add(BlinkType.Damage, new(Rate, BlinkMaterial, BlinkDamageColor.WithAlpha(BlinkMaterial.Color.A)));
        Blinkers.Add(BlinkType.Healing, new(Rate, BlinkMaterial, BlinkHealingColor.WithAlpha(BlinkMaterial.Color.A)));
        Visible = true;
    }

    protected override void Start() => MeshFilters = [.. Object.GetAllBelow<MeshFilter>()];

    protected override void LateUpdate() => DoBlinking();
}
