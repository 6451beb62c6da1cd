using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Pictures come in pieces, and another message says afterwards what they show. Each player has one at a time.</summary>
sealed class PictureArea(Room room) : Area(room)
{
    const int LargestPicture = 4_000_000;

    static readonly byte[] pngSignature = [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n'];

    readonly Dictionary<Player, (int Number, MemoryStream Data)> uploads = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer<UploadBytes>(Right.Build, Receive);
        operations.Answer<UploadScreenshot>(Right.Own, (sender, picture) =>
        {
            if (picture.Type != ImageType.Planet)
                throw new Refusal("Pictures of worlds only");
            SavePicture(sender);
        });
    }

    public override void OnLeaving(Player player) => uploads.Remove(player);

    /// <summary>What the player has sent last shows this world.</summary>
    public void SavePicture(Player player)
    {
        if (!uploads.Remove(player, out var upload) || !upload.Data.ToArray().AsSpan().StartsWith(pngSignature))
            throw new Refusal("No picture has come");
        Room.Server.Worlds.SavePicture(Room.Record, upload.Data.ToArray());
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
