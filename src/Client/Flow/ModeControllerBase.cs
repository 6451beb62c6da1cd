using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens of one mode: they all hang on its stack, and appear once the player is in the world.</summary>
public abstract class ModeControllerBase : Component, IToggleFps
{
    SceneObject? fpsCounter;

    // All modes get these in the same way, when their screens are whole.

    public UIStack UIStack { get; set; } = null!;

    /// <summary>What is always there, behind all windows.</summary>
    public SceneObject StackBottom { get; set; } = null!;

    /// <summary>Shows the frames a second.</summary>
    public SceneObject FpsCounterTemplate { get; set; } = null!;

    public void ToggleFps()
    {
        if (fpsCounter.OrNone() is { } shown)
            shown.Destroy();
        fpsCounter = fpsCounter.OrNone() is null ? FpsCounterTemplate.Copy(Object) : null;
    }

    /// <summary>In every frame.</summary>
    protected void HandleFpsShortcut()
    {
        if (QBInputWrapper.DebugGetKey(Key.Digit8) && QBInputWrapper.DebugGetKeyUp(Key.Digit9))
            ToggleFps();
    }

    /// <summary>In every frame. Open windows keep these keys for themselves.</summary>
    protected void HandleScreenShortcuts()
    {
        if (!UIStack.IsStackEmpty)
            return;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.ToggleHD))
            PictureQuality.Toggle();
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.ToggleFullScreen))
            FullScreenController.FullScreen = !FullScreenController.FullScreen;
    }

    /// <summary>In the first frame in the world.</summary>
    public virtual void Initialize()
    {
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerBase.MainCameraManager.Init();
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) + HideUI);
    }

    /// <summary>The player goes into the world. Who only had a look at the menu goes on as he was.</summary>
    internal static void LeaveLobby()
    {
        if (!FirstTimePressPlayController.HaveBeenPressed)
            FirstTimePressPlayController.OnFirstTimePlayIsPressed();
        if (QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.Value == SpawnRoleModeType.Hidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    protected override void OnCreate()
    {
        UIStack.Push(StackBottom, UIPushOption.None, null, UIGroupFlags.StackBottom);
        if (QBGameControllerBase.LocalPlayerOrNone is { IsReady: true })
            UIStack.SetStackReady();
        else
            QBGameControllerBase.OnFirstFrameUpdateActorReady += SetUIReady;
    }

    protected override void OnDestroy()
    {
        QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) - HideUI);
    }

    /// <summary>For pictures of the world alone: nothing shows them again.</summary>
    void HideUI() => Object.SetActive(false);

    void SetUIReady()
    {
        QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;
        UIStack.SetStackReady();
    }
}
