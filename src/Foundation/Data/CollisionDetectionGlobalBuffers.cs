namespace Pavuro.Foundation;

/// <summary>Room for the answers of one collider query at a time.</summary>
public static class CollisionDetectionGlobalBuffers
{
    public const int MAX_BUFFER_SIZE = 128;

    [OutlivesSessions("Every query overwrites it.")]
    public static readonly Collider[] colliderBuffer = new Collider[MAX_BUFFER_SIZE];
}
