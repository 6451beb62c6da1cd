using Pavuro.Client.Cameras;

namespace Pavuro.Client.Items;

/// <summary>
/// Must be charged while the owner's view zooms in. If the button is released before it is fully charged, it doesn't fire.
/// </summary>
public sealed class PickupItemRailGun : RayGun
{
    /// <summary>How fast the view zooms out, as a fraction per second.</summary>
    const float UnzoomSpeed = 6;

    /// <summary>Releasing the button within this time counts as a click.</summary>
    const float MaxClickTime = 0.5f;

    float chargeBeginTime, zoom;
    bool isCharging, isExplained;

    // Set by the template.

    /// <summary>Charge over seconds. At 1 and above, the gun is fully charged.</summary>
    public Curve ChargeCurve { get; set; } = Curve.Constant(1);

    /// <summary>Field of view at full charge.</summary>
    public float TargetFieldOfView { get; set; } = 25;

    public required ParticleSystem ChargeParticles { get; set; }

    public required AudioSource ChargeSound { get; set; }

    public override AvatarItemType Type => AvatarItemType.RailGun;

    public override float ChargeState => isCharging ? MathF.Min(1, Charge) : 0;

    protected override float Readiness => isCharging ? ChargeState : base.Readiness;

    float Charge => ChargeCurve.Evaluate(Time.Now - chargeBeginTime);

    public override void TriggerBegin(int instigator)
    {
        if (IsAmmoDepleted)
            return;
        base.TriggerBegin(instigator);
        (isCharging, chargeBeginTime) = (true, Time.Now);
        ChargeParticles.Play();
        ChargeSound.Play();
    }

    public override void TriggerEnd()
    {
        if (!isCharging)
            return;
        bool isFull = Charge >= MinReadiness;
        isCharging = false;
        ChargeParticles.Stop();
        ChargeSound.Stop();
        if (isFull)
        {
            base.TriggerEnd();
        }
        else if (Owner.IsLocal && !isExplained && Time.Now - chargeBeginTime < MaxClickTime)
        {
            isExplained = true;
            Explain(TM._("Hold shoot button to charge, then let go."));
        }
    }

    public override void OnUnequip()
    {
        // The gun may be updated once more in this frame.
        isCharging = false;
        if (zoom > 0)
            Look(0);
    }

    /// <summary>The vehicle may be removed before the view has zoomed out.</summary>
    public override void OnLeaveVehicleWithWeapon() => OnUnequip();

    protected override void Update()
    {
        base.Update();
        if (isCharging)
            ChargeSound.Pitch = 0.5f + ChargeState;
        // Only the owner's view zooms.
        if (Owner.IsLocal && (isCharging || zoom > 0))
            Look(isCharging ? ChargeState : Numbers.MoveTowards(zoom, 0, UnzoomSpeed * Time.Delta));
    }

    void Look(float newZoom)
    {
        zoom = newZoom;
        var view = MainCameraManager.Instance;
        view.FieldOfView = Numbers.Lerp(view.CurrentCamera.OrNull()?.FieldOfView ?? view.FieldOfView, TargetFieldOfView, zoom);
    }
}
