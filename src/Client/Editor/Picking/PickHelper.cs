using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Lies over the screen and asks for a click on something in the world, which stands in a box. Whoever has opened it closes it.
/// </summary>
public sealed class PickHelper : Component
{
    Action<QBWorldObjectClient, QBWorldObjectClient?>? picked;
    QBWorldObjectClient? meant;

    /// <summary>The button went down here: the click that has opened it isn't the answer.</summary>
    bool isPressed;

    public required Text Message { get; set; }

    /// <param name="picked">Gets the object, and the one that it hangs on.</param>
    /// <param name="message">Translated.</param>
    public void Initialize(Action<QBWorldObjectClient, QBWorldObjectClient?> picked, string message) =>
        (this.picked, Message.Value) = (picked, message);

    internal static QBWorldObjectClient? ParentOf(QBWorldObjectClient wo) => QBGameControllerBase.WOCM.GetWorldObjectClient(wo.GroupId);

    protected override void Update()
    {
        // The click is meant for nobody else.
        QBInputWrapper.SuppressAllInput();
        if (Input.WentDown(Key.MouseLeft))
            isPressed = !Interface.IsPointerOver;
        if (picked is null || Interface.IsPointerOver)
            return;
        Mean(CollisionDetection.QBHit(EditModeObjectPicker.PointerRay, out var hit, float.PositiveInfinity, null,
            EditModeObjectPicker.DefaultMask)
            && QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is { } under and not QBCubeModelTerrain ? under : null);
        if (isPressed && meant is { } wo && Input.WentUp(Key.MouseLeft))
            picked(wo, ParentOf(wo));
    }

    protected override void OnDestroy() => Mean(null);

    void Mean(QBWorldObjectClient? wo)
    {
        if (wo == meant)
            return;
        // What the builder holds anyway keeps its own.
        if (meant is { Selected: false })
            meant.RemoveSelectionBox();
        wo?.AddSelectionBox();
        meant = wo;
    }
}
