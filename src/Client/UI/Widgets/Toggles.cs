namespace Pavuro.Client.UI;

/// <summary>
/// A button that shows whether a setting is on. It asks a <see cref="ToggleHandler"/> to change the setting, and then shows the actual
/// state.
/// </summary>
public abstract class ToggleStatHandlerBase : Component
{
    bool waitingForToggleCallback, toggleState;

    // Set by the template.

    public Button? Button { get; set; }

    public required ToggleHandler ToggleHandler { get; set; }

    public bool ToggleState
    {
        get => toggleState;
        set
        {
            if (waitingForToggleCallback)
                Log.Error("Overriding toggle state while waiting for callback. This is undefined behaviour");
            toggleState = value;
            UpdateToggleState();
        }
    }

    public void Toggle()
    {
        if (waitingForToggleCallback)
            return;
        waitingForToggleCallback = true;
        ToggleHandler.ExecuteToggleState(!toggleState, ToggleCallback);
    }

    public void ToggleCallback(bool state)
    {
        toggleState = state;
        UpdateToggleState();
        waitingForToggleCallback = false;
    }

    /// <summary>Shows the current state.</summary>
    public abstract void UpdateToggleState();

    protected override void Start()
    {
        Button = Button.OrNull() ?? Get<Button>();
        UpdateToggleState();
        Button!.Clicked += Toggle;
    }
}

/// <summary>Shows a different image when it is on.</summary>
public sealed class ToggleStateHandler : ToggleStatHandlerBase
{
    public required Image Image { get; set; }

    public required Sprite ToggleOn { get; set; }

    public required Sprite ToggleOff { get; set; }

    public override void UpdateToggleState() => Image.Sprite = ToggleState ? ToggleOn : ToggleOff;
}

/// <summary>Is transparent when it is off.</summary>
public sealed class ToggleStateHandlerTransparent : ToggleStatHandlerBase
{
    public required Image Image { get; set; }

    public float Toggled { get; set; } = 1;

    public float NotToggled { get; set; } = 0.3f;

    public override void UpdateToggleState() => Image.Color = Image.Color.WithAlpha(ToggleState ? Toggled : NotToggled);
}

/// <summary>Switches a setting on or off.</summary>
public abstract class ToggleHandler : Component
{
    /// <param name="answer">Called with the actual state, immediately or later.</param>
    public abstract void ExecuteToggleState(bool wanted, Action<bool> answer);
}

public sealed class FullscreenToggleExecute : ToggleHandler
{
    /// <summary>Shows the state after the screen has switched.</summary>
    public ToggleStatHandlerBase? ToggleStateHandler { get; set; }

    public override void ExecuteToggleState(bool wanted, Action<bool> answer)
    {
        if (!FullScreenController.AllowFullscreenChange)
        {
            FindAbove<IModalPopupCreator>()?.Create(
                TM._("Fullscreen is not supported in \nInternet Explorer version 8+.\n\nPlease use another browser\n to use fullscreen."),
                TM._("Error"));
            return;
        }
        answer(!wanted);
        FullScreenController.FullScreen = wanted;
    }

    protected override void OnCreate()
    {
        ToggleStateHandler!.ToggleState = Window.FullScreen;
        FullScreenController.OnFullScreenChange += FullscreenChanged;
    }

    protected override void OnDestroy() => FullScreenController.OnFullScreenChange -= FullscreenChanged;

    void FullscreenChanged(bool isFullScreen) => ToggleStateHandler!.ToggleState = isFullScreen;
}
