namespace Pavuro.Client.Hints;

/// <summary>Leads builders into their world. Completed when they return from there.</summary>
public sealed class FirstTimeActivatableButtonPointerEnterEditMode : FirstTimeActivatablePointer
{
    bool shouldBeDelayedDestroyed;

    public Button? Button { get; set; }

    /// <summary>Clicked is also raised by keys.</summary>
    protected override void OnCreate() => Button!.Clicked += () => shouldBeDelayedDestroyed = true;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (shouldBeDelayedDestroyed)
            Complete();
    }
}

/// <summary>Explains how to end a playtest.</summary>
public sealed class FirstTimeActivatableExitPlayInEditPointer : FirstTimeActivatableButtonPointer
{
    float currentTime;

    public required SceneObject LeavePlayInEdit { get; set; }

    /// <summary>Seconds during which input is ignored, because it started the playtest.</summary>
    public float TimeBeforeActive { get; set; } = 0.3f;

    public override bool CanShow => LeavePlayInEdit.IsActive && currentTime >= TimeBeforeActive && base.CanShow;

    protected override void OnEnable()
    {
        base.OnEnable();
        currentTime = 0;
    }

    protected override void Update() => currentTime += Time.Delta;
}

/// <summary>The same hint in the menu. Stays until the menu closes.</summary>
public sealed class FirstTimeActivatableExitPlayInEditPopup : FirstTimeActivatableMessage
{
    bool setFirstTimeEventOnEnable;

    /// <summary>In English. Set by the template.</summary>
    public string MessageText { get; set; } = "";

    protected override void OnShow()
    {
        base.OnShow();
        Message!.SetText(TM._(MessageText));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (setFirstTimeEventOnEnable)
            Complete();
    }

    protected override void OnDisable()
    {
        setFirstTimeEventOnEnable |= IsVisible;
        base.OnDisable();
    }
}
