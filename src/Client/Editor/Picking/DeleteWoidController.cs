/*
 * Puts a copy of the pick overlay on the UI stack. A click there reaches OnPick, which keeps the
 * object's id and opens a confirmation, and the answer reaches DeleteWorldObject, which closes the
 * overlay whether or not the player agreed. Initialize must run first, since it creates the
 * overlay.
 */
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Deletes the next object that the player clicks, after a confirmation.</summary>
public sealed class DeleteWoidController : Component
{
    /// <summary>Shows the object in red during the confirmation.</summary>
    readonly BoxHighlight light = new(BoxHighlight.Doomed);

    int woid = -1;
    SceneObject? helper;

    public required PickHelper PickHelperTemplate { get; set; }

    public void Initialize()
    {
        helper = PickHelperTemplate.Object.Copy();
        FindAbove<IUIStack>()?.Push(helper, UIPushOption.HideAll, null, UIGroupFlags.InventoryUISubMenu);
        var picker = helper.Get<PickHelper>()!;
        // FindWhole returns null for objects that aren't selectable, so the overlay neither boxes
        // nor reports them.
        picker.Find = FindWhole;
        picker.Initialize(OnPick, TM._("Select object to delete"));
    }

    public void OnPick(QBWorldObjectClient wo, QBWorldObjectClient? parent)
    {
        woid = wo.Id;
        light.Show(wo);
        FindAbove<IModalPopupCreator>()?.Warn(DeleteConfirmation.HeaderFor(wo), TM._("Delete"), DeleteWorldObject, "");
    }

    public void DeleteWorldObject(bool isConfirmed, ConfirmationPopup popup)
    {
        popup.Pop();
        light.Show(null);
        FindAbove<IUIStack>()?.Close(helper);
        // Without a controller the result is null, not true, so the message appears only if
        // DeleteWoid returned true.
        if (isConfirmed && FindAbove<IEditModeController>()?.DeleteWoid(woid) == true)
            FindAbove<IModalPopupCreator>()?.Create(TM._("Deleted"), "");
    }

    /// <summary>Players and other builders can't be deleted.</summary>
    static QBWorldObjectClient? FindWhole(QBWorldObjectClient wo) =>
        DeletionLoss.WholeOf(wo) is var whole && whole.HasInteractionFlag(InteractionFlags.Selectable) ? whole : null;
}
