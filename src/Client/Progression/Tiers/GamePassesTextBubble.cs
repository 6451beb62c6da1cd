using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>A hint that appears beside what it is about, and fades by itself.</summary>
public sealed class GamePassesTextBubble : Component
{
    public required NotificationFade Fader { get; set; }

    public required Text Text { get; set; }

    /// <summary>It goes to sleep when it has faded.</summary>
    public bool DeactivateAfterFade { get; set; } = true;

    /// <summary>It is to be seen.</summary>
    public bool IsActive { get; private set; }

    /// <param name="text">As it is.</param>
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
