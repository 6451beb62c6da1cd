using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;

namespace Pavuro.Client.Items;

/// <summary>
/// An item that works as long as the button is held, and uses up its fuel meanwhile. Aimed downwards it slows its owner's fall.
/// </summary>
public abstract class PickupItemWithFuel : PickupItem
{
    /// <summary>What of gravity it bears when it is aimed straight down, as an impulse.</summary>
    const float Lift = 0.95f * 40;

    float fuel, startTime, tickTime;
    bool isPressed;

    // The template fills these in.

    /// <summary>Seconds that it goes on at least, however short the button was pressed.</summary>
    public float LeastTime { get; set; }

    /// <summary>Heard while it works.</summary>
    public required AudioSource Sound { get; set; }

    /// <summary>In percent of an ordinary load.</summary>
    public override int Quantity => (int)MathF.Round(fuel / Magazine * 100);

    protected bool IsRunning { get; private set; }

    public override void ResetAmmo() => fuel = GetAmmoMultiplier(Magazine);

    public override void TriggerBegin(int instigator)
    {
        (isPressed, startTime) = (true, Time.Now);
        if (IsRunning)
            return;
        (IsRunning, tickTime) = (true, float.PositiveInfinity);
        Sound.Play();
        OnRunningChanged();
    }

    public override void TriggerEnd() => isPressed = false;

    protected override void Update()
    {
        if (!IsRunning)
            return;
        if (!isPressed && Time.Now >= startTime + LeastTime)
        {
            Stop();
            return;
        }
        if (!Owner.IsLocal)
            return;
        tickTime += Time.Delta;
        if (tickTime >= Weapon.Interval)
        {
            tickTime = 0;
            Work();
        }
        if (!HasUnlimitedAmmo)
            fuel -= Time.Delta;
        Hover();
        if (IsAmmoDepleted)
            DropItem();
    }

    /// <summary>It does nothing more until the button is pressed anew.</summary>
    protected void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        Sound.Stop();
        OnRunningChanged();
    }

    /// <summary>Once for each interval of the weapon, on its owner's client.</summary>
    protected abstract void Work();

    protected abstract void OnRunningChanged();

    void Hover()
    {
        if (Owner.Object.Get<QBRigidBody>() is not { Grounded: false } body || body.Velocity.Y >= 0)
            return;
        float fall = MathF.Min(Time.Delta * Owner.LookDirection.Y * QBPhysics.Gravity * Lift,
            body.Velocity.Y * Time.Delta / TunedFrame.Seconds);
        body.AddImpulse(new(0, -fall, 0), suspendImpactDamage: true);
    }
}
