namespace Pavuro.Client.UI;

/// <summary>Lets the player drag its object. If no target accepts it, it returns to its previous position.</summary>
public sealed class DragHandler : Component, IBeginDrag, IDrag, IEndDrag
{
    Vector3 startPos;

    /// <summary>Whether an object is being dragged.</summary>
    public static bool Dragging => SessionState.Find<DragHandler>().OrNull() is not null;

    /// <summary>The canvas group of the object.</summary>
    public required CanvasGroup Group { get; set; }

    public void OnBeginDrag(PointerEvent e)
    {
        Object.SetParent(Object.Root);
        startPos = Transform.Position;
        // The object below receives the drop event.
        Group.BlocksPointer = false;
        Interface.Selected = Object;
        SessionState.Set(this);
    }

    public void OnDrag(PointerEvent e) => Transform.Position = new(e.Position, 0);

    public void OnEndDrag(PointerEvent e)
    {
        Group.BlocksPointer = true;
        if (ReferenceEquals(Object.Parent, Object.Root))
            Transform.Position = startPos;
        SessionState.Set<DragHandler?>(null);
    }

    protected override void Update()
    {
        if (Dragging)
            QBInputWrapper.SuppressAllInput();
    }

    protected override void OnDisable()
    {
        if (ReferenceEquals(SessionState.Find<DragHandler>(), this))
            SessionState.Set<DragHandler?>(null);
    }
}
