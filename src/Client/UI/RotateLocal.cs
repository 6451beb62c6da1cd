namespace Pavuro.Client.UI;

/// <summary>Turns its object all the time.</summary>
public sealed class RotateLocal : Component
{
    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; set; } = 360;

    public Vector3 AroundVector { get; set; } = Vector3.UnitY;

    protected override void Update() => Transform.Rotate(AroundVector, RotationSpeed * Time.Delta);
}
