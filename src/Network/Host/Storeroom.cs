namespace Pavuro.Network;

/// <summary>
/// The memory in which a host keeps what its clients haven't read yet, and what they have said and nobody has heard yet. Once half of it is
/// taken, those go who let go of nothing.
/// </summary>
/// <param name="size">In bytes. It is no wall: what belongs to the game is kept all the same.</param>
sealed class Storeroom(long size)
{
    long taken;

    public bool IsTight => Volatile.Read(ref taken) > size / 2;

    /// <summary>Whether somebody has to wait who wants so much. As much has to be left for others.</summary>
    public bool HasNoRoomFor(int bytes) => Volatile.Read(ref taken) + 2L * bytes > size;

    /// <param name="more">Less than 0 gives back.</param>
    public void Take(long more) => Interlocked.Add(ref taken, more);
}
