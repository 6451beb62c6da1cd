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
/// Stands for a world object that may not be there yet, or no longer. The registry makes them
/// (<see cref="QBWorldObjectClientManager.GetWorldObjectClientRef{T}"/>).
/// </summary>
public class WorldObjectClientRefT<T> where T : QBWorldObjectClient
{
    readonly int woId;

    internal WorldObjectClientRefT(int woId) => this.woId = woId;

    /// <summary>Null as long as the world has no such object.</summary>
    public T? WorldObjectClient => QBGameControllerBase.WOCMOrNone?.GetWorldObjectClient<T>(woId);
}
