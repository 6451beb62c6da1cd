namespace Pavuro.Foundation;

/// <summary>The cursor in the modes that are played in the world. It comes free when the window goes to the background.</summary>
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

    // The engine tells only of real changes, and of those that come from outside too.
    protected override void OnEnable() => Input.CursorLockChanged += Notify;

    protected override void OnDisable() => Input.CursorLockChanged -= Notify;

    // Whoever comes to build next needs his pointer.
    protected override void OnDestroy() => Input.CursorLocked = false;

    void Notify(bool locked) => OnCursorLockChanged?.Invoke(locked);
}

/// <summary>Locked, the mouse turns the view; free, it points at the interface.</summary>
public interface ILockCursorManager
{
    /// <summary>Told whether the cursor is locked now.</summary>
    Action<bool>? OnCursorLockChanged { get; set; }

    bool CursorLock { get; set; }

    bool CursorLockWithoutCallback { set; }
}
