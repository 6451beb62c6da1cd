namespace Pavuro.Network;

/// <summary>
/// Memory budget for data that clients haven't read and messages that haven't been processed yet. Above half of it, clients that read
/// nothing are disconnected.
/// </summary>
/// <param name="size">In bytes. Not a hard limit: data that the game needs is stored anyway.</param>
sealed class BufferBudget(long size)
{
    long taken;

    public bool IsTight => Volatile.Read(ref taken) > size / 2;

    /// <summary>Whether a request for this much memory has to wait. The same amount must remain for others.</summary>
    public bool HasNoRoomFor(int bytes) => Volatile.Read(ref taken) + 2L * bytes > size;

    /// <param name="more">Negative values release memory.</param>
    public void Take(long more) => Interlocked.Add(ref taken, more);
}
