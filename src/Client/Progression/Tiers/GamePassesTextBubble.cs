using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>A hint beside the element that it explains. It fades out automatically.</summary>
public sealed class GamePassesTextBubble : Component
{
    public required NotificationFade Fader { get; set; }

    public required Text Text { get; set; }

    /// <summary>Whether to deactivate the object after it has faded out.</summary>
    public bool DeactivateAfterFade { get; set; } = true;

    /// <summary>Whether the hint is visible.</summary>
    public bool IsActive { get; private set; }

    /// <param name="text">The translated text.</param>
    public void Activate(string text)
    {
        Object.SetActive(true);
        Fader.Activate();
        Text.Value = text;
        IsActive = true;
    }

    protected override void OnCreate() => Fader.OnFinished += Finish;

    void Finish()
    {
        IsActive = false;
        if (DeactivateAfterFade)
            Object.SetActive(false);
    }
}
