using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    ModeControllerBase? modeController;

    /// <summary>The controller's own part of the frame, one subscriber among the others.</summary>
    public void UpdateControllerUpdate()
    {
        AsyncWWWManager.Update();
        if (Game is null)
            return;
        try
        {
            UpdateGame();
            AudioEventHandler.Update();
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
        if (!IsInitialized)
            return;
        Game?.LateUpdate();
        Game?.World?.WorldInventory?.LateUpdate();
        MainCameraManager.UpdateCamera();
    }

    /// <summary>The root of the present mode's screens, or none any more.</summary>
    protected static void Register(ModeControllerBase? controller)
    {
        if (instance == null)
            return;
        instance!.modeController = controller;
        // They may be built anew while the game runs.
        if (IsInitialized)
            controller.OrNone()?.Initialize();
    }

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

    void UpdateGame()
    {
        Game.Update();
        // The answer to the join may have ended the session.
        if (JoinState != QBJoinState.Playing || Game is null)
            return;
        if (!IsInitialized)
            Initialize();
        BackButtonManager.Update();
        AwayMonitor.Update();
    }

    /// <summary>The first frame in the world.</summary>
    void Initialize()
    {
        IsInitialized = true;
        MainCamera.OrNone()?.CamMaskMode = MaskMode.Default;
        modeController.OrNone()?.Initialize();
        LevelingManager.Initialize(LocalPlayer.ProfileID);
        MaterialLoader.OrNone()?.Initialize();
    }
}
