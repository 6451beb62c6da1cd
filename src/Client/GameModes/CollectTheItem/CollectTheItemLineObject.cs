using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Shows builders where an item is to be delivered.</summary>
public sealed class CollectTheItemLineObject : ObjectTemplate
{
    public LineRenderer LineRenderer { get; set; } = null!;
}
