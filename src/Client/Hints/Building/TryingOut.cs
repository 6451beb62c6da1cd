namespace Pavuro.Client.Hints;

/// <summary>Leads a builder into his own world, and is done when he has come back from there.</summary>
public sealed class FirstTimeActivatableButtonPointerEnterEditMode : FirstTimeActivatablePointer
{
    bool shouldBeDelayedDestroyed;

    public Button? Button { get; set; }

    /// <summary>Keys press it, too.</summary>
    protected override void OnCreate() => Button!.Clicked += () => shouldBeDelayedDestroyed = true;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (shouldBeDelayedDestroyed)
            Complete();
    }
}

/// <summary>Tells who tries his world out how he gets back.</summary>
public sealed class FirstTimeActivatableExitPlayInEditPointer : FirstTimeActivatableButtonPointer
{
    float currentTime;

    public required SceneObject LeavePlayInEdit { get; set; }

    /// <summary>The press that has led him here doesn't count.</summary>
    public float TimeBeforeActive { get; set; } = 0.3f;

    public override bool CanShow => LeavePlayInEdit.IsActive && currentTime >= TimeBeforeActive && base.CanShow;

    protected override void OnEnable()
    {
        base.OnEnable();
        currentTime = 0;
    }

    protected override void Update() => currentTime += Time.Delta;
}

/// <summary>The same in the menu. It stays until that closes.</summary>
public sealed class FirstTimeActivatableExitPlayInEditPopup : FirstTimeActivatableMessage
{
    bool setFirstTimeEventOnEnable;

    /// <summary>In English. The template names it.</summary>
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
