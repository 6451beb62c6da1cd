namespace Pavuro.Client.Logic;

/// <summary>A part that is pressed down, and comes up again.</summary>
public sealed class SlidingPart : Component
{
    const float MetersPerSecond = 1.8f;

    float share;

    /// <summary>Null until its owner has said for the first time how it stands: that makes no sound.</summary>
    bool? isDown;

    /// <summary>From where it rests to where it is pressed, within its holder.</summary>
    public Vector3 Way { get; set; }

    public required AudioSource Sound { get; set; }

    /// <summary>Heard when it comes up again; the sound's own clip when it is pressed.</summary>
    public required AudioClip UpClip { get; set; }

    public bool IsDown
    {
        get => isDown == true;
        set
        {
            if (isDown == !value)
                Sound.PlayOnce(value ? Sound.Clip : UpClip);
            isDown = value;
            Enabled = true;
        }
    }

    protected override void Update()
    {
        float before = share, step = MetersPerSecond * Time.Delta / Way.Length();
        share = Math.Clamp(share + (IsDown ? step : -step), 0, 1);
        Transform.LocalPosition += Way * (share - before);
        Enabled = share != before;
    }
}
