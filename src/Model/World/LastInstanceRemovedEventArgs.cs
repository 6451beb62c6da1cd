/*
 * Tells event handlers which prototype's instance count was set to 0 or less.
 */
namespace Pavuro.Model;

public sealed class LastInstanceRemovedEventArgs(int prototypeID) : EventArgs
{
    public int PrototypeID { get; } = prototypeID;
}
