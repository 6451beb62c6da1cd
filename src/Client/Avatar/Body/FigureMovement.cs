using Pavuro.Client.Themes;

namespace Pavuro.Client.Avatar;

/// <summary>How a player's figure is seen to move, whoever steers it.</summary>
public sealed class FigureMovement : Component, IMovable
{
    /// <summary>Who gets farther than this within a frame was put there.</summary>
    const float farthestStep = 4;

    static readonly Vector3 size = new(0.8f, 1.9f, 0.8f);

    public Vector3 Position { get; private set; }

    public Vector3 Velocity { get; private set; }

    public Bounds Bounds => new(Position + new Vector3(0, size.Y / 2, 0) * Transform.Scale, size * Transform.Scale);

    protected override void OnEnable()
    {
        (Position, Velocity) = (Transform.Position, Vector3.Zero);
        Object.GetOrAdd<WaterSplashComponent>().Initialize(this);
    }

    protected override void LateUpdate()
    {
        var way = Transform.Position - Position;
        if (Time.Delta > 0)
            Velocity = way.Length() < farthestStep ? way / Time.Delta : Vector3.Zero;
        Position = Transform.Position;
    }
}
