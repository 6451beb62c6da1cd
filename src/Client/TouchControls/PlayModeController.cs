/*
 * Switches the touch screen between menu and controls through InLobbyState, and forwards use icons
 * to the controls. OnCreate registers it as the game's play mode UI, and OnDestroy undoes that.
 * Initialize then selects touch input and opens the lobby.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Items;
using Pavuro.Client.UI;

namespace Pavuro.Client.TouchControls;

/// <summary>The root of the play screens for touch: the menu, which is also the lobby, or the controls.</summary>
public sealed class PlayModeController : ModeControllerBase, IAimingUI, ICanvasController
{
    bool inLobbyState = true;

    /// <summary>Raised with whether the player is in the lobby.</summary>
    public event Action<bool>? OnLobbyStateChange;

    public bool InLobbyState
    {
        get => inLobbyState;
        set
        {
            // The field and both views change before the event, so listeners already find the new
            // state. LeaveLobby runs last, after they have returned.
            inLobbyState = value;
            InGameMenu.SetActive(value);
            PlayModeControls.Object.SetActive(!value);
            OnLobbyStateChange?.Invoke(value);
            if (!value)
                LeaveLobby();
        }
    }

    public required PlayModeControlsBase PlayModeControls { get; set; }

    public required SceneObject InGameMenu { get; set; }

    public IGUICrossHair? CrossHair { get; private set; }

    public bool HasKeys => false;

    public override void Initialize()
    {
        base.Initialize();
        QBInputWrapper.SetInputMap(new MobileInputMap());
        // The field is already true, but the setter has no check for equal values, so this still
        // shows the menu, hides the controls and notifies listeners.
        InLobbyState = true;
    }

    public void ShowEUseIcon(ShowUseOption option, int woId) => PlayModeControls.ShowEUseIcon(option);

    public void HideEUseIcon() => PlayModeControls.HideEUseIcon();

    public void SetPixelPerfect(bool pixelPerfect) => Get<Canvas>()!.PixelPerfect = pixelPerfect;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The search includes inactive objects, since a crosshair may be hidden at this point.
        CrossHair = Object.GetBelow<IGUICrossHair>(includeInactive: true);
        ResolutionManager.Init(Get<Canvas>()!);
        QBGameControllerTouch.RegisterPlayModeController(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        QBGameControllerTouch.UnregisterPlayModeController();
    }
}
