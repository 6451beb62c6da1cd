using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Drags a link from a connector to the pointer, and highlights possible targets. Releasing the button there creates the link. After a
/// single click on the connector, a second click selects the target. Anywhere else, the link is canceled.
/// </summary>
public abstract class ESDragLink : ESStateBase
{
    /// <summary>
    /// Key in the machine's data: the id of the object whose connector was clicked. It can be a part of the selected object.
    /// </summary>
    public const string Start = "start";

    /// <summary>
    /// Key in the machine's data: set if the pointer has left the connector with the button held. At low frame rates, the button may already
    /// be released.
    /// </summary>
    public const string IsPulled = "isPulled";

    readonly BoxHighlight chosenLight = new(BoxHighlight.Chosen);
    LinkSource? source;
    LinkTargets? ends;
    QBWorldObjectClient? chosen;

    /// <summary>Whether the button has been held since the start.</summary>
    bool isPulled;

    protected abstract bool IsFrom(SelectedConnector connector);

    protected override void Enter(EditorStateMachine machine)
    {
        (source, chosen, isPulled) = (null, null, machine.Data.ContainsKey(IsPulled));
        if (StartOf(machine) is not { } wo || !IsFrom(wo.SelectedConnector))
        {
            Log.Warning("state started with multi-selection or no selection - there can be only one connector selected when adding link!");
            machine.PopState();
            return;
        }
        source = new(wo, wo.SelectedConnector);
        ends = new(source, machine.Selection);
        wo.HighlightConnector(true);
        if (isPulled && QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
            Execute(machine);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (source is null)
            return;
        if (!Registry.Contains(source.Owner.Id) || QBInputWrapper.GetShortcutDown(PavuroControls.LeaveObject))
        {
            GiveUp(machine);
            return;
        }
        var before = chosen;
        chosen = ends!.Update();
        if (chosen is not null && chosen != before)
            AudioEventHandler.PlaySound(WireSound.Plugged, source.SocketOf(chosen));
        chosenLight.Show(chosen);
        source.ShowWire(chosen);
        Explain(machine);
        if (!QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
            return;
        if (isPulled && source.Owner.IsPointOverConnector(source.Connector, Input.PointerPosition))
        {
            // It was only a click, so the next click selects the target.
            isPulled = false;
            return;
        }
        if (chosen is null)
        {
            GiveUp(machine);
            return;
        }
        AudioEventHandler.PlaySound(WireSound.Linked, source.SocketOf(chosen));
        source.LinkTo(chosen);
        Leave(machine);
    }

    protected override void Exit(EditorStateMachine machine)
    {
        LinkSource.HideWire();
        chosenLight.Show(null);
        ends?.End();
        if (source is not null && Registry.Contains(source.Owner.Id))
            source.Owner.HighlightConnector(false);
        (source, ends, chosen) = (null, null, null);
    }

    static QBWorldObjectClient? StartOf(EditorStateMachine machine) =>
        machine.Data.GetValueOrDefault(Start) is int id ? Registry.GetWorldObjectClient(id) : machine.SingleSelectedWO;

    static void Leave(EditorStateMachine machine)
    {
        machine.Selection.DeSelectAll();
        if (machine.Selection.ParentGroupIsRoot || !machine.PopState())
            machine.Event = EditorEvent.ESTerrainEdit;
    }

    void GiveUp(EditorStateMachine machine)
    {
        if (Registry.Contains(source!.Owner.Id))
        {
            source.ShowWire(null);
            AudioEventHandler.PlaySound(WireSound.Back, source.Position);
        }
        Leave(machine);
    }

    /// <summary>Shows a tooltip with the name of the target, or the reason why it can't be linked.</summary>
    void Explain(EditorStateMachine machine)
    {
        string? text = (chosen, ends!.Refused) switch
        {
            ({ } wo, _) => TM.GetTextWithValues("{0}, {1} m", LinkSource.NameOf(wo), DistanceTo(wo)),
            (_, (var wo, LinkFit.Linked)) => TM.GetTextWithValues("{0}: linked already", LinkSource.NameOf(wo)),
            (_, (var wo, LinkFit.Circle)) => TM.GetTextWithValues("{0}: would make a loop", LinkSource.NameOf(wo)),
            (_, (var wo, _)) => TM.GetTextWithValues("{0}: can't be linked to this", LinkSource.NameOf(wo)),
            _ => null,
        };
        if (text is not null)
            HoverHighlight.SendTip(machine.SceneObject, Input.PointerPosition, text);
    }

    int DistanceTo(QBWorldObjectClient wo) => (int)MathF.Round(Vector3.Distance(source!.Position, source.SocketOf(wo)));
}

/// <summary>Creates a logic link, from an output to an input or the other way. Possible connectors pulse.</summary>
public sealed class ESAddLink : ESDragLink
{
    const float PulseSeconds = 0.7f, PulseGreen = 0.6f;

    Material? pulsing;
    Color color;

    protected override bool IsFrom(SelectedConnector connector)
    {
        if (connector is not (SelectedConnector.Input or SelectedConnector.Output))
            return false;
        pulsing = connector == SelectedConnector.Input
            ? TemplatePool.Instance.LogicCubeConnectorBlueMaterial : TemplatePool.Instance.LogicCubeConnectorRedMaterial;
        color = pulsing.Color;
        return true;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        float pulse = (1 - MathF.Cos(Time.Now / PulseSeconds * MathF.PI)) / 2;
        pulsing.OrNull()?.Color = Color.Lerp(color, color with { G = PulseGreen }, pulse);
        base.Execute(machine);
    }

    protected override void Exit(EditorStateMachine machine)
    {
        base.Exit(machine);
        pulsing.OrNull()?.Color = color;
        pulsing = null;
    }
}

/// <summary>Creates an object link, from an object to the model that it affects.</summary>
public sealed class ESAddObjectLink : ESDragLink
{
    protected override bool IsFrom(SelectedConnector connector) => connector == SelectedConnector.Object;
}
