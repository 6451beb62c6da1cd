using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Administrators remove players from the game, owners from building in their worlds. Whoever has to go is told why, and stays out.
/// </summary>
sealed class ModerationArea(Room room) : Area(room)
{
    // In ms: so long a client may take to read why, and to go by itself.
    const int Patience = 3000;

    // Who was only sent away may come back then.
    static readonly TimeSpan absence = TimeSpan.FromMinutes(10);

    // For longer than anybody plays.
    const int MostHours = 1_000_000;

    /// <summary>Who has been told to go, and when he goes at the latest.</summary>
    readonly Dictionary<Player, int> leaving = [];

    public override void Register(OperationTable operations)
    {
        operations.On<AdminOperation>(Right.Administrate, Judge);
        operations.On<OwnerOperation>(Right.Present, RevokeEditRights);
    }

    public override void Update()
    {
        foreach (var (player, time) in leaving)
            if (Room.Time - time > 0)
                player.Connection.Disconnect(DisconnectCause.Logic);
    }

    public override void OnLeaving(Player player) => leaving.Remove(player);

    /// <summary>Why somebody can't come in; null when he can.</summary>
    public static PlayerRemoved? FindReason(ProfileRecord profile, WorldRecord world, QBGameMode mode)
    {
        if (profile.BannedUntil is { } end && end > DateTime.UtcNow)
            return new(RemovalCause.Banned, profile.BanReason,
                end == DateTime.MaxValue ? 0 : (int)Math.Ceiling((end - DateTime.UtcNow).TotalHours));
        return mode == QBGameMode.Edit && world.Barred.Contains(profile.Id) ? new(RemovalCause.NoBuilder, "", 0) : null;
    }

    /// <summary>The same for who was sent away from here not long ago, with the session that he shows again.</summary>
    public static PlayerRemoved? FindReason(Session session, TimeProvider clock) =>
        session.Removal is { } removal && clock.GetElapsedTime(removal.Time) < absence
            ? new(RemovalCause.Kicked, removal.Reason, 0) : null;

    public void Remove(Player player, PlayerRemoved reason)
    {
        player.MustGo = true;
        if (leaving.TryAdd(player, Room.Time + Patience))
            player.Send(reason);
    }

    void Judge(Player sender, AdminOperation order)
    {
        string reason = ChatText.Clean(order.Reason);
        if (order is { Guest: { } guest, Action: AdminOperation.Kick })
        {
            SendAway(Room.Players.FirstOrDefault(player => player.Actor == guest && player.Profile.IsGuest)
                ?? throw new Refusal($"No guest {guest}"), reason);
            return;
        }
        var target = FindOther(sender, order.ProfileId);
        if (order.Action == AdminOperation.Kick)
        {
            foreach (var player in Room.Players.Where(player => player.Profile.Id == order.ProfileId))
                SendAway(player, reason);
            return;
        }
        var end = order.Action switch
        {
            AdminOperation.Ban when order.Hours is > 0 and <= MostHours => DateTime.UtcNow.AddHours(order.Hours),
            AdminOperation.Expel => DateTime.MaxValue,
            _ => throw new Refusal($"No such punishment: {order}"),
        };
        target.Change(profile => (profile.BannedUntil, profile.BanReason) = (end, reason));
        Room.Server.Players.Reach(order.ProfileId,
            player => player.Room.Get<ModerationArea>().Remove(player, FindReason(player.Profile, player.Room.Record, player.Room.Mode)!));
    }

    void RevokeEditRights(Player sender, OwnerOperation order)
    {
        if (Room.Mode != QBGameMode.Edit || !sender.Has(Right.Own) && !sender.Has(Right.Administrate))
            throw new Refusal("Isn't his world", Refusal.NotAuthorised);
        if (order.Action != OwnerOperation.RevokeEditRights || FindOther(sender, order.ProfileId).Value.Id == Room.Record.Owner)
            throw new Refusal($"Can't be done: {order}");
        Room.Server.Worlds.Find(Room.Record.Id)!.Change(world => world.Barred.Add(order.ProfileId));
        foreach (var player in Room.Players.Where(player => player.Profile.Id == order.ProfileId))
            Remove(player, new(RemovalCause.NoBuilder, "", 0));
    }

    SharedRecord<ProfileRecord> FindOther(Player sender, int profile) =>
        profile > 0 && profile != sender.Profile.Id && Room.Server.Profiles.Find(profile) is { } found
        ? found : throw new Refusal($"Nobody to remove: {profile}");

    void SendAway(Player player, string reason)
    {
        player.Session.Removal = new(reason, Room.Server.Clock.GetTimestamp());
        Remove(player, new(RemovalCause.Kicked, reason, 0));
    }
}

public sealed partial class ProfileRecord
{
    /// <summary>Until then he can't play. The end of time for those who never can again.</summary>
    public DateTime? BannedUntil { get; set; }

    public string BanReason { get; set; } = "";
}
