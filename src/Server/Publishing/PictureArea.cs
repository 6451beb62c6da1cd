using System.Buffers.Binary;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Pictures come in pieces, and another message says afterwards what they show. Each player has one at a time.</summary>
sealed class PictureArea(Room room) : Area(room)
{
    // In bytes, and in pixels on each side.
    const int LargestPicture = 4_000_000, LongestSide = 8192;

    // Of each part of such a file: its length and its name before it, a sum behind it.
    const int Frame = 12;

    // All that stands around the pixels.
    const int Rest = 20_000;

    static readonly byte[] pngSignature = [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n'];

    readonly Dictionary<Player, (int Number, MemoryStream Data)> uploads = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer<UploadBytes>(Right.Shape, Receive);
        operations.Answer<UploadScreenshot>(Right.Shape, (sender, picture) =>
        {
            if (picture.Type == ImageType.Avatar && Room.Mode == QBGameMode.CharacterEditor)
                Room.Get<WorkshopArea>().SavePicture(sender);
            else if (picture.Type == ImageType.Planet && sender.Has(Right.Own))
                SavePicture(sender);
            else
                throw new Refusal($"No picture of {picture.Type} is taken here", Refusal.NotAuthorised);
        });
    }

    public override void OnLeaving(Player player) => uploads.Remove(player);

    /// <summary>What the player has sent last shows this world.</summary>
    public void SavePicture(Player player) => Room.Server.Worlds.SavePicture(Room.Record, Take(player));

    /// <summary>The picture that the player has sent last, as a PNG file. It is good for one purpose.</summary>
    /// <param name="side">Its width and height, in pixels, where it has to have one.</param>
    public byte[] Take(Player player, int? side = null)
    {
        if (!uploads.Remove(player, out var upload))
            throw new Refusal("No picture has come");
        byte[] picture = upload.Data.ToArray();
        var (width, height) = SizeOf(picture) ?? throw new Refusal("That is no picture, or not all of one");
        if (width is < 1 or > LongestSide || height is < 1 or > LongestSide || side is { } pixels && (width != pixels || height != pixels))
            throw new Refusal($"No picture is {width} x {height} here");
        // Four bytes a pixel, which nobody has even tried to pack. What such a file holds besides is nothing to look at.
        if (side * side * 4 + Rest < picture.Length)
            throw new Refusal($"No picture of {side} pixels takes {picture.Length} bytes");
        return picture;
    }

    /// <summary>In pixels; null for what isn't a whole PNG file.</summary>
    static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith(pngSignature))
            return null;
        (int, int)? size = null;
        bool hasPixels = false;
        for (file = file[pngSignature.Length..]; file.Length >= Frame;)
        {
            int length = BinaryPrimitives.ReadInt32BigEndian(file);
            if (length < 0 || length > file.Length - Frame)
                return null;
            ReadOnlySpan<byte> name = file.Slice(4, 4), content = file.Slice(8, length);
            file = file[(length + Frame)..];
            if (name.SequenceEqual("IEND"u8))
                return hasPixels && file.IsEmpty ? size : null;
            hasPixels |= name.SequenceEqual("IDAT"u8);
            if (name.SequenceEqual("IHDR"u8) && length >= 8)
                size = (BinaryPrimitives.ReadInt32BigEndian(content), BinaryPrimitives.ReadInt32BigEndian(content[4..]));
        }
        return null;
    }

    void Receive(Player sender, UploadBytes piece)
    {
        if (!uploads.TryGetValue(sender, out var upload) || upload.Number != piece.Upload)
            uploads[sender] = upload = (piece.Upload, new());
        if (upload.Data.Length + piece.Data.Length > LargestPicture)
        {
            uploads.Remove(sender);
            throw new Refusal("Too large");
        }
        upload.Data.Write(piece.Data);
    }
}
