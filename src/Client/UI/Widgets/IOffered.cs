namespace Pavuro.Client.UI;

/// <summary>
/// Sits on a button of the lobby or of the menu over the paused game that leads somewhere only at times. Otherwise it leaves no gap.
/// </summary>
public interface IOffered
{
    bool IsOffered { get; }

    /// <summary>It may be offered at any moment: where places are kept, it has its own from the start.</summary>
    bool IsExpected => false;
}

/// <summary>Of the buttons below it that say when they are offered it shows no others.</summary>
public sealed class OfferedButtons : Component
{
    List<IOffered> offers = [];
    bool isOpening;

    /// <summary>
    /// Nothing moves while the player aims at it: those that are there when he comes stay until he goes, though he may not press them, and
    /// others wait for the next time.
    /// </summary>
    public bool KeepPlaces { get; set; }

    protected override void OnCreate() => offers = Object.GetAllBelow<IOffered>(includeInactive: true);

    protected override void OnEnable() => isOpening = true;

    protected override void Update()
    {
        foreach (var offer in offers)
        {
            if ((offer as Component).OrNone() is not { Object: var button })
                continue;
            if (!KeepPlaces || isOpening)
                button.SetActive(offer.IsOffered || KeepPlaces && offer.IsExpected);
            if (KeepPlaces)
                button.Get<Button>()!.Interactable = offer.IsOffered;
        }
        isOpening = false;
    }
}
