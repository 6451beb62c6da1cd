using System.Buffers.Binary;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Receives images, which arrive in pieces. A later message says what they show. Each player can upload one image at a time.
/// </summary>
sealed class ImageUploadModule(Room room) : RoomModule(room)
{
    /// <summary>In bytes, and in pixels per side.</summary>
    const int MaxBytes = 4_000_000, MaxSide = 8192;

    /// <summary>In bytes, around each chunk of a PNG file: length and name before it, checksum after it.</summary>
    const int Frame = 12;

    /// <summary>In bytes. Everything in the file except the pixels.</summary>
    const int Rest = 20_000;

    static readonly byte[] pngSignature = [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n'];

    readonly Dictionary<Player, (int Number, MemoryStream Data)> uploads = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer<UploadBytes>(Permission.Shape, Receive);
        operations.Answer<UploadScreenshot>(Permission.Shape, (sender, picture) =>
        {
            if (picture.Type == ImageType.Avatar && Room.Mode == QBGameMode.CharacterEditor)
                Room.Get<AvatarEditorModule>().SavePicture(sender);
            else if (picture.Type == ImageType.Planet && sender.Has(Permission.Own))
                SavePicture(sender);
            else
                throw new RejectedException($"Images of {picture.Type} can't be saved here", RejectedException.NotAuthorised);
        });
    }

    public override void OnLeaving(Player player) => uploads.Remove(player);

    /// <summary>Saves the player's last upload as the image of this world.</summary>
    public void SavePicture(Player player) => Room.Server.Worlds.SavePicture(Room.Record, Take(player));

    /// <summary>Returns the player's last upload, as a PNG file. It can only be used once.</summary>
    /// <param name="side">The required width and height in pixels, if any.</param>
    public byte[] Take(Player player, int? side = null)
    {
        if (!uploads.Remove(player, out var upload))
            throw new RejectedException("No image was uploaded");
        byte[] picture = upload.Data.ToArray();
        var (width, height) = SizeOf(picture) ?? throw new RejectedException("The image is invalid or incomplete");
        if (width is < 1 or > MaxSide || height is < 1 or > MaxSide || side is { } pixels && (width != pixels || height != pixels))
            throw new RejectedException($"Invalid image size: {width} x {height}");
        // Four bytes per pixel are enough even without compression. Anything beyond that isn't part of the visible image.
        if (side * side * 4 + Rest < picture.Length)
            throw new RejectedException($"{picture.Length} bytes are too many for {side} pixels per side");
        return picture;
    }

    /// <summary>The size in pixels; null if this isn't a complete PNG file.</summary>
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
        if (upload.Data.Length + piece.Data.Length > MaxBytes)
        {
            uploads.Remove(sender);
            throw new RejectedException("The image is too large");
        }
        upload.Data.Write(piece.Data);
    }
}
