using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Pavuro.Model;

/// <summary>The shop data of a player's avatars, by the ids of the world objects that show them.</summary>
public sealed class QbAvatarMetaDataWoMap
{
    /// <summary>An entry without a name.</summary>
    const int MinEntrySize = 15;

    readonly OrderedDictionary<int, QbAvatarMetaData> avatars = [];

    public QbAvatarMetaDataWoMap() { }

    public QbAvatarMetaDataWoMap(BytePacker stream)
    {
        int count = stream.ReadCount(MinEntrySize);
        for (int i = 0; i < count; i++)
            avatars.Add(stream.ReadInt32(), new(stream));
    }

    public bool TryGetValue(int worldObjectId, [NotNullWhen(true)] out QbAvatarMetaData? avatar) =>
        avatars.TryGetValue(worldObjectId, out avatar);

    /// <summary>Adds or replaces an avatar's data.</summary>
    public void Add(int worldObjectId, QbAvatarMetaData avatar) => avatars[worldObjectId] = avatar;

    /// <summary>Moves an avatar's data to another world object.</summary>
    public void ResetAvatar(int previousId, int newId)
    {
        if (!avatars.TryGetValue(previousId, out var avatar))
            throw new ArgumentException("AvatarWo not present in avatarWOIDAvatarMetaData");
        avatars.Add(newId, avatar);
        avatars.Remove(previousId);
    }

    public byte[] ToByteArray()
    {
        var stream = new BytePacker();
        stream.Write(avatars.Count);
        foreach (var (id, avatar) in avatars)
        {
            stream.Write(id);
            avatar.Write(stream);
        }
        return stream.ToArray();
    }

    public override string ToString()
    {
        var text = new StringBuilder($"Count: {avatars.Count}.\n");
        foreach (var (id, avatar) in avatars)
            text.Append($"WoID {id}. MetaData {avatar}.\n");
        return text.ToString();
    }
}
