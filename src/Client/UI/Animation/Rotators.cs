namespace Pavuro.Client.UI;

/// <summary>Turns its object about the vertical, slowly: a speed of 360 is about 6 degrees a second.</summary>
public sealed class Rotate : Component
{
    const float Slowness = MathF.PI / 180;

    public float RotationSpeed { get; set; } = 360;

    protected override void Update() => Transform.RotateAround(Transform.Position, Vector3.UnitY, RotationSpeed * Slowness * Time.Delta);
}

/// <summary>Turns its object about an axis of its own.</summary>
public sealed class RotateLocal : Component
{
    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; set; } = 360;

    public Vector3 AroundVector { get; set; } = Vector3.UnitY;

    float restsUntil;

    /// <summary>It stands still for so many seconds.</summary>
    public void Rest(float seconds) => restsUntil = Time.Now + seconds;

    protected override void Update()
    {
        if (Time.Now >= restsUntil)
            Transform.Rotate(AroundVector, RotationSpeed * Time.Delta);
    }
}

/// <summary>Turns its object on the screen.</summary>
public sealed class RotateUIElement : Component
{
    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; set; } = 360;

    protected override void Update() => Transform.RotateAround(Transform.Position, Vector3.UnitZ, RotationSpeed * Time.Delta);
}
