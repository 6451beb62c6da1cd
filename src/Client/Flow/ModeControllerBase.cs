using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root of a mode's screens. They are all on its UI stack, and appear when the player is in the world.</summary>
public abstract class ModeControllerBase : Component, IToggleFps
{
    /// <summary>Clicks so soon after the window gets the focus only activate the window.</summary>
    const double FocusSeconds = 0.25;

    SceneObject? fpsCounter;
    double focusedAt = double.NegativeInfinity;

    /// <summary>Whether the click that activated the window is still held.</summary>
    bool isActivating;

    // Set in the same way for all modes, when their screens are complete.

    public UIStack UIStack { get; set; } = null!;

    /// <summary>Always visible, behind all windows.</summary>
    public SceneObject StackBottom { get; set; } = null!;

    /// <summary>Shows the frames per second.</summary>
    public SceneObject FpsCounterTemplate { get; set; } = null!;

    public void ToggleFps()
    {
        if (fpsCounter.OrNull() is { } shown)
            shown.Destroy();
        fpsCounter = fpsCounter.OrNull() is null ? FpsCounterTemplate.Copy(Object) : null;
    }

    /// <summary>Called every frame.</summary>
    protected void HandleFpsShortcut()
    {
        // Players who type 98 quickly press the second key before they release the first.
        if (InputField.Active is null && QBInputWrapper.DebugGetKey(Key.Digit8) && QBInputWrapper.DebugGetKeyUp(Key.Digit9))
            ToggleFps();
    }

    /// <summary>Called every frame. Open windows suppress these keys, but hints don't.</summary>
    protected void HandleScreenShortcuts()
    {
        if (UIStack.TakesPointer)
            return;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.ToggleHD))
            PictureQuality.Toggle();
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.ToggleFullScreen))
            FullScreenController.FullScreen = !FullScreenController.FullScreen;
    }

    /// <summary>
    /// Called every frame by editors, where the click would change something. Returns true from the press to the release of that click.
    /// </summary>
    protected bool IgnoreActivatingClick()
    {
        bool wasActivating = isActivating;
        isActivating = Input.WentDown(Key.MouseLeft) ? Time.Real - focusedAt < FocusSeconds : isActivating && Input.IsHeld(Key.MouseLeft);
        if (isActivating)
            QBInputWrapper.SuppressAllInput();
        return isActivating || wasActivating;
    }

    /// <summary>Called in the first frame in the world.</summary>
    public virtual void Initialize()
    {
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerBase.MainCameraManager.Init();
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) + HideUI);
    }

    /// <summary>Called when the player enters the world, or continues after a pause.</summary>
    internal static void LeaveLobby()
    {
        if (!FirstTimePressPlayController.HaveBeenPressed)
            FirstTimePressPlayController.OnFirstTimePlayIsPressed();
        if (QBGameControllerBase.LocalPlayer.IsHidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    protected override void OnCreate()
    {
        Input.FocusChanged += OnFocusChanged;
        UIStack.Push(StackBottom, UIPushOption.None, null, UIGroupFlags.StackBottom);
        if (QBGameControllerBase.LocalPlayerOrNull is { IsReady: true })
            UIStack.SetStackReady();
        else
            QBGameControllerBase.OnFirstFrameUpdateActorReady += SetUIReady;
    }

    protected override void OnDestroy()
    {
        Input.FocusChanged -= OnFocusChanged;
        QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) - HideUI);
    }

    /// <summary>For screenshots of the world. Nothing shows the UI again.</summary>
    void HideUI() => Object.SetActive(false);

    void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus)
            focusedAt = Time.Real;
    }

    void SetUIReady()
    {
        QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;
        UIStack.SetStackReady();
    }
}
