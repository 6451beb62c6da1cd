namespace Pavuro.Client.Progression;

/// <summary>The badges that stand for levels. Being built here.</summary>
public static class BadgeManager
{
    /// <summary>How many friends a player of that level may have.</summary>
    public static int GetFriendsLimit(int level) => 200;
}
