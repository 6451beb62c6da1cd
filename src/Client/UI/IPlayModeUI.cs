namespace Pavuro.Client.UI;

/// <summary>The root of the screens in play mode.</summary>
public interface IPlayModeUI
{
    /// <summary>The lobby lies over the world: the player neither moves nor acts. Set it to lead him out, or back.</summary>
    bool InLobbyState { get; set; }

    /// <summary>Something can be used here.</summary>
    /// <param name="option">What it takes, and whether the player has it.</param>
    void ShowEUseIcon(ShowUseOption option, int woId);

    void HideEUseIcon();

    /// <summary>The player has keys, and reads which one does what.</summary>
    bool HasKeys => true;
}

/// <summary>Found above any part of a mode's screens: keeps their edges to whole pixels, or lets them glide.</summary>
public interface ICanvasController
{
    void SetPixelPerfect(bool pixelPerfect);
}

/// <summary>Found above any part of a mode's screens: shows or hides the frames a second.</summary>
public interface IToggleFps
{
    void ToggleFps();
}

/// <summary>Found above any part of the screens of play: the builder has tried his world out.</summary>
public interface ILeaveEditPlayModeHandler
{
    void LeaveEditPlayMode();
}
