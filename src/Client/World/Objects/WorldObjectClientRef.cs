using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <inheritdoc/>
public sealed class WorldObjectClientRef : WorldObjectClientRefT<QBWorldObjectClient>
{
    internal WorldObjectClientRef(int woId) : base(woId)
    {
    }
}

/// <summary>
/// A reference to a world object that may not exist yet or any more. Created by the registry
/// (<see cref="QBWorldObjectClientManager.GetWorldObjectClientRef{T}"/>).
/// </summary>
public class WorldObjectClientRefT<T> where T : QBWorldObjectClient
{
    readonly int woId;

    internal WorldObjectClientRefT(int woId) => this.woId = woId;

    /// <summary>Null while the world has no such object.</summary>
    public T? WorldObjectClient => QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient<T>(woId);
}
