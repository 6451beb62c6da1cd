using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>A task for the cube tools, which is completed when the player has done it. Part of these tools.</summary>
public abstract class FirstTimeActivatableCubeTask : FirstTimeActivatablePopupParentToSceneObject
{
    CubeModelingStateMachine? machine;

    /// <summary>Changes that count for the task. Set by the template.</summary>
    public List<EditCubeChange> CubeChangesToCheck { get; set; } = [];

    protected CubeModelingStateMachine? Machine => FindAbove<DesktopCubeModelingController>()?.Machine;

    /// <param name="cubes">The model's current number of cubes.</param>
    protected abstract void OnCubeChanged(int cubes, EditCubeChange change);

    protected void Listen()
    {
        StopListening();
        machine = Machine;
        machine?.OnEditCubeChange += OnEditCubeChange;
    }

    protected override void OnHide()
    {
        base.OnHide();
        StopListening();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        StopListening();
    }

    void StopListening()
    {
        machine?.OnEditCubeChange -= OnEditCubeChange;
        machine = null;
    }

    void OnEditCubeChange(int cubes, EditCubeChange change) =>
        // Parts that are dragged out of their cell continue in a new cube. That still counts as dragging.
        OnCubeChanged(cubes, change != EditCubeChange.CubeAdded ? change : machine!.CurrentlyHeld switch
        {
            HoverType.Face => EditCubeChange.FaceMoved,
            HoverType.Edge => EditCubeChange.EdgeMoved,
            HoverType.Corner => EditCubeChange.VertexMoved,
            _ => change,
        });
}

/// <summary>Explains one kind of change, and stays until the player has made it.</summary>
public sealed class FirstTimeActivatableEditToolPopup : FirstTimeActivatableCubeTask
{
    protected override void OnShow()
    {
        base.OnShow();
        Listen();
    }

    protected override void OnCubeChanged(int cubes, EditCubeChange change)
    {
        if (!CubeChangesToCheck.Contains(change))
            return;
        Popup.OrNull()?.IsAchieved = true;
        Complete();
    }
}

/// <summary>Counts changes until the player has made enough.</summary>
public sealed class FirstTimeActivatablePointerWaitForCubeTool : FirstTimeActivatableCubeTask
{
    int currentChangeCount;

    // Set by the template.

    /// <summary>Whether the model must have the given number of cubes, no matter how they were added.</summary>
    public bool CheckCubeCount { get; set; }

    public int NumberOfChangesBeforePointer { get; set; }

    /// <summary>Counts changes even before the task is visible.</summary>
    protected override void OnActivate()
    {
        Listen();
        if (CheckCubeCount)
            currentChangeCount = Machine?.TargetCubeModel?.CubeCount ?? 0;
    }

    protected override void OnShow()
    {
        base.OnShow();
        ShowProgress();
    }

    /// <summary>The practice cube can be reset after the task has appeared, which isn't a change by the player.</summary>
    protected override void Update()
    {
        if (!IsVisible || !CheckCubeCount || Machine?.TargetCubeModel is not { } model || model.CubeCount == currentChangeCount)
            return;
        currentChangeCount = model.CubeCount;
        ShowProgress();
    }

    protected override void OnCubeChanged(int cubes, EditCubeChange change)
    {
        if (CheckCubeCount)
            currentChangeCount = cubes;
        else if (CubeChangesToCheck.Contains(change))
            currentChangeCount++;
        if (IsVisible)
            ShowProgress();
    }

    void ShowProgress()
    {
        int count = Math.Min(currentChangeCount, NumberOfChangesBeforePointer);
        (Popup as FirstTimeEventPopupWithProgress).OrNull()?.SetProgress(count, NumberOfChangesBeforePointer);
        if (count < NumberOfChangesBeforePointer)
            return;
        Popup.OrNull()?.IsAchieved = true;
        Complete();
    }
}

/// <summary>The two responses to the invitation to the tutorial.</summary>
public sealed class CubeTutorialInvitation : Component
{
    public required Button Accept { get; set; }

    public required Button Decline { get; set; }
}

/// <summary>Invites the player to the cube tutorial, unless they have already completed it.</summary>
public sealed class FirstTimeActivatableCubeTutorialPointer : FirstTimeActivatableButtonPointer
{
    public override bool CanShow => !FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_CubeTutorialDone) && base.CanShow;

    protected override void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        var invitation = button.Get<CubeTutorialInvitation>()!;
        invitation.Accept.Clicked += Button!.Click;
        invitation.Decline.Clicked += OnSkipPressed;
        bubbles.AddElement(id, button);
    }

    /// <summary>The invitation doesn't return, but the button stays, so the player can start the tutorial later.</summary>
    void OnSkipPressed() => FindAbove<IFirstTimeElementActivator>()?.SkipFirstTimeEvent(FirstTimeEvent.BM_CubeTutorialDone, this);
}
