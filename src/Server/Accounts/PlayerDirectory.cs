namespace Pavuro.Server;

/// <summary>
/// Tracks which players are online, and in which rooms. An account can play in several worlds at the same time. Can be used on any thread.
/// Rooms never wait for each other: actions for a player are posted to the room where they are.
/// </summary>
public sealed class PlayerDirectory(SharedDatabase database)
{
    /// <summary>By account. Guests have none.</summary>
    readonly Dictionary<int, List<Player>> online = [];

    /// <summary>The player who uses each session.</summary>
    readonly Dictionary<Session, Player> places = [];

    /// <summary>The number of players, including guests.</summary>
    public int Count
    {
        get
        {
            lock (online)
                return places.Count;
        }
    }

    /// <summary>
    /// Runs an action for the player of an account in every room where they are, during one of its next ticks. It may only access that
    /// room. If the player is still loading, it runs as soon as they are present; if they leave before that, it doesn't run. Inside a
    /// change of shared data, it is posted after that is saved.
    /// </summary>
    public void PostTo(int account, Action<Player> action) => database.AfterCommit(() =>
    {
        Player[] found;
        lock (online)
            found = [.. online.GetValueOrDefault(account) ?? []];
        foreach (var player in found)
            player.Room.PostTo(player, action);
    });

    /// <summary>
    /// Adds a player, and disconnects the previous one with the same session, who is in another room, such as an earlier version of the
    /// world. In the same room, <see cref="Room.Admit"/> has already done it.
    /// </summary>
    internal void Add(Player player)
    {
        lock (online)
        {
            if (places.TryGetValue(player.Session, out var former))
                former.Room.Replace(former);
            places[player.Session] = player;
            if (player.Profile.IsGuest)
                return;
            if (online.TryGetValue(player.Profile.Id, out var others))
                others.Add(player);
            else
                online.Add(player.Profile.Id, [player]);
        }
    }

    internal void Remove(Player player)
    {
        lock (online)
        {
            if (places.GetValueOrDefault(player.Session) == player)
                places.Remove(player.Session);
            if (online.TryGetValue(player.Profile.Id, out var all) && all.Remove(player) && all.Count == 0)
                online.Remove(player.Profile.Id);
        }
    }
}
