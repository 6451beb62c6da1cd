using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Deletes the thing that is clicked next, after a question.</summary>
public sealed class DeleteWoidController : Component
{
    int woid = -1;

    /// <summary>The scene names it.</summary>
    public PickHelper? PickHelperTemplate { get; set; }

    public void Initialize()
    {
        var helper = PickHelperTemplate!.Object.Copy().Get<PickHelper>()!;
        FindAbove<IUIStack>()?.Push(helper.Object, UIPushOption.HideAll, null, UIGroupFlags.InventoryUISubMenu);
        helper.Initialize(OnPick, TM._("Select object to delete"));
    }

    public void OnPick(QBWorldObjectClient wo, QBWorldObjectClient? parent)
    {
        woid = wo.Id;
        FindAbove<IModalPopupCreator>()?.Create(TM.GetTextWithValues("Are you sure you wish to delete worldobject {0}?", woid), DeleteWorldObject, "");
    }

    public void DeleteWorldObject(bool isConfirmed, ConfirmationPopup popup)
    {
        popup.Pop();
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        if (isConfirmed && FindAbove<IEditModeController>()?.DeleteWoid(woid) == true)
            FindAbove<IModalPopupCreator>()?.Create(TM._("Worldobject deleted"), "");
    }
}
