/*
 * Holds one avatar's shop data, unchangeable once constructed, and converts it to and from a
 * packed stream. Write and the stream constructor must agree on the order of fields.
 */
namespace Pavuro.Model;

/// <summary>An avatar's data for the avatar shop.</summary>
public sealed class QbAvatarMetaData(int avatarID, string name, int priceGold, bool isOnMarketPlace, bool canBeSoldOnMarketPlace)
{
    public QbAvatarMetaData() : this(-1, "", -1, false, false) { }

    /// <summary>
    /// Arguments are evaluated left to right, so the reads match Write. Swapping the two booleans
    /// would still compile but exchange their values.
    /// </summary>
    public QbAvatarMetaData(BytePacker stream)
        : this(stream.ReadInt32(), stream.ReadString(), stream.ReadInt32(), stream.ReadBoolean(), stream.ReadBoolean()) { }

    public int AvatarID { get; } = avatarID;

    public string Name { get; } = name;

    public int PriceGold { get; } = priceGold;

    /// <summary>Whether it is currently for sale.</summary>
    public bool IsOnMarketPlace { get; } = isOnMarketPlace;

    public bool CanBeSoldOnMarketPlace { get; } = canBeSoldOnMarketPlace;

    public byte[] ToByteArray()
    {
        var stream = new BytePacker();
        Write(stream);
        return stream.ToArray();
    }

    /// <summary>
    /// QbAvatarMetaDataWoMap writes a world object id before each record; its MinEntrySize depends
    /// on the fields written here.
    /// </summary>
    public void Write(BytePacker stream)
    {
        stream.Write(AvatarID);
        stream.Write(Name);
        stream.Write(PriceGold);
        stream.Write(IsOnMarketPlace);
        stream.Write(CanBeSoldOnMarketPlace);
    }

    public override string ToString() =>
        $"avatarID: {AvatarID}. name: {Name}. priceGold: {PriceGold}. " +
        $"isOnMarketPlace: {IsOnMarketPlace}. canBeSoldOnMarketPlace: {CanBeSoldOnMarketPlace}.";
}
