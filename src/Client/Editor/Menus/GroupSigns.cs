using Pavuro.Client.Cameras;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Shows the keys for groups while they are useful: when several objects are selected, or inside a group.</summary>
public sealed class GroupSigns : Component
{
    public required SceneObject Several { get; set; }

    public required SceneObject Inside { get; set; }

    protected override void Update()
    {
        var machine = FindAbove<DesktopEditModeController>()?.EditModeStateMachine;
        bool selects = machine?.CurEvent == EditorEvent.ObjectSelected, areSeveral = selects && machine!.Selection.SelectedIDs.Count > 1;
        Several.SetActive(areSeveral && machine!.Selection.SelectedWOs.All(CanBeGrouped));
        Inside.SetActive(selects && !areSeveral && MainCameraManager.Instance.BlueModeEnabled);
    }

    /// <summary>Items that haven't been bought yet and parts of other objects stay where they are.</summary>
    static bool CanBeGrouped(QBWorldObjectClient wo) =>
        !wo.HasInteractionFlag(InteractionFlags.IsPreview) && DeletionLoss.WholeOf(wo) == wo;
}
