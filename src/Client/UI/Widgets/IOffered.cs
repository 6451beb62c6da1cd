namespace Pavuro.Client.UI;

/// <summary>
/// Sits on a button of the lobby or of the menu over the paused game that leads somewhere only at times. Otherwise it leaves no gap.
/// </summary>
public interface IOffered
{
    bool IsOffered { get; }
}

/// <summary>Of the buttons below it that say when they are offered it shows no others.</summary>
public sealed class OfferedButtons : Component
{
    List<IOffered> offers = [];

    protected override void OnCreate() => offers = Object.GetAllBelow<IOffered>(includeInactive: true);

    protected override void Update()
    {
        foreach (var offer in offers)
            (offer as Component).OrNone()?.Object.SetActive(offer.IsOffered);
    }
}
