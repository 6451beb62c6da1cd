using Pavuro.Client.Cameras;

namespace Pavuro.Client.Items;

/// <summary>It has to be charged, while its owner's view comes nearer. Let go before it is full, it doesn't fire.</summary>
public sealed class PickupItemRailGun : RayGun
{
    /// <summary>Of the way back to the usual view, a second.</summary>
    const float UnzoomSpeed = 6;

    /// <summary>Whoever lets go within so many seconds has only clicked.</summary>
    const float LongestClick = 0.5f;

    float chargeBeginTime, zoom;
    bool isCharging, isExplained;

    // The template fills these in.

    /// <summary>Over seconds. From 1 on it is full.</summary>
    public Curve ChargeCurve { get; set; } = Curve.Constant(1);

    /// <summary>Of the view at full charge.</summary>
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
        bool isFull = Charge >= LeastReadiness;
        isCharging = false;
        ChargeParticles.Stop();
        ChargeSound.Stop();
        if (isFull)
        {
            base.TriggerEnd();
        }
        else if (Owner.IsLocal && !isExplained && Time.Now - chargeBeginTime < LongestClick)
        {
            isExplained = true;
            Explain(TM._("Hold shoot button to charge, then let go."));
        }
    }

    public override void OnUnequip()
    {
        if (zoom > 0)
            Look(0);
    }

    protected override void Update()
    {
        base.Update();
        if (isCharging)
            ChargeSound.Pitch = 0.5f + ChargeState;
        // Only its owner looks through it.
        if (Owner.IsLocal && (isCharging || zoom > 0))
            Look(isCharging ? ChargeState : Numbers.MoveTowards(zoom, 0, UnzoomSpeed * Time.Delta));
    }

    void Look(float newZoom)
    {
        zoom = newZoom;
        var view = MainCameraManager.Instance;
        view.FieldOfView = Numbers.Lerp(view.CurrentCamera.OrNone()?.FieldOfView ?? view.FieldOfView, TargetFieldOfView, zoom);
    }
}
