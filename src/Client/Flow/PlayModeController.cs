using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens for those who play with their fingers: so far the controls. Lobby and display are being built here.</summary>
public sealed class PlayModeController : ModeControllerBase, IPlayModeUI
{
    public bool InLobbyState { get; set; }

    public override void Initialize()
    {
        base.Initialize();
        QBInputWrapper.SetInputMap(new MobileInputMap());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ResolutionManager.Init(Get<Canvas>()!);
        QBGameControllerTouch.RegisterPlayModeController(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        QBGameControllerTouch.UnregisterPlayModeController();
    }
}
