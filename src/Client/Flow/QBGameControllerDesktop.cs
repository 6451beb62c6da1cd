using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root object of the client that is played with keyboard and mouse.</summary>
public sealed partial class QBGameControllerDesktop : QBGameControllerBase
{
    bool applicationHasFocus = true;

    /// <summary>Another window came to the front, or ours came back.</summary>
    public static event Action? OnApplicationLostFocus, OnApplicationRegainedFocus;

    /// <summary>Null while no screens of play mode exist.</summary>
    public static ILockCursorManager? LockCursorManager { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        Input.FocusChanged += OnFocusChanged;
    }

    protected override void Start() => InitStandAlone();

    protected override void LateUpdate()
    {
        base.LateUpdate();
        FullScreenController.LateUpdate();
    }

    protected override void OnDestroy()
    {
        Input.FocusChanged -= OnFocusChanged;
        base.OnDestroy();
        OnApplicationLostFocus = OnApplicationRegainedFocus = null;
        LockCursorManager = null;
    }

    void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus == applicationHasFocus)
            return;
        applicationHasFocus = hasFocus;
        (hasFocus ? OnApplicationRegainedFocus : OnApplicationLostFocus)?.Invoke();
    }
}
