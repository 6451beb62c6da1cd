namespace Pavuro.Foundation;

/// <summary>
/// Room for the answers of one collider query at a time. Whoever asks clears it afterwards, or a collider would keep its whole world.
/// </summary>
public static class CollisionDetectionGlobalBuffers
{
    public const int MAX_BUFFER_SIZE = 128;

    [OutlivesSessions("Is empty but for the time of a query.")]
    public static readonly Collider[] colliderBuffer = new Collider[MAX_BUFFER_SIZE];
}
