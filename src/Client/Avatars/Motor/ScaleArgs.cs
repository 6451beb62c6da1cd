namespace Pavuro.Client.Avatars;

public sealed class ScaleArgs(float scale) : EventArgs
{
    /// <summary>The new size of the avatar; 1 is normal.</summary>
    public float Scale { get; } = scale;
}
