namespace Pavuro.Client.Session;

/// <summary>The root of the screens in edit mode.</summary>
public interface IEditModeUI
{
    /// <summary>The builder tries the world out.</summary>
    bool PlayInEditor { get; }

    event Action? PlayInEditorChanged;

    /// <summary>Things snap to whole cells.</summary>
    bool IsGridSnap { get; }
}
