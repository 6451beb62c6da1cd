namespace Pavuro.Client.World;

/// <summary>A player changed a cube here, and can see it now.</summary>
public sealed class CubeModelChangedEventArgs(CubeAction action, IntVector pos, QBCubeModelBase sender) : EventArgs
{
    public CubeAction Action => action;

    public IntVector Pos => pos;

    public QBCubeModelBase Sender => sender;

    public override string ToString() => $"{action} {pos}";
}
