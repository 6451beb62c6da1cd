/*
 * Asks whether an object may be deleted and says how much work would go with it. The texts and
 * buttons are filled in before the panel opens beside the object. The passed action runs only from
 * the delete button, after the panel has been closed.
 */
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Asks for confirmation next to the object that would be deleted, which is shown in red. Everything except the "Delete" button keeps the
/// object.
/// </summary>
public sealed class DeleteConfirmation : WorldSpacePanel
{
    static readonly Color doomed = "#E5484D";

    public required Text Header { get; set; }

    public required Text Text { get; set; }

    public required Button DeleteButton { get; set; }

    public required Button KeepButton { get; set; }

    protected override bool IsLeft => EndsClickBeside() || Input.WentDown(Key.Escape);

    protected override PanelPlace Place => PanelPlace.Beside;

    /// <summary>
    /// Groups and models get a fixed question. Otherwise the name is that of the whole which the
    /// object belongs to, as found by DeletionLoss.
    /// </summary>
    internal static string HeaderFor(QBWorldObjectClient wo) => wo.WorldObjectType == WorldObjectType.Group ? TM._("Delete this group?")
        : wo is QBCubeModelInstance ? TM._("Delete this model?")
        : TM.GetTextWithValues("Delete {0}?", LinkSource.NameOf(DeletionLoss.WholeOf(wo)));

    /// <summary>Moves the keyboard focus to the safe answer.</summary>
    internal void LeadKeys() => WindowKeyboardFocus.LeadTo(KeepButton.Object);

    internal void Ask(IUIStack stack, QBWorldObjectClient wo, DeletionLoss work, SelectionController selection, Action delete)
    {
        bool isGroup = wo.WorldObjectType == WorldObjectType.Group;
        Header.Value = HeaderFor(wo);
        var (things, cubes) = (Digits.AmountOf(work.Objects), Digits.AmountOf(work.Cubes));
        // The order of the cases matters. A lone object without cubes loses settings and links,
        // and a model of 300 cubes reports just those. A group of 5 objects with 1 cube mentions
        // only the 5 things, since cubes are named from 2 upwards.
        Text.Value = work is { Objects: 1, Cubes: 0 } ? TM._("Its settings and links are lost for good.")
            : !isGroup ? TM.GetTextWithValues("{0} cubes. This can't be undone.", cubes)
            : work.Cubes < 2 ? TM.GetTextWithValues("{0} things. This can't be undone.", things)
            : TM.GetTextWithValues("{0} things with {1} cubes. This can't be undone.", things, cubes);
        DeleteButton.Clicked += () =>
        {
            // Closes first, while the object that the panel refers to still exists.
            Close();
            delete();
        };
        KeepButton.Clicked += Close;
        Object.GetOrAdd<WindowKeyboardFocus>();
        Open(stack, wo.Id, wo.WorldPivot, () => selection.ShowAgain(wo));
        wo.Select(doomed);

        void Close() => stack.Close(Object);
    }
}
