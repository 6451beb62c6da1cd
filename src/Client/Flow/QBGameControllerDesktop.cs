/*
 * Turns the input system's focus reports into two events, raised only when the reported state
 * differs from the last one. Their listeners live in an object kept in the session state, and the
 * static properties hand them out by reference so that callers change the stored lists themselves.
 * This object listens to the input from its creation until its destruction.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root object of the client for keyboard and mouse.</summary>
public sealed partial class QBGameControllerDesktop : QBGameControllerBase
{
    /// <summary>
    /// Starts as true, so a first report that the window has focus raises nothing.
    /// </summary>
    bool applicationHasFocus = true;

    /// <summary>The game's window lost or regained focus.</summary>
    public static ref Listeners<Action> OnApplicationLostFocus => ref SessionState.Get<PerSession>().FocusLost;

    /// <inheritdoc cref="OnApplicationLostFocus"/>
    public static ref Listeners<Action> OnApplicationRegainedFocus => ref SessionState.Get<PerSession>().FocusRegained;

    /// <summary>Null while no screens of play mode exist.</summary>
    public static ILockCursorManager? LockCursorManager => SessionState.Find<ILockCursorManager>();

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
    }

    void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus == applicationHasFocus)
            return;
        // Stored before the listeners run, so the same report arriving during their calls is
        // ignored.
        applicationHasFocus = hasFocus;
        (hasFocus ? OnApplicationRegainedFocus : OnApplicationLostFocus).All?.Invoke();
    }

    sealed class PerSession
    {
        public Listeners<Action> FocusLost, FocusRegained;
    }
}
