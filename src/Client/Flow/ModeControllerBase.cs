using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens of one mode: they all hang on its stack, and appear once the player is in the world.</summary>
public abstract class ModeControllerBase : Component
{
    // The scene names these.

    public UIStack? UIStack { get; set; }

    /// <summary>What is always there, behind all windows.</summary>
    public SceneObject? StackBottom { get; set; }

    /// <summary>In the first frame in the world.</summary>
    public virtual void Initialize()
    {
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerBase.MainCameraManager.Init();
    }

    protected override void OnCreate()
    {
        UIStack!.Push(StackBottom!, UIPushOption.None, null, UIGroupFlags.StackBottom);
        if (QBGameControllerBase.LocalPlayer is { IsReady: true })
            UIStack.SetStackReady();
        else
            QBGameControllerBase.OnFirstFrameUpdateActorReady += SetUIReady;
    }

    protected override void OnDestroy() => QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;

    void SetUIReady()
    {
        QBGameControllerBase.OnFirstFrameUpdateActorReady -= SetUIReady;
        UIStack!.SetStackReady();
    }
}
