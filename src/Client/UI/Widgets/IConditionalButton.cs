namespace Pavuro.Client.UI;

/// <summary>
/// Attached to a button of the lobby or pause menu that is only available at certain times. Otherwise it is hidden without leaving a gap.
/// </summary>
public interface IConditionalButton
{
    bool IsAvailable { get; }

    /// <summary>
    /// Whether the button can become available at any moment. If positions are fixed, its slot is reserved from the start.
    /// </summary>
    bool IsExpected => false;
}

/// <summary>Hides the conditional buttons below it that aren't available.</summary>
public sealed class ConditionalButtons : Component
{
    List<IConditionalButton> offers = [];
    bool isOpening;

    /// <summary>
    /// Keeps buttons from moving while the player aims at them: the buttons that are visible when the menu opens stay until it closes, but
    /// are disabled while they aren't available. New ones appear the next time.
    /// </summary>
    public bool KeepPlaces { get; set; }

    protected override void OnCreate() => offers = Object.GetAllBelow<IConditionalButton>(includeInactive: true);

    protected override void OnEnable() => isOpening = true;

    // Not in Update, which runs one frame late if a key has opened the menu in this frame. All buttons would be visible until then.
    protected override void LateUpdate()
    {
        foreach (var offer in offers)
        {
            if ((offer as Component).OrNull() is not { Object: var button })
                continue;
            if (!KeepPlaces || isOpening)
                button.SetActive(offer.IsAvailable || KeepPlaces && offer.IsExpected);
            if (KeepPlaces)
                button.Get<Button>()!.Interactable = offer.IsAvailable;
        }
        isOpening = false;
    }
}
