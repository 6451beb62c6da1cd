namespace Pavuro.Client.Logic;

/// <summary>A part that slides down when pressed, and up again when released.</summary>
public sealed class SlidingPart : Component
{
    const float MetersPerSecond = 1.8f;

    float share;

    /// <summary>Null until the owner has set the initial state, which makes no sound.</summary>
    bool? isDown;

    /// <summary>The movement from the released to the pressed position, in the parent's space.</summary>
    public Vector3 Way { get; set; }

    public required AudioSource Sound { get; set; }

    /// <summary>Played when it is released. The clip of <see cref="Sound"/> is played when it is pressed.</summary>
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
