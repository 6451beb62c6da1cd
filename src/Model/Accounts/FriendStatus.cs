namespace Pavuro.Model;

/// <summary>How a friendship stands.</summary>
public enum FriendStatus
{
    Invalid = -1,
    Pending = 1,
    Accepted = 2,
    Rejected = 3,
    Deleted = 4,
}
