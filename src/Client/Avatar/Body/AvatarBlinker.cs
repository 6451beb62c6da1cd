namespace Pavuro.Client.Avatar;

/// <summary>
/// Lets a body flash: red when it is hurt, and in other colours for what else becomes of it. The avatar has it drawn when its limbs are
/// where they belong.
/// </summary>
public sealed class AvatarBlinker : BlinkerBase
{
    const float HitSeconds = 0.5f;

    /// <summary>Times a second, and the colour.</summary>
    static readonly Dictionary<BlinkType, (float Rate, Color Color)> looks = new()
    {
        [BlinkType.Damage] = (4, "#FB0000"), [BlinkType.Health] = (5, "#E9F909"), [BlinkType.Poison] = (2, "#00FF14"),
        [BlinkType.Frozen] = (3, "#C8E6FF"), [BlinkType.Healing] = (2, "#E9F909"), [BlinkType.ShieldDamage] = (2, "#191970"),
    };

    float previousHealth = 100, previousShield;

    public void EnableBlinking() => Visible = true;

    public void DisableBlinking() => Visible = false;

    /// <summary>What the next change is measured by.</summary>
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
