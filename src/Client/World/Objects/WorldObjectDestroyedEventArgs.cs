/*
 * Gives event handlers only the destroyed object's id, not a reference.
 */
namespace Pavuro.Client.World;

public sealed class WorldObjectDestroyedEventArgs(int wordObjectID) : EventArgs
{
    public int WordObjectID { get; } = wordObjectID;
}
