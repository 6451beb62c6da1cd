namespace Pavuro.Client.Editor;

public sealed partial class CubeModelingStateMachine
{
    /// <summary>What of a cube is under the pointer.</summary>
    public enum HoverType
    {
        Corner = 0,
        Edge = 1,
        Face = 2,
        None = 3,
    }
}
