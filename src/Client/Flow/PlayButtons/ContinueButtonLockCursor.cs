using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>After an ad, players may not be ready yet. The game continues when they press this button.</summary>
public sealed class ContinueButtonLockCursor : Component
{
    float goesOnAfter = float.PositiveInfinity;

    public required Button Button { get; set; }

    /// <summary>Seconds after which the game continues by itself, if the player was only away for a moment.</summary>
    public float Moment { get; set; } = float.PositiveInfinity;

    /// <summary>How this screen covers the previous one.</summary>
    public UIPushOption Option { get; set; } = UIPushOption.Blocking | UIPushOption.HideAll;

    /// <param name="place">The component from which the player continues. If it is removed, so is this screen.</param>
    /// <param name="template">Has a <see cref="ContinueButtonLockCursor"/> component.</param>
    /// <param name="goOn">Called when the player is ready.</param>
    /// <param name="wasBrief">Whether the player was only away for a moment.</param>
    internal static void Show(Component place, SceneObject template, Action goOn, bool wasBrief = false)
    {
        var stack = place.FindAbove<IUIStack>();
        var screen = template.Copy();
        var question = screen.Get<ContinueButtonLockCursor>()!;
        stack?.Push(screen, question.Option, null, UIGroupFlags.Popup, opener: place.Object);
        if (wasBrief)
            question.goesOnAfter = question.Moment;
        question.Button.Clicked += () =>
        {
            stack?.Close(screen);
            goOn();
        };
    }

    protected override void Update()
    {
        goesOnAfter -= Time.Delta;
        if (goesOnAfter <= 0)
            Button.Click();
    }
}
