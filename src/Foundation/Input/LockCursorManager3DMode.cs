namespace Pavuro.Foundation;

/// <summary>
/// Locks the cursor in modes that are played in the world. The cursor is released when the window goes to the background, unless the player
/// is typing.
/// </summary>
public sealed class LockCursorManager3DMode : Component, ILockCursorManager
{
    public Action<bool>? OnCursorLockChanged { get; set; }

    public bool CursorLock
    {
        get => Input.CursorLocked;
        set
        {
            Log.Info($"Cursor locked: {value}");
            Input.CursorLocked = value;
        }
    }

    public bool CursorLockWithoutCallback
    {
        set => Input.SetCursorLocked(value, notify: false);
    }

    // The engine only reports real changes, including those from outside the game.
    protected override void OnEnable() => Input.CursorLockChanged += Notify;

    protected override void OnDisable() => Input.CursorLockChanged -= Notify;

    // Builders need the pointer if they join next.
    protected override void OnDestroy() => Input.CursorLocked = false;

    void Notify(bool locked) => OnCursorLockChanged?.Invoke(locked);
}

/// <summary>Locks the cursor, so that the mouse turns the view, or frees it to point at the interface.</summary>
public interface ILockCursorManager
{
    /// <summary>Called with whether the cursor is locked now.</summary>
    Action<bool>? OnCursorLockChanged { get; set; }

    bool CursorLock { get; set; }

    bool CursorLockWithoutCallback { set; }
}
