/*
 * Numbers the states of a friendship; 0 is unnamed, so a default value matches none.
 */
namespace Pavuro.Model;

public enum FriendStatus
{
    Invalid = -1,
    Pending = 1,
    Accepted = 2,
    Rejected = 3,
    Deleted = 4,
}
