/*
 * Places a picture above the top edge of the target in each LateUpdate, and hides it while there
 * is no active target.
 */
namespace Pavuro.Client.Hints;

/// <summary>Hops three times over what is to be pressed, and rests.</summary>
public sealed class TutorialPointer : Component
{
    const float Round = 5, Hops = 3, HopSeconds = 0.5f, Height = 24, Distance = 12;

    float time;

    /// <summary>None: nothing is to be pressed.</summary>
    public SceneObject? Target
    {
        get;
        set
        {
            // Setting the same target again lets the cycle run on instead of restarting the hops.
            if (field != value)
                time = 0;
            field = value;
        }
    }

    public CanvasGroup Picture { get; set; } = null!;

    protected override void LateUpdate()
    {
        Picture.Alpha = Target.OrNone() is { IsActive: true } ? 1 : 0;
        if (Target.OrNone()?.Get<Rect>() is not { } target)
            return;
        time = (time + Time.Delta) % Round;
        // Hops fill the first 3 * 0.5 = 1.5 seconds of each 5-second round. At 0.25 seconds the
        // sine is 1, so the picture is 24 higher.
        float hop = time < Hops * HopSeconds ? MathF.Abs(MathF.Sin(time / HopSeconds * MathF.PI)) * Height : 0;
        var top = target.ToScreen(new((target.Min.X + target.Max.X) / 2, target.Max.Y + Distance + hop));
        Transform.Position = new(top, 0);
    }
}
