using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Opens the gizmo of an object that was clicked. Dragging its handles moves or rotates the object.</summary>
public sealed class GizmoController : Component, IGizmoHandler
{
    EditorStateMachine machine = null!;

    public required GizmoMenu GizmoMenuTemplate { get; set; }

    public void Initialize(EditorStateMachine machine) => this.machine = machine;

    /// <summary>Displays it above the object, so that it covers neither the object nor its connectors.</summary>
    public void Show(QBWorldObjectClient wo)
    {
        var menu = GizmoMenuTemplate.Object.Copy().Get<GizmoMenu>()!;
        menu.Setup(wo);
        var corners = wo.GetBoundsCornersWorld(BoundsContext.Insert);
        var middle = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + corner) / corners.Length;
        menu.Open(FindAbove<IUIStack>()!, wo.Id, middle with { Y = corners.Max(corner => corner.Y) });
    }

    public void Handle(GizmoAction action)
    {
        switch (action)
        {
            case GizmoAction.Rotate:
                machine.PushState(EditorEvent.Rotating);
                break;
            case GizmoAction.TranslateXZ or GizmoAction.TranslateY:
                machine.Data[ESTranslate.Mode] = action == GizmoAction.TranslateY ? TranslateMode.Y : TranslateMode.XZ;
                machine.PushState(EditorEvent.ESTranslate);
                break;
        }
    }
}

/// <summary>The gizmo of an object.</summary>
public sealed class GizmoMenu : WorldSpacePanel
{
    public required SceneObject Rotate { get; set; }

    public required SceneObject XZTranslate { get; set; }

    public required SceneObject YTranslate { get; set; }

    protected override bool IsLeft => QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect);

    protected override PanelPlace Place => PanelPlace.Above;

    internal int WoID { get; private set; } = -1;

    internal void Setup(QBWorldObjectClient wo)
    {
        WoID = wo.Id;
        Rotate.SetActive(
            (wo.InteractionFlags & (InteractionFlags.CanRotateX | InteractionFlags.CanRotateY | InteractionFlags.CanRotateZ)) != 0);
        XZTranslate.SetActive(!wo.HasInteractionFlag(InteractionFlags.NotTranslatbleXZ));
        YTranslate.SetActive(!wo.HasInteractionFlag(InteractionFlags.NotTranslatbleY));
    }
}

/// <summary>Opens the context menu of the gizmo's object.</summary>
public sealed class GizmoMenuButton : Component, IPointerDown
{
    public void OnPointerDown(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && FindAbove<GizmoMenu>() is { } handles
            && QBGameControllerBase.WOCM.GetWorldObjectClient(handles.WoID) is { } wo)
            FindAbove<ContextMenuController>()?.ShowContextMenu(wo, handles.WorldPosition);
    }
}

/// <summary>A handle. Its action lasts until the mouse button is released.</summary>
public sealed class GizmoButton : Component, IPointerDown
{
    public GizmoAction GizmoAction { get; set; }

    public void OnPointerDown(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            FindAbove<IGizmoHandler>()?.Handle(GizmoAction);
    }
}

public enum GizmoAction
{
    None = 0,
    Rotate = 1,
    TranslateXZ = 2,
    TranslateY = 3,
}

/// <summary>Implemented above the handles in the hierarchy.</summary>
public interface IGizmoHandler
{
    void Handle(GizmoAction action);
}
