namespace Pavuro.Client.Ads;

/// <summary>The screen behind which advertisements run. Each mode has its own.</summary>
public interface IAdUIManager
{
    bool AdShowing { get; }

    /// <summary>Covers the game. False when there is nothing yet to cover.</summary>
    /// <param name="briefSeconds">How long a brief one takes, which stands where the player has just pressed; null for all others.</param>
    /// <param name="skip">The player doesn't want to wait any more.</param>
    /// <param name="gone">Told once when it has gone, whoever took it away.</param>
    bool Show(float? briefSeconds, Action skip, Action gone);

    /// <summary>As soon as nothing else lies over it that the player has to see to first.</summary>
    void Close();

    /// <summary>The player's buttons have gone, and a brief one that stood among them goes, too.</summary>
    void EndBrief();
}
