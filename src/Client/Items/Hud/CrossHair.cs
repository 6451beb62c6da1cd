using System.Globalization;

namespace Pavuro.Client.Items;

/// <summary>The crosshair. Its color shows whether the weapon is ready, and it also shows ammo and charge.</summary>
public sealed class CrossHair : Component, IGUICrossHair
{
    const string Infinity = "\u221E";

    /// <summary>The bar starts blinking at this charge, because it won't get any fuller.</summary>
    const float FullCharge = 0.99f;

    const float ToggleInterval = 0.1f;

    float hitTime = float.PositiveInfinity;
    int quantity = -1;

    public required Image Mark { get; set; }

    public required Text AmmoCount { get; set; }

    /// <summary>Used on touch screens, where unlimited ammo isn't shown.</summary>
    public SceneObject? AmmoRoot { get; set; }

    public required Image ChargeFill { get; set; }

    public required Image HitIndicator { get; set; }

    /// <summary>Opacity of the hit marker over seconds.</summary>
    public Curve FadeCurve { get; set; } = Curve.Constant(0);

    public bool Visible
    {
        get => Object.ActiveSelf;
        set => Object.SetActive(value);
    }

    public void UpdateCrossHair(PickupItem item)
    {
        int left = item.HasUnlimitedAmmo || item.Quantity == 0 && !item.IsAmmoDepleted ? int.MaxValue : item.Quantity;
        if (left != quantity)
            AmmoCount.Value = left == int.MaxValue ? Infinity : left.ToString(CultureInfo.InvariantCulture);
        quantity = left;
        AmmoRoot.OrNull()?.SetActive(left is > 0 and < int.MaxValue);
        Mark.Color = item.CrossHairColor;
        float charge = item.ChargeState;
        ChargeFill.FillAmount = charge;
        ChargeFill.Enabled = charge > 0 && (charge < FullCharge || Time.Now % (2 * ToggleInterval) < ToggleInterval);
    }

    public void ShowHasHitEffect() => hitTime = 0;

    protected override void Update()
    {
        HitIndicator.Color = Mark.Color.WithAlpha(hitTime < FadeCurve.LastTime ? FadeCurve.Evaluate(hitTime) : 0);
        hitTime += Time.Delta;
    }
}
