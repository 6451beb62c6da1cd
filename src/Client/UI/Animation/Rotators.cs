namespace Pavuro.Client.UI;

/// <summary>Slowly rotates its object around the vertical axis: a speed of 360 is about 6 degrees per second.</summary>
public sealed class Rotate : Component
{
    const float Slowness = MathF.PI / 180;

    public float RotationSpeed { get; set; } = 360;

    protected override void Update() => Transform.RotateAround(Transform.Position, Vector3.UnitY, RotationSpeed * Slowness * Time.Delta);
}

/// <summary>Rotates its object around a configurable local axis.</summary>
public sealed class RotateLocal : Component
{
    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = 360;

    public Vector3 AroundVector { get; set; } = Vector3.UnitY;

    float restsUntil;

    /// <summary>Pauses the rotation for the given number of seconds.</summary>
    public void Rest(float seconds) => restsUntil = Time.Now + seconds;

    protected override void Update()
    {
        if (Time.Now >= restsUntil)
            Transform.Rotate(AroundVector, RotationSpeed * Time.Delta);
    }
}

/// <summary>Rotates its object on the screen.</summary>
public sealed class RotateUIElement : Component
{
    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = 360;

    protected override void Update() => Transform.RotateAround(Transform.Position, Vector3.UnitZ, RotationSpeed * Time.Delta);
}
