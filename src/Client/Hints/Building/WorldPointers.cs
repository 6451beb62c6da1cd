using Pavuro.Client.Avatar;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Wardrobe;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>Speaks of something in the world, as long as that is to be seen.</summary>
public abstract class FirstTimeActivatableWorldPointer : FirstTimeActivatablePointer
{
    // The template names these.

    /// <summary>From the thing's place to what the tail points at.</summary>
    public Vector3 BubbleWorldSpaceOffset { get; set; }

    /// <summary>Metres around that stay in sight.</summary>
    public float Size { get; set; } = 0.5f;

    protected abstract Vector3? Place { get; }

    protected override (Vector2 Low, Vector2 High)? FindPlace()
    {
        if (Place is not { } place || Camera.Main is not { } camera)
            return null;
        place += BubbleWorldSpaceOffset;
        var (middle, above) = (camera.WorldToScreen(place), camera.WorldToScreen(place + camera.Transform.Up * Size));
        if (middle.Z <= camera.Near || middle.X < 0 || middle.Y < 0 || middle.X > Screen.Width || middle.Y > Screen.Height)
            return null;
        var (point, reach) = (new Vector2(middle.X, middle.Y), new Vector2(above.Y - middle.Y));
        return (point - reach, point + reach);
    }
}

/// <summary>Speaks of the first thing that a builder has put into his world, until he opens its menu.</summary>
public sealed class FirstTimeActivatableLogicPointer : FirstTimeActivatableWorldPointer
{
    int inserted = -1, placed = -1;

    /// <summary>Who shapes a new model first turns his eyes with that button. From afar small things aren't drawn.</summary>
    public override bool CanShow => Editor is { CurEvent: not EditorEvent.EditCubes } && base.CanShow
        && Thing?.SceneObject.GetAllBelow<Renderer>().Any(static part => part.IsVisible) == true;

    static EditorStateMachine? Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNone()?.EditModeStateMachine;

    protected override Vector3? Place => Thing?.WorldPosition;

    QBWorldObjectClient? Thing => QBGameControllerBase.WOCM.GetWorldObjectClient(placed);

    protected override void Update()
    {
        if (Editor is not { } editor)
            return;
        if (editor.CurEvent == EditorEvent.ESInsert)
            inserted = editor.SingleSelectedWO?.Id ?? inserted;
        else if (inserted >= 0)
        {
            (placed, inserted) = (inserted, -1);
            RequestEvaluation();
        }
        // He has found out how to do it, whether he was told or not, or has taken it away again.
        if (placed >= 0 && editor.CurEvent != EditorEvent.EditCubes && (IsVisible && Place is null
            || QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelectAlt) && editor.SingleSelectedWO?.Id == placed))
            Complete();
    }

    protected override void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        button.GetBelow<Button>()!.Clicked += Complete;
        bubbles.AddElement(id, button);
    }
}

/// <summary>
/// A click on a slope makes a whole cube of it, out of what lies there. Whoever expected his own reads that it goes on top, until one does.
/// </summary>
public sealed class FirstTimeActivatableSlopePointer : FirstTimeActivatableWorldPointer
{
    CubeModelingStateMachine? machine;
    QBCubeModelBase? ground;
    IntVector filled;

    public override bool CanShow => machine?.TargetCubeModel == ground && base.CanShow;

    protected override Vector3? Place =>
        ground?.ContainsCube(filled) == true ? GridPoints.LocalToWorld(ground.SceneObject, Above(filled)) : null;

    protected override void Update()
    {
        if (machine is null && (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNone()?.EditModeStateMachine is { } editor)
        {
            machine = editor.CubeModelingStateMachine;
            machine.OnEditCubeChange += OnEditCubeChange;
        }
        if (ground?.ContainsCube(Above(filled)) == true)
            Complete();
    }

    protected override void OnDestroy()
    {
        machine?.OnEditCubeChange -= OnEditCubeChange;
        base.OnDestroy();
    }

    protected override void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        button.GetBelow<Button>()!.Clicked += Complete;
        bubbles.AddElement(id, button);
    }

    /// <summary>The pointer is still on the cube that has grown towards it.</summary>
    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        if (change == EditCubeChange.CubeUnindented && machine!.TargetCubeModel is QBCubeModelTerrain model
            && machine.SelectedCube is { } pick && !model.ContainsCube(Above(pick.ILocalPos)))
            (ground, filled) = (model, pick.ILocalPos);
    }

    static IntVector Above(IntVector cell) => Cube.GetCubePosAboveFace(cell, Face.Top);
}

/// <summary>Stands beside the figure that he shapes, until he has clicked on a part of its body.</summary>
public sealed class FirstTimeActivatablePointerAvatarBody : FirstTimeActivatableWorldPointer
{
    QBBody? Body => FindAbove<DesktopAvatarEditModeController>()?.Body;

    protected override Vector3? Place => Body?.WorldPosition;

    /// <summary>It stands still so that he can shape it.</summary>
    protected override void Update()
    {
        if (IsRegistered && Body?.Animation.IsPlaying("TPose") == true)
            Complete();
    }
}
