namespace Pavuro.Foundation;

/// <summary>
/// A shared buffer for the results of one collider query at a time. Callers clear it afterwards, because a collider in it would keep its
/// whole world in memory.
/// </summary>
public static class CollisionDetectionGlobalBuffers
{
    public const int MAX_BUFFER_SIZE = 128;

    [OutlivesSessions("Only contains elements during a query.")]
    public static readonly Collider[] colliderBuffer = new Collider[MAX_BUFFER_SIZE];
}
