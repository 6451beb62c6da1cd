namespace Pavuro.Client.Ads;

/// <summary>The screen that covers the game during ads. Each mode has its own.</summary>
public interface IAdUIManager
{
    bool AdShowing { get; }

    /// <summary>Covers the game. Returns false if the screens aren't ready yet.</summary>
    /// <param name="briefSeconds">The duration of a brief ad, which is shown in the position where the player has just pressed a button.
    /// Null for all others.</param>
    /// <param name="skip">Called if the player skips the ad.</param>
    /// <param name="gone">Called once when the screen was closed, for any reason.</param>
    bool Show(float? briefSeconds, Action skip, Action gone);

    /// <summary>Closes the screen as soon as no other window above it waits for the player.</summary>
    void Close();

    /// <summary>Closes a brief ad, because the buttons next to it were removed.</summary>
    void EndBrief();
}
