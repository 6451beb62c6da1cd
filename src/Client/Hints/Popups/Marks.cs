using Pavuro.Client.Onboarding;

namespace Pavuro.Client.Hints;

/// <summary>Shows nothing: is done as soon as it is its turn.</summary>
public class FirstTimeActivatableSetEventOnShow : FirstTimeActivatableElementBase
{
    bool setFirstTimeEvent;

    protected override void OnShow() => setFirstTimeEvent = true;

    protected override void Update()
    {
        if (!setFirstTimeEvent)
            return;
        setFirstTimeEvent = false;
        Complete();
    }
}

/// <summary>The same where a window may lie over it.</summary>
public sealed class FirstTimeEventSetActiveOnEnable : FirstTimeActivatableElementBase
{
    public override bool CanShow => true;

    protected override void OnShow() => Complete();
}

/// <summary>Whoever presses a button before he is told needs no hint for it.</summary>
public sealed class FirstTimeButtonClicked : FirstTimeEventHandler
{
    bool isReady, buttonHasBeenClicked;

    // The template names these.

    public Button? Button { get; set; }

    /// <summary>Done with the same click, if there is one.</summary>
    public FirstTimeActivatableElementBase? FirstTimeActivatableElementBase { get; set; }

    public void Clicked()
    {
        buttonHasBeenClicked = true;
        if (isReady)
            HandleFirstTimeEvent();
    }

    public void HandleFirstTimeEvent()
    {
        FirstTimeActivatableElementBase.OrNone()?.Complete();
        FirstTimeEventManager.Note(FirstTimeEvent);
        Destroy();
    }

    public void FirstTimeStateReceiver(FirstTimeState state, FirstTimeEvent happened)
    {
        isReady = true;
        if (state.HasFirstTimeEventOccured(FirstTimeEvent))
            Destroy();
        else if (buttonHasBeenClicked)
            HandleFirstTimeEvent();
    }

    protected override void Start()
    {
        Button!.Clicked += Clicked;
        FirstTimeEventManager.SubscribeToFirstTimeState(FirstTimeStateReceiver);
    }

    protected override void OnDestroy()
    {
        Button.OrNone()?.Clicked -= Clicked;
        FirstTimeEventManager.UnSubscribeToFirstTimeState(FirstTimeStateReceiver);
    }
}

/// <summary>The same for a key, as long as this is there to be seen.</summary>
public sealed class FirstTimeControlUsed : FirstTimeEventHandler
{
    public required PavuroControls Control { get; set; }

    protected override void Update()
    {
        if (QBInputWrapper.GetBooleanControlDown(Control))
            FirstTimeEventManager.Note(FirstTimeEvent);
    }
}
