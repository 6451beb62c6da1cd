/*
 * Lets a builder draw a link from a connector to another thing, with ESAddLink for inputs and
 * outputs and ESAddObjectLink for object connectors. In both, Enter finds the start through
 * StartOf and shows a temporary line, and Execute waits for the button to be released over a
 * target. A link is only requested if the target fits, and either way Leave then chooses where the
 * editor goes. Exit removes the line and resets the start. The start is kept as an id and looked
 * up again each time, so its disappearance ends the state.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A line hangs from a connector to the pointer, and all connectors to which it may lead pulse. The next click on one of them links the
/// two things; any other gives up.
/// </summary>
public sealed class ESAddLink : ESStateBase
{
    /// <summary>
    /// Entry of the machine's data: the id of the thing whose connector was clicked, which may be a part of what is selected.
    /// </summary>
    public const string Start = "start";

    const float PulseSeconds = 0.7f, PulseGreen = 0.6f;

    int start = -1;
    bool isFromInput;
    Material? pulsing;
    /// <summary>
    /// The pulsing material comes from the shared template pool. Its own color is kept here for
    /// Exit, or the connectors would stay tinted.
    /// </summary>
    Color color;

    protected override void Enter(EditorStateMachine machine)
    {
        (start, pulsing) = (-1, null);
        // Null doesn't match the pattern either, so a missing start is refused in the same way as
        // a wrong connector.
        if (StartOf(machine) is not { SelectedConnector: SelectedConnector.Input or SelectedConnector.Output } wo)
        {
            Log.Warning("state started with multi-selection or no selection - there can be only one connector selected when adding link!");
            machine.PopState();
            return;
        }
        (start, isFromInput) = (wo.Id, wo.SelectedConnector == SelectedConnector.Input);
        pulsing = isFromInput ? TemplatePool.Instance.LogicCubeConnectorBlueMaterial : TemplatePool.Instance.LogicCubeConnectorRedMaterial;
        color = pulsing.Color;
        wo.HighlightConnector(true);
        // Only the known end is filled in; the other end is still open.
        View.LineDrawManager.SetTempLink(isFromInput ? new() { InputWOID = start } : new() { OutputWOID = start });
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (!Registry.Contains(start) || QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
        {
            Leave(machine);
            return;
        }
        // Swings smoothly between 0 and 1. It is 0 at 0 seconds, 0.5 at 0.35, 1 at 0.7 and 0 again
        // at 1.4. Only the green part of the color follows it.
        float pulse = (1 - MathF.Cos(Time.Now / PulseSeconds * MathF.PI)) / 2;
        pulsing!.Color = Color.Lerp(color, color with { G = PulseGreen }, pulse);
        if (!QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
            return;
        // Its own connector may lie before the other.
        if (EditModeObjectPicker.Pick(out var hit, [start]) && Registry.GetWorldObjectClient(hit.WoId) is { } target)
            Link(target);
        // Reached on each release, whether or not a link was requested.
        Leave(machine);
    }

    /// <summary>
    /// Copes with a refused Enter: the material is null then, and no color is written.
    /// </summary>
    protected override void Exit(EditorStateMachine machine)
    {
        View.LineDrawManager.SetTempLink(null);
        Registry.GetWorldObjectClient(start)?.HighlightConnector(false);
        if (pulsing != null)
            pulsing.Color = color;
        (start, pulsing) = (-1, null);
    }

    /// <summary>
    /// An id in the machine's data wins over the selection. If its object is gone, the result is
    /// null and not the selected object.
    /// </summary>
    internal static QBWorldObjectClient? StartOf(EditorStateMachine machine) =>
        machine.Data.GetValueOrDefault(Start) is int id ? Registry.GetWorldObjectClient(id) : machine.SingleSelectedWO;

    internal static void Leave(EditorStateMachine machine)
    {
        machine.Selection.DeSelectAll();
        // In the root group PopState isn't called at all, and terrain editing follows. Inside a
        // group the previous state returns, with terrain editing only if there was none to return
        // to.
        if (machine.Selection.ParentGroupIsRoot || !machine.PopState())
            machine.Event = EditorEvent.ESTerrainEdit;
    }

    void Link(QBWorldObjectClient target)
    {
        // The pointer has to be over the connector itself. Hitting the body of the target isn't
        // enough.
        var pointer = QBInputWrapper.GetPointerPosition();
        // An input needs an output and the other way round. The output's id is passed before the
        // input's: from input 7 to target 12 the ids are 12, 7, and from output 7 they are 7, 12.
        if (isFromInput ? target.IsPointOverOutputConnector(pointer) : target.IsPointOverInputConnector(pointer))
            QBGameControllerBase.OperationRequests.AddLink(isFromInput ? new(0, target.Id, start, false) : new(0, start, target.Id, false));
    }
}

/// <summary>The same from the connector of a thing that works on another one, as an enabler does on a model.</summary>
public sealed class ESAddObjectLink : ESStateBase
{
    int start = -1;

    protected override void Enter(EditorStateMachine machine)
    {
        start = -1;
        if (ESAddLink.StartOf(machine) is not { SelectedConnector: SelectedConnector.Object } wo)
        {
            Log.Warning(
                "state started with multi-selection or no selection - there can be only one connector selected when adding object link!");
            machine.PopState();
            return;
        }
        start = wo.Id;
        View.LineDrawManager.SetTempObjectLink(new() { ObjectConnectorWOID = start });
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (Registry.GetWorldObjectClient(start) is not { } from || QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
        {
            ESAddLink.Leave(machine);
            return;
        }
        if (!QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
            return;
        // The checks run from left to right: something other than the start was hit, it still
        // exists, it isn't linked to the start yet, and the start accepts it.
        if (EditModeObjectPicker.Pick(out var hit, [start]) && Registry.GetWorldObjectClient(hit.WoId) is { } target
            && !from.ObjectLinkRefs.Exists(link => link.ObjectWOID == target.Id) && from.ValidateObjectLinkTarget(target))
            QBGameControllerBase.OperationRequests.AddObjectLink(new() { ObjectConnectorWOID = start, ObjectWOID = target.Id });
        ESAddLink.Leave(machine);
    }

    protected override void Exit(EditorStateMachine machine)
    {
        View.LineDrawManager.SetTempObjectLink(null);
        start = -1;
    }
}
