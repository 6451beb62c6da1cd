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
        helper.Get<PickHelper>()!.Initialize(OnPick, TM._("Select object to delete"));
    }

    public void OnPick(QBWorldObjectClient wo, QBWorldObjectClient? parent)
    {
        wo = DeletionLoss.WholeOf(wo);
        woid = wo.Id;
        light.Show(wo);
        FindAbove<IModalPopupCreator>()?.Warn(DeleteConfirmation.HeaderFor(wo), TM._("Delete"), DeleteWorldObject, "");
    }

    public void DeleteWorldObject(bool isConfirmed, ConfirmationPopup popup)
    {
        popup.Pop();
        light.Show(null);
        FindAbove<IUIStack>()?.Close(helper);
        if (isConfirmed && FindAbove<IEditModeController>()?.DeleteWoid(woid) == true)
            FindAbove<IModalPopupCreator>()?.Create(TM._("Deleted"), "");
    }
}
