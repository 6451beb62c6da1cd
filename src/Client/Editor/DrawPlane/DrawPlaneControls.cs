namespace Pavuro.Client.Editor;

/// <summary>The buttons that move and rotate the draw plane while it is visible.</summary>
public sealed class DrawPlaneControls : Component
{
    static readonly DrawPlaneAxis[] order = [DrawPlaneAxis.Y, DrawPlaneAxis.X, DrawPlaneAxis.Z];

    /// <summary>Only visible together with the plane.</summary>
    public required SceneObject Controls { get; set; }

    public required Text AltitudeText { get; set; }

    public void Up() => DrawPlane.MoveDrawPlane(1);

    public void Down() => DrawPlane.MoveDrawPlane(-1);

    public void Flip() => DrawPlane.Orientation = order[(Array.IndexOf(order, DrawPlane.Orientation) + 1) % order.Length];

    protected override void Update()
    {
        Controls.SetActive(DrawPlane.IsDrawPlaneActive);
        string altitude = $"{DrawPlane.Orientation} {DrawPlane.Altitude}";
        if (AltitudeText.Value != altitude)
            AltitudeText.Value = altitude;
    }
}
