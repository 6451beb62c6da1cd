/*
 * Shows a copy of a message window for a set time, then completes the hint. OnShow creates the
 * window and pushes it, Update counts the time, and OnHide fades the window out and then closes
 * it. They share firstTimeEventMessage, which is null unless a message is up.
 */
using Pavuro.Client.Hints;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A line of text in its own window, above others.</summary>
public sealed class FirstTimeActivatableMessagePopup : FirstTimeActivatableElementBase
{
    FirstTimeEventMessage? firstTimeEventMessage;
    float showedTime;

    // Set by the template.

    public FirstTimeEventMessage? FirstTimeEventMessageTemplate { get; set; }

    /// <summary>In English.</summary>
    public string MessageText { get; set; } = "";

    /// <summary>All of them apply.</summary>
    public List<UIPushOption> PushOptions { get; set; } = [];

    public float StayTimeInSeconds { get; set; } = 2;

    /// <summary>Allows windows that the message itself has opened above it.</summary>
    public override bool CanShow => IsActiveAndEnabled && (firstTimeEventMessage != null || !IsBlocked);

    protected override void OnShow()
    {
        var message = firstTimeEventMessage = FirstTimeEventMessageTemplate!.Object.Copy().Get<FirstTimeEventMessage>()!;
        message.SetText(TM._(MessageText));
        Push(message.Object, PushOptions, () =>
        {
            // OnHide clears the field before it closes the window, so a callback from a window
            // that is already being hidden doesn't complete the hint again.
            if (ReferenceEquals(firstTimeEventMessage, message) && IsRegistered)
                Complete();
        });
        message.FadeIn();
    }

    protected override void OnHide()
    {
        var message = firstTimeEventMessage;
        firstTimeEventMessage = null;
        message.OrNull()?.FadeOut(FindAbove<IUIStack>()!.Close);
    }

    protected override void Update()
    {
        if (!IsVisible)
            return;
        // Checked before this frame's time is added, so completion comes one update after the sum
        // exceeds the limit.
        if (showedTime > StayTimeInSeconds)
            Complete();
        showedTime += Time.Delta;
    }
}
