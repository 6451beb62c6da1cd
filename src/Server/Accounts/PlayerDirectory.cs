namespace Pavuro.Server;

/// <summary>
/// Who is online, and where: an account may play in several worlds at once. Any thread may ask. No room ever waits for another: what is to be
/// done with somebody is left with the room where he is.
/// </summary>
public sealed class PlayerDirectory(SharedDatabase database)
{
    /// <summary>By their accounts. Guests have none.</summary>
    readonly Dictionary<int, List<Player>> online = [];

    public bool IsOnline(int account)
    {
        lock (online)
            return online.ContainsKey(account);
    }

    /// <summary>
    /// Does something with the player of an account wherever he is, on one of the next turns there; it may touch that room only. Whoever is still
    /// loading is met as soon as he is in his world, and whoever leaves before isn't. From inside a change of shared data it begins when that is
    /// on disk.
    /// </summary>
    public void Reach(int account, Action<Player> deed) => database.Afterwards(() =>
    {
        Player[] found;
        lock (online)
            found = [.. online.GetValueOrDefault(account) ?? []];
        foreach (var player in found)
            player.Room.Meet(player, deed);
    });

    internal void Add(Player player)
    {
        if (player.Profile.IsGuest)
            return;
        lock (online)
            if (online.TryGetValue(player.Profile.Id, out var others))
                others.Add(player);
            else
                online.Add(player.Profile.Id, [player]);
    }

    internal void Remove(Player player)
    {
        lock (online)
            if (online.TryGetValue(player.Profile.Id, out var all) && all.Remove(player) && all.Count == 0)
                online.Remove(player.Profile.Id);
    }
}
