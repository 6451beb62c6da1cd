using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Takes received packages apart into messages. It remembers its place, so whoever is called with one message may ask
/// for the next ones and gets them in order.
/// </summary>
/// <param name="largest">The longest message that is taken, in bytes.</param>
struct Inbox(int largest)
{
    NetPacketReader? package;
    bool isReliable;

    /// <summary>A message that is larger than a package: what has come of it, and how long it will be.</summary>
    byte[] begun = [];
    int begunLength;
    int begunSize;

    /// <summary>The longest message that is taken, in bytes.</summary>
    public int Largest { readonly get; set; } = largest;

    /// <summary>How many bytes of memory a message takes that has begun to come.</summary>
    public readonly int Size => begun.Length;

    /// <summary>Whether there may be more in the package that was opened last.</summary>
    public readonly bool IsOpen => package != null;

    /// <param name="isReliable">Whether it belongs to those that all arrive, in order: a message may go on from one to the next.</param>
    public void Open(NetPacketReader received, bool isReliable) => (package, this.isReliable) = (received, isReliable);

    /// <summary>The next message of the open package; none when it is used up, and it is closed then.</summary>
    public bool TryNext(out ReadOnlySpan<byte> message)
    {
        message = default;
        if (begunSize == 0 && begun.Length > 0)
            begun = [];
        if (package == null)
            return false;
        if (package.AvailableBytes == 0)
        {
            Close();
            return false;
        }
        if (isReliable && begunSize > 0)
            return TryGoOn(out message);

        ReadOnlySpan<byte> rest = package.RawData.AsSpan(package.Position, package.AvailableBytes);
        int before = rest.Length;
        int size;
        try
        {
            size = MessageReader.ReadCount(ref rest);
            if (size < 3 || size > Largest || size > rest.Length && !isReliable)
                throw new MalformedMessageException("A message of impossible length");
        }
        catch (MalformedMessageException)
        {
            // Without its length nobody knows where the next message begins.
            Close();
            throw;
        }
        package.SkipBytes(before - rest.Length);
        if (size > rest.Length)
        {
            begunSize = size;
            return TryGoOn(out message);
        }
        message = rest[..size];
        package.SkipBytes(size);
        return true;
    }

    /// <summary>Gives the package back; spans into it are void from here on.</summary>
    public void Close()
    {
        package?.Recycle();
        package = null;
    }

    bool TryGoOn(out ReadOnlySpan<byte> message)
    {
        int part = Math.Min(begunSize - begunLength, package!.AvailableBytes);
        // It grows with what comes, not with what is announced.
        if (begun.Length < begunLength + part)
            Array.Resize(ref begun, Math.Min(begunSize, 2 * (begunLength + part)));
        package.RawData.AsSpan(package.Position, part).CopyTo(begun.AsSpan(begunLength));
        package.SkipBytes(part);
        begunLength += part;
        message = begun.AsSpan(0, begunLength);
        if (begunLength < begunSize)
        {
            Close();
            return false;
        }
        begunLength = begunSize = 0;
        return true;
    }
}
