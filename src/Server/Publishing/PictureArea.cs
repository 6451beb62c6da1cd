using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Pictures come in pieces, and another message says afterwards what they show. Each player has one at a time.</summary>
sealed class PictureArea(Room room) : Area(room)
{
    const int LargestPicture = 4_000_000;

    static readonly byte[] pngSignature = [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n'];

    readonly Dictionary<Player, (int Number, MemoryStream Data)> uploads = [];

    public override void Register(OperationTable operations)
    {
        operations.Answer(QBOperationCodes.UploadBytes, Right.Present, Receive);
        operations.Answer(QBOperationCodes.UploadScreenshot, Right.Own, (sender, parameters) =>
        {
            if (parameters.Get<ImageType>(Param.ImageType) != ImageType.Planet)
                throw new Refusal("Pictures of worlds only");
            SavePicture(sender);
            return null;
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

    ParameterTable? Receive(Player sender, ParameterTable parameters)
    {
        int number = parameters.Get<int>(Param.Id);
        byte[] piece = parameters.Get<byte[]>(Param.Payload);
        if (!uploads.TryGetValue(sender, out var upload) || upload.Number != number)
            uploads[sender] = upload = (number, new());
        if (upload.Data.Length + piece.Length > LargestPicture)
        {
            uploads.Remove(sender);
            throw new Refusal("Too large");
        }
        upload.Data.Write(piece);
        return null;
    }
}
