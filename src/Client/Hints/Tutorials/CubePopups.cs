using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>Asks for something to be done with cubes, and is done when that was. Sits on the tools for it.</summary>
public abstract class FirstTimeActivatableCubeTask : FirstTimeActivatablePopupParentToSceneObject
{
    CubeModelingStateMachine? machine;

    /// <summary>The template names it. Each of these counts.</summary>
    public List<EditCubeChange> CubeChangesToCheck { get; set; } = [];

    protected CubeModelingStateMachine? Machine => FindAbove<DesktopCubeModelingController>()?.Machine;

    /// <param name="cubes">So many has the model now.</param>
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
        // What is pulled out of its cell goes on in a new cube: pulled it is all the same.
        OnCubeChanged(cubes, change != EditCubeChange.CubeAdded ? change : machine!.CurrentlyHeld switch
        {
            HoverType.Face => EditCubeChange.FaceMoved,
            HoverType.Edge => EditCubeChange.EdgeMoved,
            HoverType.Corner => EditCubeChange.VertexMoved,
            _ => change,
        });
}

/// <summary>Explains one gesture, and stays until he has made it.</summary>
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
        Popup.OrNone()?.IsAchieved = true;
        Complete();
    }
}

/// <summary>Counts until he has done it often enough.</summary>
public sealed class FirstTimeActivatablePointerWaitForCubeTool : FirstTimeActivatableCubeTask
{
    int currentChangeCount;

    // The template names these.

    /// <summary>The model is to have so many cubes, however they came there.</summary>
    public bool CheckCubeCount { get; set; }

    public int NumberOfChangesBeforePointer { get; set; }

    /// <summary>What he does before he is told counts, too.</summary>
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
        (Popup as FirstTimeEventPopupWithProgress).OrNone()?.SetProgress(count, NumberOfChangesBeforePointer);
        if (count < NumberOfChangesBeforePointer)
            return;
        Popup.OrNone()?.IsAchieved = true;
        Complete();
    }
}

/// <summary>The two answers to the offer to practise.</summary>
public sealed class CubeTutorialInvitation : Component
{
    public required Button Accept { get; set; }

    public required Button Decline { get; set; }
}

/// <summary>Invites him to learn how to shape cubes. Who knows it already is spared all of it.</summary>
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

    /// <summary>He declines for good. The button stays: he may want to practise later.</summary>
    void OnSkipPressed() => FindAbove<IFirstTimeElementActivator>()?.SkipFirstTimeEvent(FirstTimeEvent.BM_CubeTutorialDone, this);
}
