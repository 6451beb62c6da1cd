namespace Pavuro.Client.Goals;

/// <summary>Makes dropped items flash before they disappear, and the target after a delivery.</summary>
public sealed class CollectTheItemBlinker : BlinkerBase
{
    const float Rate = 2;

    /// <summary>Everything below this object flashes.</summary>
    public required SceneObject Target { get; set; }

    public Color DropOffCollectedItemColor { get; set; } = "#3CF5C8";

    public Color DespawnColor { get; set; } = "#1D6CDB";

    public void Blink(BlinkType type, float seconds)
    {
        // The builder may have changed the cubes.
        MeshFilters = [.. Target.GetAllBelow<MeshFilter>(includeInactive: true)];
        Visible = true;
        StartBlinking(type, seconds);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Add(BlinkType.DropOffCollectedItem, DropOffCollectedItemColor);
        Add(BlinkType.AboutToExpire, DespawnColor);
    }

    protected override void LateUpdate() => DoBlinking();

    void Add(BlinkType type, Color color) => Blinkers.Add(type, new(Rate, BlinkMaterial, color.WithAlpha(BlinkMaterial.Color.A)));
}
