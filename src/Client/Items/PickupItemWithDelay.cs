namespace Pavuro.Client.Items;

/// <summary>
/// An item that needs some time between two uses, such as a gun. Most have limited ammo and are dropped after the last shot.
/// </summary>
public abstract class PickupItemWithDelay : PickupItem
{
    protected static readonly Color JustFired = new(1, 0, 0);
    static readonly Color almostReady = new(1, 0.92f, 0.016f), ready = new(0, 1, 0);

    float lastFireTime = float.NegativeInfinity;
    bool isPressed;

    // Set by the template.

    public AudioSource? FireSound { get; set; }

    /// <summary>Particles at the muzzle.</summary>
    public ParticleSystem? MuzzleFlash { get; set; }

    /// <summary>Animates the model with each shot.</summary>
    public AnimationPlayer? Recoil { get; set; }

    public override int Quantity => CurrentAmmo;

    internal override float Ammo { get => CurrentAmmo; set => CurrentAmmo = (int)value; }

    public override bool IsAmmoDepleted => Magazine > 0 && base.IsAmmoDepleted;

    public override Color CrossHairColor => Readiness < 1 ? Color.Lerp(JustFired, almostReady, Readiness) : ready;

    /// <summary>The item can fire at 1 and above. Also shown by the color of the crosshair.</summary>
    protected virtual float Readiness => (Time.Now - lastFireTime) / Weapon.Interval;

    /// <summary>Required readiness. Lower for other players, because their messages arrive at irregular intervals.</summary>
    protected float MinReadiness => Owner.IsLocal ? 1 : 0.8f;

    protected int CurrentAmmo { get; set; }

    /// <summary>Whether the item fires as often as it can.</summary>
    protected bool IsFiring { get; set; }

    public override void OnEquip()
    {
        base.OnEquip();
        (lastFireTime, isPressed, IsFiring) = (float.NegativeInfinity, false, false);
        EndMovement(Recoil);
    }

    public override void ResetAmmo() => CurrentAmmo = GetAmmoMultiplier(Magazine);

    public override void TriggerBegin(int instigator) => isPressed = true;

    /// <summary>Fires when the button is released.</summary>
    public override void TriggerEnd()
    {
        if (LetGo())
            Fire(MinReadiness);
    }

    protected override void Update()
    {
        if (IsFiring)
            Fire(1);
    }

    /// <summary>Whether the button was pressed for this item. False if the item is put away or was equipped meanwhile.</summary>
    protected bool LetGo()
    {
        bool wasPressed = isPressed;
        isPressed = false;
        return wasPressed;
    }

    /// <summary>Ends the recoil of the last shot. It was interrupted if the item was put away right after that.</summary>
    protected static void EndMovement(AnimationPlayer? recoil)
    {
        if (recoil == null)
            return;
        foreach (var movement in recoil.States)
            movement.Time = movement.Length;
    }

    /// <summary>Fires one shot.</summary>
    protected abstract void OnFire();

    protected void UseAmmo()
    {
        if (!HasUnlimitedAmmo)
            CurrentAmmo--;
    }

    /// <summary>Plays the effects of a shot at the item.</summary>
    /// <param name="movement">Animation of the model; null for the default one.</param>
    protected void ShowShot(string? movement = null)
    {
        Recoil.OrNull()?.Stop();
        if (movement is null)
            Recoil.OrNull()?.Play();
        else
            Recoil.OrNull()?.Play(movement);
        MuzzleFlash.OrNull()?.Play();
        if (FireSound.OrNull() is { } sound)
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
