namespace Pavuro.Client.Goals;

/// <summary>Lets the item flash before it goes, and the place where it belongs when somebody has brought one.</summary>
public sealed class CollectTheItemBlinker : BlinkerBase
{
    const float Rate = 2;

    /// <summary>All that it makes flash lies below.</summary>
    public required SceneObject Target { get; set; }

    public Color DropOffCollectedItemColor { get; set; } = "#3CF5C8";

    public Color DespawnColor { get; set; } = "#1D6CDB";

    public void Blink(BlinkType type, float seconds)
    {
        // Its builder may have changed the cubes since.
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
