namespace Pavuro.Client.UI;

/// <summary>The root of the screens in edit mode.</summary>
public interface IEditModeUI
{
    /// <summary>Whether the builder is playtesting the world.</summary>
    bool IsInPlayInEditMode { get; }

    event Action? EditModeChange;

    /// <summary>Whether objects snap to whole cells.</summary>
    bool IsGridSnap { get; }
}
