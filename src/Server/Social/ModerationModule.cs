using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Administrators can kick or ban players, and owners can remove builders from their worlds. The players receive the reason. Kicked players
/// can return after ten minutes, or with a new session.
/// </summary>
sealed class ModerationModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. How long a client may take to show the reason and to disconnect by itself.</summary>
    const int Timeout = 3000;

    /// <summary>After this time, kicked players can return.</summary>
    static readonly TimeSpan absence = TimeSpan.FromMinutes(10);

    /// <summary>Longer bans are permanent.</summary>
    const int MaxHours = 1_000_000;

    /// <summary>Players who have been removed, and when they are disconnected at the latest.</summary>
    readonly Dictionary<Player, int> leaving = [];

    public override void Register(OperationTable operations)
    {
        operations.On<AdminOperation>(Permission.Administrate, Judge);
        operations.On<OwnerOperation>(Permission.Present, RevokeEditRights);
    }

    public override void Update()
    {
        foreach (var (player, time) in leaving)
            if (Room.Time - time > 0)
                player.Connection.Disconnect(DisconnectCause.Logic);
    }

    public override void OnLeaving(Player player) => leaving.Remove(player);

    /// <summary>Why a player can't enter; null if they can.</summary>
    public static PlayerRemoved? FindReason(ProfileRecord profile, WorldRecord world, QBGameMode mode)
    {
        if (profile.BannedUntil is { } end && end > DateTime.UtcNow)
            return new(RemovalCause.Banned, profile.BanReason,
                end == DateTime.MaxValue ? 0 : (int)Math.Ceiling((end - DateTime.UtcNow).TotalHours));
        return mode == QBGameMode.Edit && world.Barred.Contains(profile.Id) ? new(RemovalCause.NoBuilder, "", 0) : null;
    }

    /// <summary>The same for players who were recently kicked and use the same session again.</summary>
    public static PlayerRemoved? FindReason(Session session, TimeProvider clock) =>
        session.Removal is { } removal && clock.GetElapsedTime(removal.Time) < absence
            ? new(RemovalCause.Kicked, removal.Reason, 0) : null;

    public void Remove(Player player, PlayerRemoved reason)
    {
        player.IsKicked = true;
        if (leaving.TryAdd(player, Room.Time + Timeout))
            player.Send(reason);
    }

    void Judge(Player sender, AdminOperation order)
    {
        string reason = ChatText.Clean(order.Reason);
        if (order is { Guest: { } guest, Action: AdminOperation.Kick })
        {
            SendAway(Room.FindPlayer(guest) is { Profile.IsGuest: true } player
                ? player : throw new RejectedException($"No guest {guest}"), reason);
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
            AdminOperation.Ban when order.Hours is > 0 and <= MaxHours => DateTime.UtcNow.AddHours(order.Hours),
            AdminOperation.Ban when order.Hours > MaxHours => DateTime.MaxValue,
            AdminOperation.Expel => DateTime.MaxValue,
            _ => throw new RejectedException($"Invalid action: {order}"),
        };
        target.Change(profile => (profile.BannedUntil, profile.BanReason) = (end, reason));
        Room.Server.Players.PostTo(order.ProfileId,
            player => player.Room.Get<ModerationModule>().Remove(player,
                FindReason(player.Profile, player.Room.Record, player.Room.Mode)!));
    }

    void RevokeEditRights(Player sender, OwnerOperation order)
    {
        if (Room.Mode != QBGameMode.Edit || !sender.Has(Permission.Own) && !sender.Has(Permission.Administrate))
            throw new RejectedException("The player doesn't own this world", RejectedException.NotAuthorised);
        if (order.Action != OwnerOperation.RevokeEditRights || FindOther(sender, order.ProfileId).Value.Id == Room.Record.Owner)
            throw new RejectedException($"Invalid action: {order}");
        Room.Server.Worlds.Find(Room.Record.Id)!.Change(world => world.Barred.Add(order.ProfileId));
        foreach (var player in Room.Players.Where(player => player.Profile.Id == order.ProfileId))
            Remove(player, new(RemovalCause.NoBuilder, "", 0));
    }

    SharedRecord<ProfileRecord> FindOther(Player sender, int profile) =>
        profile > 0 && profile != sender.Profile.Id && Room.Server.Profiles.Find(profile) is { } found
        ? found : throw new RejectedException($"Account {profile} can't be removed");

    void SendAway(Player player, string reason)
    {
        player.Session.Removal = new(reason, Room.Server.Clock.GetTimestamp());
        Remove(player, new(RemovalCause.Kicked, reason, 0));
    }
}

public sealed partial class ProfileRecord
{
    /// <summary>The player can't play until then. The maximum value means forever.</summary>
    public DateTime? BannedUntil { get; set; }

    public string BanReason { get; set; } = "";
}
