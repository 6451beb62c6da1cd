namespace Pavuro.Client.UI;

/// <summary>The root of the screens in edit mode.</summary>
public interface IEditModeUI
{
    /// <summary>The builder tries the world out.</summary>
    bool IsInPlayInEditMode { get; }

    event Action? EditModeChange;

    /// <summary>Things snap to whole cells.</summary>
    bool IsGridSnap { get; }
}
