using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Takes received packages apart into messages. It remembers its place, so whoever is called with one message may ask
/// for the next ones and gets them in order.
/// </summary>
struct Inbox
{
    NetPacketReader? package;

    public void Open(NetPacketReader received) => package = received;

    /// <summary>The next message of the open package; none when it is used up, and it is closed then.</summary>
    public bool TryNext(out ReadOnlySpan<byte> message)
    {
        message = default;
        if (package == null)
            return false;
        if (package.AvailableBytes == 0)
        {
            Close();
            return false;
        }
        ReadOnlySpan<byte> rest = package.RawData.AsSpan(package.Position, package.AvailableBytes);
        int before = rest.Length;
        int size;
        try
        {
            size = MessageReader.ReadCount(ref rest);
            if (size > rest.Length || size < 3)
                throw new MalformedMessageException("A message of impossible length");
        }
        catch (MalformedMessageException)
        {
            // Without its length nobody knows where the next message begins.
            Close();
            throw;
        }
        message = rest[..size];
        package.SkipBytes(before - rest.Length + size);
        return true;
    }

    /// <summary>Gives the package back; spans into it are void from here on.</summary>
    public void Close()
    {
        package?.Recycle();
        package = null;
    }
}
