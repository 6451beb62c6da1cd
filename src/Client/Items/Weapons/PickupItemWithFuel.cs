using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;

namespace Pavuro.Client.Items;

/// <summary>An item that works while the button is held and uses up fuel. Aimed downward, it slows its owner's fall.</summary>
public abstract class PickupItemWithFuel : PickupItem
{
    /// <summary>Fraction of gravity that it counteracts when aimed straight down, as an impulse.</summary>
    const float Lift = 0.95f * 40;

    float fuel, startTime, tickTime;
    bool isPressed;

    // Set by the template.

    /// <summary>Minimum seconds that the item runs, however short the button was pressed.</summary>
    public float MinTime { get; set; }

    /// <summary>Played while the item runs.</summary>
    public required AudioSource Sound { get; set; }

    /// <summary>Fuel in percent of a normal load.</summary>
    public override int Quantity => (int)MathF.Round(fuel / Magazine * 100);

    internal override float Ammo { get => fuel; set => fuel = value; }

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
        if (!isPressed && Time.Now >= startTime + MinTime)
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

    /// <summary>Stops until the button is pressed again.</summary>
    protected void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        Sound.Stop();
        OnRunningChanged();
    }

    /// <summary>Called once per interval of the weapon, on the owner's client.</summary>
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
