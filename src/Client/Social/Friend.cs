namespace Pavuro.Client.Social;

/// <summary>A friendship, or a request for one.</summary>
/// <param name="friendID">The server's number for it.</param>
/// <param name="profileID">The other player.</param>
public sealed class Friend(int friendID, int profileID, FriendStatus status)
{
    public int FriendID { get; } = friendID;

    public int ProfileID { get; } = profileID;

    public FriendStatus Status { get; set; } = status;
}
