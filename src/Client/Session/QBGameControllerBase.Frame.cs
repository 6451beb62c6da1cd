/*
 * Runs the client's work for each frame. Update calls UpdateController, where OnCreate has
 * registered this controller, and so reaches UpdateControllerUpdate: first web requests, then the
 * session, then Enter. LateUpdate reaches the areas only once Enter has set IsInitialized.
 */
namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>Called every frame, like all subscribers.</summary>
    public void UpdateControllerUpdate()
    {
        // Comes before the check because session data is requested while there is no game yet.
        AsyncWWWManager.Update();
        if (GameOrNull is null)
            return;
        try
        {
            Game.Update();
            // The response to the join may have ended the session.
            if (JoinState == QBJoinState.Playing && GameOrNull is not null && !IsInitialized)
                Enter();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception in Update: {exception}");
        }
    }

    protected sealed override void FixedUpdate() => UpdateController.FixedUpdate();

    protected sealed override void Update()
    {
        UpdateController.Update();
        if (Input.IsHeld(Key.Digit7) && Input.WentUp(Key.Digit9))
            ToggleLogging();
    }

    protected override void LateUpdate()
    {
        UpdateController.LateUpdate();
        if (!IsInitialized || GameOrNull is null)
            return;
        foreach (var area in PresentAreas)
            area.LateUpdate();
    }

    /// <summary>
    /// The message is written while the filter is Log, so after enabling but before disabling.
    /// Other filters stay unchanged.
    /// </summary>
    static void ToggleLogging()
    {
        if (Log.Filter == LogType.Warning)
        {
            Log.Filter = LogType.Log;
            Log.Info("Enabling logging!");
        }
        else if (Log.Filter == LogType.Log)
        {
            Log.Info("Disabling logging!");
            Log.Filter = LogType.Warning;
        }
    }

    /// <summary>The first frame in the world.</summary>
    static void Enter()
    {
        // Set before the areas run, so an exception in one of them doesn't make the next frame
        // enter again.
        IsInitialized = true;
        foreach (var area in PresentAreas)
            area.OnEntered();
    }
}
