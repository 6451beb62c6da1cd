using Pavuro.Client.Onboarding;

namespace Pavuro.Client.Hints;

/// <summary>Shows nothing: it is completed as soon as it is selected.</summary>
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

/// <summary>Players who have already opened a screen don't need a hint that leads there.</summary>
public sealed class FirstTimeEventSetActiveOnEnable : FirstTimeEventHandler
{
    protected override void OnEnable() => FirstTimeEventManager.Note(FirstTimeEvent);
}

/// <summary>Players who have already pressed a button don't need a hint for it.</summary>
public sealed class FirstTimeButtonClicked : FirstTimeEventHandler
{
    bool isReady, buttonHasBeenClicked;

    // Set by the template.

    public Button? Button { get; set; }

    /// <summary>An optional hint that is completed with the same click.</summary>
    public FirstTimeActivatableElementBase? FirstTimeActivatableElementBase { get; set; }

    public void Clicked()
    {
        buttonHasBeenClicked = true;
        if (isReady)
            HandleFirstTimeEvent();
    }

    public void HandleFirstTimeEvent()
    {
        FirstTimeActivatableElementBase.OrNull()?.Complete();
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
        Button.OrNull()?.Clicked -= Clicked;
        FirstTimeEventManager.UnSubscribeToFirstTimeState(FirstTimeStateReceiver);
    }
}

/// <summary>The same for a key, while this object is visible.</summary>
public sealed class FirstTimeControlUsed : FirstTimeEventHandler
{
    public required PavuroControls Control { get; set; }

    protected override void Update()
    {
        if (QBInputWrapper.GetBooleanControlDown(Control))
            FirstTimeEventManager.Note(FirstTimeEvent);
    }
}
