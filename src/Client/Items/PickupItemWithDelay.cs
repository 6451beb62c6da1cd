namespace Pavuro.Client.Items;

/// <summary>
/// An item that needs some time between two uses, such as a gun. Most have a number of shots; who has fired the last one drops it.
/// </summary>
public abstract class PickupItemWithDelay : PickupItem
{
    protected static readonly Color JustFired = new(1, 0, 0);
    static readonly Color almostReady = new(1, 0.92f, 0.016f), ready = new(0, 1, 0);

    float lastFireTime = float.NegativeInfinity;
    bool isPressed;

    // The template fills these in.

    public AudioSource? FireSound { get; set; }

    /// <summary>At the muzzle.</summary>
    public ParticleSystem? MuzzleFlash { get; set; }

    /// <summary>Moves the model with each shot.</summary>
    public AnimationPlayer? Recoil { get; set; }

    public override int Quantity => CurrentAmmo;

    public override bool IsAmmoDepleted => Magazine > 0 && base.IsAmmoDepleted;

    public override Color CrossHairColor => Readiness < 1 ? Color.Lerp(JustFired, almostReady, Readiness) : ready;

    /// <summary>From 1 on it can fire, and the cross hair says so.</summary>
    protected virtual float Readiness => (Time.Now - lastFireTime) / Weapon.Interval;

    /// <summary>We hear unevenly of what others do evenly: their shots may come a little earlier.</summary>
    protected float LeastReadiness => Owner.IsLocal ? 1 : 0.8f;

    protected int CurrentAmmo { get; set; }

    /// <summary>It fires as often as it can.</summary>
    protected bool IsFiring { get; set; }

    public override void OnEquip()
    {
        base.OnEquip();
        (lastFireTime, isPressed, IsFiring) = (float.NegativeInfinity, false, false);
    }

    public override void ResetAmmo() => CurrentAmmo = GetAmmoMultiplier(Magazine);

    public override void TriggerBegin(int instigator) => isPressed = true;

    /// <summary>Fires when the button is let go.</summary>
    public override void TriggerEnd()
    {
        if (LetGo())
            Fire(LeastReadiness);
    }

    protected override void Update()
    {
        if (IsFiring)
            Fire(1);
    }

    /// <summary>False when the button wasn't pressed for this item: it is put away, or was taken up meanwhile.</summary>
    protected bool LetGo()
    {
        bool wasPressed = isPressed;
        isPressed = false;
        return wasPressed;
    }

    /// <summary>One shot.</summary>
    protected abstract void OnFire();

    protected void UseAmmo()
    {
        if (!HasUnlimitedAmmo)
            CurrentAmmo--;
    }

    /// <summary>What is heard and seen of a shot where it leaves.</summary>
    /// <param name="movement">Of the model; its usual one, if none is named.</param>
    protected void ShowShot(string? movement = null)
    {
        Recoil.OrNone()?.Stop();
        if (movement is null)
            Recoil.OrNone()?.Play();
        else
            Recoil.OrNone()?.Play(movement);
        MuzzleFlash.OrNone()?.Play();
        if (FireSound.OrNone() is { } sound)
            PlayAtMuzzle("Shot", sound);
    }

    void Fire(float leastReadiness)
    {
        if (!IsAmmoDepleted && Readiness >= leastReadiness)
        {
            lastFireTime = Time.Now;
            OnFire();
            FiredThisFrame = true;
        }
        if (!IsAmmoDepleted)
            return;
        IsFiring = false;
        DropItem();
    }
}
