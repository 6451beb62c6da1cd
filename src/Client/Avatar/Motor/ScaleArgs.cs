namespace Pavuro.Client.Avatar;

public sealed class ScaleArgs(float scale) : EventArgs
{
    /// <summary>The avatar's new size; 1 is the usual one.</summary>
    public float Scale { get; } = scale;
}
