using System.Buffers.Binary;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Pictures come in pieces, and another message says afterwards what they show. Each player has one at a time.</summary>
sealed class PictureArea(Room room) : Area(room)
{
    const int LargestPicture = 4_000_000, SizeEnd = 24;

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
        if (!uploads.Remove(player, out var upload) || upload.Data.ToArray() is var picture && !picture.AsSpan().StartsWith(pngSignature))
            throw new Refusal("No picture has come");
        // The first thing in such a file is its size.
        if (side is { } pixels && !(picture.Length > SizeEnd && BinaryPrimitives.ReadInt32BigEndian(picture.AsSpan(SizeEnd - 8)) == pixels
            && BinaryPrimitives.ReadInt32BigEndian(picture.AsSpan(SizeEnd - 4)) == pixels))
            throw new Refusal("Not the size of such pictures");
        return picture;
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
