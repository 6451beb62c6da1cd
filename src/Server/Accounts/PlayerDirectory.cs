namespace Pavuro.Server;

/// <summary>
/// Who is online, and where: an account may play in several worlds at once. Any thread may ask. No room ever waits for another: what is to
/// be done with somebody is left with the room where he is.
/// </summary>
public sealed class PlayerDirectory(SharedDatabase database)
{
    /// <summary>By their accounts. Guests have none.</summary>
    readonly Dictionary<int, List<Player>> online = [];

    /// <summary>Who has the place that each session is good for.</summary>
    readonly Dictionary<Session, Player> places = [];

    /// <summary>All who play, guests too.</summary>
    public int Count
    {
        get
        {
            lock (online)
                return places.Count;
        }
    }

    public bool IsOnline(int account)
    {
        lock (online)
            return online.ContainsKey(account);
    }

    /// <summary>
    /// Does something with the player of an account wherever he is, on one of the next turns there; it may touch that room only. Whoever is
    /// still loading is met as soon as he is in his world, and whoever leaves before isn't. From inside a change of shared data it begins
    /// when that is on disk.
    /// </summary>
    public void Reach(int account, Action<Player> deed) => database.Afterwards(() =>
    {
        Player[] found;
        lock (online)
            found = [.. online.GetValueOrDefault(account) ?? []];
        foreach (var player in found)
            player.Room.Meet(player, deed);
    });

    /// <summary>Whoever had the place of his session goes: he may have lost his connection, or wants several places.</summary>
    internal void Add(Player player)
    {
        lock (online)
        {
            if (places.TryGetValue(player.Session, out var former))
                former.Room.SendAway(former);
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
