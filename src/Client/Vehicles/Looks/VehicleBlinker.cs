namespace Pavuro.Client.Vehicles;

/// <summary>Lets a vehicle flash: when it is hit or mended, and before it goes.</summary>
public sealed class VehicleBlinker : BlinkerBase
{
    const float Rate = 4;

    protected override void OnCreate()
    {
        base.OnCreate();
        Add(BlinkType.Damage, "#FB0000");
        Add(BlinkType.Healing, "#00FA7D");
        Add(BlinkType.AboutToExpire, "#1D6CDB");
    }

    void Add(BlinkType type, Color color) => Blinkers.Add(type, new(Rate, BlinkMaterial, color.WithAlpha(BlinkMaterial.Color.A)));
}
