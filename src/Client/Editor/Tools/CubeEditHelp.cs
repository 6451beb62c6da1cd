using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Shows a tip next to the pointer for the highlighted part of a cube. Attached to the tools of players who are still learning.
/// </summary>
public sealed class CubeEditHelp : Component
{
    /// <summary>Seconds until a tip appears, and its distance from the pointer in canvas units.</summary>
    const float Rest = 0.25f, Distance = 30;

    readonly Dictionary<HoverType, Rect> panels = [];
    HoverType pointedAt = HoverType.None;
    float since;

    /// <summary>No tips during a drag.</summary>
    HoverType Part => Get<DesktopCubeModelingController>()?.Machine is { CurrentTool: CubeModelingEvent.EditCubes,
        CurrentlyHeld: HoverType.None } machine && !Interface.IsPointerOver ? machine.CurrentlyHovered : HoverType.None;

    protected override void LateUpdate()
    {
        var part = Part;
        if (part != pointedAt)
            (pointedAt, since) = (part, Time.Now);
        bool isShown = Time.Now - since >= Rest;
        foreach (var (kind, panel) in panels)
            panel.Object.SetActive(isShown && kind == part);
        if (!isShown || part == HoverType.None)
            return;
        if (!panels.TryGetValue(part, out var words))
            panels.Add(part, words = TemplatePool.CubeEditHelpTextBubble(part)!.Object.Copy(Object).Rect);
        Place(words);
    }

    /// <summary>Places it away from the nearest screen edges.</summary>
    void Place(Rect words)
    {
        var pointer = QBInputWrapper.GetPointerPosition();
        var place = new Vector2(pointer.X, pointer.Y);
        words.Pivot = ToolTipUI.GetPivot(place);
        words.Transform.Position = new(place + (Vector2.One - 2 * words.Pivot) * Distance * (Object.GetAbove<Canvas>()?.Scale ?? 1), 0);
    }
}
