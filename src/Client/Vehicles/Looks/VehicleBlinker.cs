/*
 * Registers a color for each of three blink types in Blinkers and advances the blinking in
 * LateUpdate, after the visualizations' Update may have started it.
 */
namespace Pavuro.Client.Vehicles;

/// <summary>Makes a vehicle blink when it is damaged or repaired, and before it is removed.</summary>
public sealed class VehicleBlinker : BlinkerBase
{
    const float Rate = 4;

    public Color BlinkDamageColor { get; set; } = "#FB0000";

    public Color BlinkHealingColor { get; set; } = "#00FA7D";

    public Color BlinkAboutToExpireColor { get; set; } = "#1D6CDB";

    protected override void OnCreate()
    {
        base.OnCreate();
        Add(BlinkType.Damage, BlinkDamageColor);
        Add(BlinkType.Healing, BlinkHealingColor);
        Add(BlinkType.AboutToExpire, BlinkAboutToExpireColor);
    }

    protected override void LateUpdate() => DoBlinking();

    /// <summary>
    /// Takes the alpha from the material, so the color properties only determine the hue, not the
    /// opacity.
    /// </summary>
    void Add(BlinkType type, Color color) => Blinkers.Add(type, new(Rate, BlinkMaterial, color.WithAlpha(BlinkMaterial.Color.A)));
}
