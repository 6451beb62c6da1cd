using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Nobody is in the middle of play when an advertisement ends: he says when he is ready.</summary>
public sealed class ContinueButtonLockCursor : Component
{
    float goesOnAfter = float.PositiveInfinity;

    public required Button Button { get; set; }

    /// <summary>Seconds after which whoever was away for no more than a moment plays by himself.</summary>
    public float Moment { get; set; } = float.PositiveInfinity;

    /// <summary>How it lies over the screen from which he goes on.</summary>
    public UIPushOption Option { get; set; } = UIPushOption.Blocking | UIPushOption.HideAll;

    /// <param name="place">Where he was: with that it leaves.</param>
    /// <param name="template">With one of these.</param>
    /// <param name="goOn">He is ready.</param>
    /// <param name="wasBrief">He has hardly looked away.</param>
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
