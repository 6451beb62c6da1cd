namespace Pavuro.Foundation;

/// <summary>Locked, the mouse turns the view; free, it points at the interface.</summary>
public interface ILockCursorManager
{
    /// <summary>Told whether the cursor is locked now.</summary>
    Action<bool>? OnCursorLockChanged { get; set; }

    bool CursorLock { get; set; }

    bool CursorLockWithoutCallback { set; }
}
