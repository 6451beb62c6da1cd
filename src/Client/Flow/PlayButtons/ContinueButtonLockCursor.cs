using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Nobody is in the middle of play when an advertisement ends: he says when he is ready.</summary>
public sealed class ContinueButtonLockCursor : Component
{
    /// <summary>The template names it.</summary>
    public Button? Button { get; set; }

    /// <param name="place">Where he was: with that it leaves.</param>
    /// <param name="template">With one of these.</param>
    /// <param name="goOn">He is ready.</param>
    internal static void Show(Component place, SceneObject template, Action goOn)
    {
        var stack = place.FindAbove<IUIStack>();
        var screen = template.Copy();
        stack?.Push(screen, UIPushOption.Blocking | UIPushOption.HideAll, null, UIGroupFlags.Popup, opener: place.Object);
        screen.Get<ContinueButtonLockCursor>()!.Button!.Clicked += () =>
        {
            stack?.Close(screen);
            goOn();
        };
    }
}
