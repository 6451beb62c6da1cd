using Pavuro.Client.Flow;

namespace Pavuro.Client.Editor;

/// <summary>The root of the screens in edit mode. So far they only exist; building and trying out are being built here.</summary>
public sealed class DesktopEditModeController : ModeControllerBase, ITryOutWorlds
{
    DesktopPlayModeController? playModeController;

    public event Action? PlayInEditorChanged;

    public bool PlayInEditor
    {
        get => SessionState.TriesWorldOut;
        private set
        {
            if (SessionState.TriesWorldOut == value)
                return;
            SessionState.TriesWorldOut = value;
            PlayInEditorChanged?.Invoke();
        }
    }

    public bool IsGridSnap { get; set; } = true;

    public void RegisterPlayModeController(DesktopPlayModeController controller)
    {
        playModeController = controller;
        controller.Object.SetActive(PlayInEditor);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        QBGameControllerDesktop.RegisterEditModeController(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        PlayInEditor = false;
        QBGameControllerDesktop.UnregisterEditModeController();
    }
}
