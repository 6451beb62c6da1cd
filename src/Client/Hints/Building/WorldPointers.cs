using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>Explains an object in the world while it is visible.</summary>
public abstract class FirstTimeActivatableWorldPointer : FirstTimeActivatablePointer
{
    // Set by the template.

    /// <summary>From the object's position to the point at which the tail points.</summary>
    public Vector3 BubbleWorldSpaceOffset { get; set; }

    /// <summary>The radius around that point which the bubble doesn't cover, in meters.</summary>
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

/// <summary>Explains the first object that a builder has placed, until the builder opens its menu.</summary>
public sealed class FirstTimeActivatableLogicPointer : FirstTimeActivatableWorldPointer
{
    int inserted = -1, placed = -1;

    /// <summary>In the cube editor, the same button rotates the view first. Small objects aren't drawn from far away.</summary>
    public override bool CanShow => Editor is { CurEvent: not EditorEvent.EditCubes } && base.CanShow
        && Thing?.SceneObject.GetAllBelow<Renderer>().Any(static part => part.IsVisible) == true;

    static EditorStateMachine? Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNull()?.EditModeStateMachine;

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
        // The builder has opened the menu, with or without the hint, or has removed the object.
        if (placed >= 0 && editor.CurEvent != EditorEvent.EditCubes && (IsVisible && Place is null
            || editor.SingleSelectedWO?.Id == placed && FindAbove<IUIStack>()?.Peak().OrNull()?.Get<ContextMenu>() is not null))
            Complete();
    }

    protected override void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        button.GetBelow<Button>()!.Clicked += Complete;
        bubbles.AddElement(id, button);
    }
}

/// <summary>
/// Clicking on a slope fills it up to a complete cube of the same material. Explains that the next click places a new cube on top, until
/// the builder does so.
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
        if (machine is null && (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNull()?.EditModeStateMachine is { } editor)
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

    /// <summary>The pointer is still on the cube that was filled up.</summary>
    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        if (change == EditCubeChange.CubeUnindented && machine!.TargetCubeModel is QBCubeModelTerrain model
            && machine.SelectedCube is { } pick && !model.ContainsCube(Above(pick.ILocalPos)))
            (ground, filled) = (model, pick.ILocalPos);
    }

    static IntVector Above(IntVector cell) => Cube.GetCubePosAboveFace(cell, Face.Top);
}

/// <summary>Appears next to the avatar in the avatar editor, until the player has clicked on a part of the body.</summary>
public sealed class FirstTimeActivatablePointerAvatarBody : FirstTimeActivatableWorldPointer
{
    QBBody? Body => FindAbove<DesktopAvatarEditModeController>()?.Body;

    protected override Vector3? Place => Body?.WorldPosition;

    protected override void Update()
    {
        // On the left, unless the player has turned the view so far that there is no room.
        PointerBodyDirectionOffset = FindPlace() is var (low, _) && low.X < Screen.Width / 4f ? -Vector2.UnitX : Vector2.UnitX;
        // The avatar stands still while the player edits it.
        if (IsRegistered && Body?.Animation.IsPlaying("TPose") == true)
            Complete();
    }
}
