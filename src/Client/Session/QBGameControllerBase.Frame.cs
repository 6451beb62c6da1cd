namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>The controller's own part of the frame, one subscriber among the others.</summary>
    public void UpdateControllerUpdate()
    {
        AsyncWWWManager.Update();
        if (Game is null)
            return;
        try
        {
            UpdateGame();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception in Update: {exception}");
        }
    }

    protected sealed override void FixedUpdate() => UpdateController.FixedUpdate();

    protected override void Update() => UpdateController.Update();

    protected override void LateUpdate()
    {
        UpdateController.LateUpdate();
        if (IsInitialized)
            Game?.World?.WorldInventory?.LateUpdate();
    }

    /// <summary>Every frame in the world.</summary>
    protected virtual void UpdateInternal()
    {
        IsInitialized = true;
        BackButtonManager.Update();
    }

    void UpdateGame()
    {
        Game.Update();
        if (JoinState != QBJoinState.Playing)
            return;
        UpdateInternal();
        AwayMonitor.Update();
    }
}
