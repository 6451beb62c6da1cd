namespace Pavuro.Client.UI;

/// <summary>The root of the screens in play mode.</summary>
public interface IPlayModeUI
{
    /// <summary>
    /// Whether the lobby is open over the world, so that the player can neither move nor act. Setting it opens or closes the lobby.
    /// </summary>
    bool InLobbyState { get; set; }

    /// <summary>Shows that an object can be used.</summary>
    /// <param name="option">The requirements for using it, and whether the player meets them.</param>
    void ShowEUseIcon(ShowUseOption option, int woId);

    void HideEUseIcon();

    /// <summary>Whether the player has a keyboard and should see key names.</summary>
    bool HasKeys => true;
}

/// <summary>Found above any element of a mode's screens: aligns their edges to whole pixels, or lets them move smoothly.</summary>
public interface ICanvasController
{
    void SetPixelPerfect(bool pixelPerfect);
}

/// <summary>Found above any element of a mode's screens: shows or hides the frame rate.</summary>
public interface IToggleFps
{
    void ToggleFps();
}

/// <summary>Found above any element of the play mode's screens: ends a builder's playtest.</summary>
public interface ILeaveEditPlayModeHandler
{
    void LeaveEditPlayMode();
}
