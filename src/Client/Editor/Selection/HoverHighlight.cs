using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Highlights what is under the pointer before a click. Objects that a click would select get a white box. Connectors get a ring and, after
/// a moment, a tooltip. Links turn amber and show the names of both ends. The editor states call this in every frame.
/// </summary>
public sealed class HoverHighlight : Component
{
    const float TipSeconds = 0.5f, RingSize = 0.95f;

    /// <summary>Distance between an object and its tooltip, in canvas units.</summary>
    const float TipDistance = 52, CanvasHeight = 1080;

    readonly BoxHighlight box = new(BoxHighlight.Hovered);
    WorldMarkers? rings;
    LinkObjectBase? line;
    (int Id, SelectedConnector Connector) pointedConnector;
    float pointedSince;
    int shownIn = -1;

    static bool IsButtonHeld => QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect)
        || QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt);

    /// <param name="selectable">The id of the object that a click would select.</param>
    internal static void Show(EditorStateMachine machine, in VoxelHit hit, int? selectable)
    {
        if (!IsButtonHeld)
            machine.SceneObject.GetOrAdd<HoverHighlight>().Show(hit, selectable, machine.Selection);
    }

    /// <summary>Shows a tooltip above a position on the screen.</summary>
    internal static void SendTip(SceneObject screens, Vector2 pixel, string text) => screens.FindAbove<IHandleToolTip>()
        ?.SendToolTip(pixel + new Vector2(0, TipDistance * Screen.Height / CanvasHeight), text, ToolTipSide.Above);

    protected override void LateUpdate()
    {
        if (shownIn != Time.Frame)
            Hide();
    }

    protected override void OnDisable() => Hide();

    void Show(in VoxelHit hit, int? selectable, SelectionController selection)
    {
        shownIn = Time.Frame;
        var wo = selectable is null ? null : QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId);
        var connector = wo?.FindConnector(hit.Collider) ?? SelectedConnector.None;
        // Links end at connectors, so connectors have priority.
        Light(connector == SelectedConnector.None ? LinkPicker.Pick(hit) : null);
        ShowPlug(wo, connector);
        bool isBoxed = wo is not null && line == null && connector == SelectedConnector.None && !selection.IsSelected(selectable!.Value)
            && QBNetworkSelector.OwnershipTest(selectable.Value);
        box.Show(isBoxed ? QBGameControllerBase.WOCM.GetWorldObjectClient(selectable!.Value) : null);
    }

    void Light(LinkObjectBase? pointed)
    {
        if (line != pointed)
        {
            line.OrNull()?.IsUnderPointer = false;
            line = pointed;
        }
        if (pointed == null)
            return;
        pointed.IsUnderPointer = true;
        var world = QBGameControllerBase.Game.World;
        var (from, to) = pointed.IsObjectLink
            ? world.ObjectLinks.TryGetValue(pointed.LinkID, out var other) ? (other.ObjectConnectorWOID, other.ObjectWOID) : default
            : world.Links.TryGetValue(pointed.LinkID, out var link) ? (link.OutputWOID, link.InputWOID) : default;
        var registry = QBGameControllerBase.WOCM;
        if (registry.GetWorldObjectClient(from) is { } start && registry.GetWorldObjectClient(to) is { } end)
            SendTip(Object, Input.PointerPosition, $"{LinkSource.NameOf(start)} › {LinkSource.NameOf(end)}");
    }

    void ShowPlug(QBWorldObjectClient? wo, SelectedConnector connector)
    {
        rings.OrNull()?.Clear();
        var pointed = connector == SelectedConnector.None ? default : (wo!.Id, connector);
        if (pointedConnector != pointed)
            (pointedConnector, pointedSince) = (pointed, Time.Now);
        if (connector == SelectedConnector.None)
            return;
        var place = wo!.GetConnectorPos(connector);
        (rings = rings.OrNull() ?? WorldMarkers.Create("ring", WorldMarkers.Highest)).Add(place, RingSize, Color.White);
        if (Time.Now - pointedSince < TipSeconds)
            return;
        var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(place);
        SendTip(Object, new(pixel.X, pixel.Y), connector switch
        {
            SelectedConnector.Output => TM._("Drag to what it switches"),
            SelectedConnector.Input => TM._("Drag to what switches it"),
            _ => TM._("Drag to what it works on"),
        });
    }

    void Hide()
    {
        box.Show(null);
        rings.OrNull()?.Clear();
        line.OrNull()?.IsUnderPointer = false;
        (line, pointedConnector) = (null, default);
    }
}
