namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    readonly Dictionary<Type, object> ofAreas = [];

    /// <summary>What an area keeps as long as the session lasts.</summary>
    public T Get<T>() where T : class, new()
    {
        if (!ofAreas.TryGetValue(typeof(T), out object? kept))
            ofAreas.Add(typeof(T), kept = new T());
        return (T)kept;
    }
}
