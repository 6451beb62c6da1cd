namespace Pavuro.Client.UI;

/// <summary>Shows the scroll bar while the list is being dragged.</summary>
public sealed class ScrollBarAutoHide : Component, IBeginDrag, IEndDrag
{
    public required NotificationFade ScrollBarFader { get; set; }

    public required CanvasGroup ScrollBarGroup { get; set; }

    public void OnBeginDrag(PointerEvent e) => ScrollBarGroup.Alpha = 1;

    public void OnEndDrag(PointerEvent e) => ScrollBarFader.Activate();
}
