namespace Pavuro.Client.World;

/// <inheritdoc/>
public sealed class WorldObjectClientRef : WorldObjectClientRefT<QBWorldObjectClient>
{
    internal WorldObjectClientRef(int woId) : base(woId)
    {
    }
}
