using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>Leads a builder into his own world, and is done when he has come back from there.</summary>
public sealed class TrialHint : BubbleHint
{
    bool hasLeft;

    public Button? Button { get; set; }

    protected override void OnCreate() => Button!.Clicked += () => hasLeft = true;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (hasLeft)
            Complete();
    }
}

/// <summary>Speaks of the first thing that a builder has put into his world, until he opens its menu.</summary>
public sealed class PlacedThingHint : BubbleHint
{
    /// <summary>Metres around it that stay in sight.</summary>
    const float Size = 1;

    int inserted = -1, placed = -1;

    static EditorStateMachine? Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNone()?.EditModeStateMachine;

    QBWorldObjectClient? Thing => QBGameControllerBase.WOCM.GetWorldObjectClient(placed);

    protected override bool HasTarget => true;

    protected internal override bool CanShow => Thing is not null && FindPlace() is not null && base.CanShow;

    protected internal override void OnStep()
    {
        if (QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelectAlt) && Editor?.SingleSelectedWO?.Id == placed)
            Complete();
    }

    protected override void Update()
    {
        if (Editor is not { } editor)
            return;
        if (editor.CurEvent == EditorEvent.ESInsert)
            inserted = editor.SingleSelectedWO?.Id ?? inserted;
        else if (inserted >= 0)
            (placed, inserted) = (inserted, -1);
    }

    protected override (Vector2 Low, Vector2 High)? FindPlace()
    {
        if (Thing is not { } thing || Camera.Main is not { } camera)
            return null;
        var place = camera.WorldToScreen(thing.WorldPosition);
        if (place.Z <= camera.Near || place.X < 0 || place.Y < 0 || place.X > Screen.Width || place.Y > Screen.Height)
            return null;
        var (middle, above) = (new Vector2(place.X, place.Y), camera.WorldToScreen(thing.WorldPosition + camera.Transform.Up * Size));
        var reach = new Vector2(above.Y - place.Y);
        return (middle - reach, middle + reach);
    }
}

/// <summary>Stays until a cube has been changed in a certain way. Sits on the tools for it.</summary>
public sealed class CubeHint : BubbleHint
{
    CubeModelingStateMachine? machine;

    public EditCubeChange Change { get; set; }

    protected override void Update()
    {
        if (machine is null && (machine = Get<DesktopCubeModelingController>()?.Machine) is not null)
            machine.OnEditCubeChange += OnEditCubeChange;
    }

    protected override void OnDestroy() => machine?.OnEditCubeChange -= OnEditCubeChange;

    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        if (change == Change)
            Complete();
    }
}

/// <summary>
/// Whoever opens his inventory for the first time finds it where the best weapon lies, and that one shines. Sits on the window.
/// </summary>
public sealed class WeaponHint : Hint
{
    /// <summary>The best comes first.</summary>
    static readonly QBWorldObjectDocumentationType[] best =
    [
        QBWorldObjectDocumentationType.Bazooka, QBWorldObjectDocumentationType.Centergun, QBWorldObjectDocumentationType.DoubleSixShooter,
        QBWorldObjectDocumentationType.ImpulseGun, QBWorldObjectDocumentationType.Shotgun,
    ];

    protected internal override void OnShow()
    {
        var weapons = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.GetItemsInCategory(InventoryCategoryType.Pickups);
        if (best.Select(type => weapons.FirstOrDefault(item => item.Name == ObjectDescriptions.Of(type)?.Name))
            .FirstOrDefault(item => item is not null)
            is { } weapon)
            FindAbove<IPlayerInventory>()?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, weapon.ItemCategoryID, weapon.SlotPosition);
        Complete();
    }
}
