namespace Pavuro.Client.Avatars;

/// <summary>
/// Makes a body blink, red for damage and in other colors for other effects. The avatar draws it after all limbs have their final pose.
/// </summary>
public sealed class AvatarBlinker : BlinkerBase
{
    const float HitSeconds = 0.5f;

    /// <summary>Frequency in blinks per second, and color.</summary>
    static readonly Dictionary<BlinkType, (float Rate, Color Color)> looks = new()
    {
        [BlinkType.Damage] = (4, "#FB0000"), [BlinkType.Health] = (5, "#E9F909"), [BlinkType.Poison] = (2, "#00FF14"),
        [BlinkType.Frozen] = (3, "#C8E6FF"), [BlinkType.Healing] = (2, "#E9F909"), [BlinkType.ShieldDamage] = (2, "#191970"),
    };

    float previousHealth = 100, previousShield;

    public void EnableBlinking() => Visible = true;

    public void DisableBlinking() => Visible = false;

    /// <summary>Sets the value that the next change is compared with.</summary>
    public void SetPreviousHealth(float health) => previousHealth = health;

    public void SetPreviousShield(float shield) => previousShield = shield;

    public void HealthChangeHandler(float health)
    {
        HandleDamageBlinking(previousHealth, health, BlinkType.Damage);
        previousHealth = health;
    }

    public void ShieldChangeHandler(float shield)
    {
        HandleDamageBlinking(previousShield, shield, BlinkType.ShieldDamage);
        previousShield = shield;
    }

    public void HandleDamageBlinking(float previous, float current, BlinkType type)
    {
        if (previous > current)
            StartBlinking(type, HitSeconds);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var (type, (rate, color)) in looks)
            Blinkers.Add(type, new(rate, BlinkMaterial, color.WithAlpha(BlinkMaterial.Color.A)));
    }
}
