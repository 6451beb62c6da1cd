namespace Pavuro.Client.Logic;

/// <summary>A part that is pressed down, and comes up again.</summary>
public sealed class SlidingPart : Component
{
    const float MetersPerSecond = 1.8f;

    float share;
    bool isDown;

    /// <summary>From where it rests to where it is pressed, within its holder.</summary>
    public Vector3 Way { get; set; }

    public bool IsDown
    {
        get => isDown;
        set
        {
            isDown = value;
            Enabled = true;
        }
    }

    protected override void Update()
    {
        float before = share, step = MetersPerSecond * Time.Delta / Way.Length();
        share = Math.Clamp(share + (isDown ? step : -step), 0, 1);
        Transform.LocalPosition += Way * (share - before);
        Enabled = share != before;
    }
}
