namespace Pavuro.Engine;

/// <summary>The glints that a light leaves in the lens.</summary>
public sealed class Flare(Texture texture, params FlareSpot[] spots) : Asset
{
    public Texture Texture => texture;

    public FlareSpot[] Spots { get; } = spots;
}
