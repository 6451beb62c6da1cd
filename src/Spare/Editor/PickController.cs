/*
 * Runs a pick from start to finish: Initialize pushes a copy of the helper template onto the UI
 * stack, and the helper reports the choice to SelectionChanged, which stores the id, notifies the
 * caller and closes the helper. Refresh works from the id text alone, so it serves a picked object
 * as well as an id typed by hand.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>Lets developers pick a world object or enter its id, and shows its type.</summary>
public sealed class PickController : Component
{
    Action<int>? picked;
    SceneObject? helper;
    bool showsTexts;

    /// <summary>-1 before the first pick.</summary>
    public int PickedWoId { get; private set; } = -1;

    // Set by the template.

    public Text? WoIDText { get; set; }

    public Text? WoType { get; set; }

    public Text? ParentType { get; set; }

    public PickHelper? PickHelperTemplate { get; set; }

    /// <param name="setText">Whether the panel shows information about the object.</param>
    public void Initialize(Action<int>? picked, bool setText)
    {
        (this.picked, showsTexts) = (picked, setText);
        helper = PickHelperTemplate!.Object.Copy();
        helper.Get<PickHelper>()!.Initialize(SelectionChanged, TM._("Select wo."));
        FindAbove<IUIStack>()?.Push(helper, UIPushOption.HideAll, null, UIGroupFlags.InventoryUISubMenu);
    }

    public void SelectionChanged(QBWorldObjectClient wo, QBWorldObjectClient? parent)
    {
        // Stored before the callback runs, so that a callback reading PickedWoId sees the new
        // pick.
        PickedWoId = wo.Id;
        if (showsTexts)
        {
            // Refresh parses this text to find the object, so it must be written first.
            WoIDText!.Value = $"{wo.Id}";
            Refresh();
        }
        picked?.Invoke(wo.Id);
        FindAbove<IUIStack>()?.Close(helper);
    }

    /// <summary>Shows the object with the entered id.</summary>
    public void Refresh()
    {
        // Each case relies on the one before: the lookup needs a parsed id, and the group check
        // needs a found object. A GroupId of -1 marks the root group.
        if (!int.TryParse(WoIDText!.Value, out int id))
            (WoType!.Value, ParentType!.Value) = ("Failed to parse woid", "");
        else if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not { } wo)
            (WoType!.Value, ParentType!.Value) = ($"No wo with id: {id}", "");
        else if (wo.GroupId == -1)
            (WoIDText.Value, WoType!.Value) = ("", "Can't choose WO Root Group");
        else
            (WoType!.Value, ParentType!.Value) = (wo.GetType().Name, PickHelper.ParentOf(wo) switch
            {
                null => "Parent is not valid wo",
                { GroupId: -1 } => "WO Root Group",
                var parent => parent.GetType().Name,
            });
    }
}
