using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Lies over the screen and asks for a click on something in the world. Whoever has opened it closes it.</summary>
public sealed class PickHelper : Component
{
    Action<QBWorldObjectClient, QBWorldObjectClient?>? picked;

    /// <summary>The template names it.</summary>
    public Text? Message { get; set; }

    /// <param name="picked">Gets the object, and the one that it hangs on.</param>
    /// <param name="message">Translated.</param>
    public void Initialize(Action<QBWorldObjectClient, QBWorldObjectClient?> picked, string message) => (this.picked, Message!.Value) = (picked, message);

    internal static QBWorldObjectClient? ParentOf(QBWorldObjectClient wo) => QBGameControllerBase.WOCM.GetWorldObjectClient(wo.GroupId);

    protected override void Update()
    {
        // The click is meant for nobody else.
        QBInputWrapper.SuppressAllInput();
        if (picked is not null && Input.WentUp(Key.MouseLeft) && !Interface.IsPointerOver
            && CollisionDetection.QBHit(EditModeObjectPicker.PointerRay, out var hit, float.PositiveInfinity, null, EditModeObjectPicker.DefaultMask)
            && QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is { } wo and not QBCubeModelTerrain)
            picked(wo, ParentOf(wo));
    }
}
