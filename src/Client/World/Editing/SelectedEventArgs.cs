/*
 * Carries a world object's new selection state to its SelectedChanged handlers.
 */
namespace Pavuro.Client.World;

public sealed class SelectedEventArgs(bool selected) : EventArgs
{
    public bool Selected { get; } = selected;
}
