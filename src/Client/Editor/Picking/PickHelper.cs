using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// An overlay that asks the player to click an object in the world. The object under the pointer is shown in a box. The caller must close
/// the overlay.
/// </summary>
public sealed class PickHelper : Component
{
    Action<QBWorldObjectClient, QBWorldObjectClient?>? picked;
    QBWorldObjectClient? meant;

    /// <summary>Whether the button was pressed here. The click that opened the overlay doesn't count.</summary>
    bool isPressed;

    public required Text Message { get; set; }

    /// <summary>Returns the object to pick for the one under the pointer, or null for none.</summary>
    public Func<QBWorldObjectClient, QBWorldObjectClient?> Find { get; set; } = static wo => wo;

    /// <param name="picked">Receives the object and its parent.</param>
    /// <param name="message">The translated message.</param>
    public void Initialize(Action<QBWorldObjectClient, QBWorldObjectClient?> picked, string message) =>
        (this.picked, Message.Value) = (picked, message);

    internal static QBWorldObjectClient? ParentOf(QBWorldObjectClient wo) => QBGameControllerBase.WOCM.GetWorldObjectClient(wo.GroupId);

    protected override void Update()
    {
        // The click must not affect anything else.
        QBInputWrapper.SuppressAllInput();
        if (Input.WentDown(Key.MouseLeft))
            isPressed = !Interface.IsPointerOver;
        if (picked is null || Interface.IsPointerOver)
            return;
        Mean(CollisionDetection.QBHit(EditModeObjectPicker.PointerRay, out var hit, float.PositiveInfinity, null,
            EditModeObjectPicker.DefaultMask)
            && QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is { } under and not QBCubeModelTerrain ? Find(under) : null);
        if (isPressed && meant is { } wo && Input.WentUp(Key.MouseLeft))
            picked(wo, ParentOf(wo));
    }

    protected override void OnDestroy() => Mean(null);

    void Mean(QBWorldObjectClient? wo)
    {
        if (wo == meant)
            return;
        // Objects that the builder has selected keep their box.
        if (meant is { Selected: false })
            meant.RemoveSelectionBox();
        wo?.AddSelectionBox();
        meant = wo;
    }
}
