using System.Globalization;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Rewards players for the time that they spend playing, building and editing avatars. It is counted per account, in all worlds together
/// and however often they join.
/// </summary>
sealed class PlayTimeModule(Room room) : RoomModule(room)
{
    const int SecondsForDaily = 600;

    public const int XpForDaily = 50;

    const int Minute = 60_000;

    /// <summary>Only minutes in which the player is active count.</summary>
    const int MinutesForReward = 10;

    // Less than clients count down, because they start at another moment.
    const int MinutesForDaily = 8;

    const int XpForPlaying = 20, XpForDressing = 10, XpForAd = 10;
    const int DressingsOfDay = 2, AdsOfDay = 3;

    // The client requires two minutes.
    const int GoldForNewGame = 2, MinutesForNewGame = 1;

    readonly Dictionary<Player, Stay> stays = [];

    sealed class Stay(int since)
    {
        /// <summary>In ms of the room's time.</summary>
        public int CountedTo { get; set; } = since;

        /// <summary>Whether the player can earn something for an ad.</summary>
        public bool IsAdOffered { get; set; }
    }

    static string Today => DateTime.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    static long ThisMinute => DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute;

    string ThisGame => $"game {Room.Record.Id}";

    RewardStore Given => Room.Server.Get<RewardStore>();

    ProgressStore Progress => Room.Server.Get<ProgressStore>();

    RewardModule Rewards => Room.Get<RewardModule>();

    public override void Register(OperationTable operations)
    {
        operations.On<ClaimRewardedAdXp>(Permission.Present, ClaimAd);
        operations.Answer<ClaimPlayingNewGameRewardedGold>(Permission.Present, ClaimNewGame, new RateLimit(0.5, 10));
    }

    public override void OnJoined(Player player)
    {
        if (!player.Profile.IsGuest)
            stays.Add(player, new(Room.Time));
    }

    public override void OnLeaving(Player player) => stays.Remove(player);

    public override void Update()
    {
        foreach (var (player, stay) in stays)
        {
            if (Room.Time - stay.CountedTo < Minute)
                continue;
            stay.CountedTo = Room.Time;
            // Clients of inactive players send nothing.
            if (Room.Time - player.LastOperationTime < Minute)
                Count(player, ThisMinute);
        }
    }

    /// <summary>
    /// Whether the player gets gold for playing here for a while: once for each game that others have made, and for one game a day.
    /// </summary>
    public bool IsNewGame(Player player) =>
        Room.Mode == QBGameMode.Play && !player.Profile.IsGuest && !Room.Record.IsGameOf(player.Profile)
        && !Given.Has(player.Profile, ThisGame) && !Given.Has(player.Profile, $"new game {Today}");

    /// <summary>Whether the player can still receive today's reward for playing a while.</summary>
    public static bool IsDailyLeft(GameServer server, ProfileRecord profile) =>
        !profile.IsGuest && server.Get<RewardStore>().IsLeft(profile, $"daily {Today}", XpForDaily);

    /// <summary>
    /// How many seconds the player still has to play for today's reward, as clients count them down. Returning players continue where they
    /// were.
    /// </summary>
    public static int SecondsToDaily(GameServer server, ProfileRecord profile) =>
        Math.Max(0, SecondsForDaily - MinutesToday(server, profile, ThisMinute) * 60);

    /// <summary>Returns false if the player hasn't played for long enough, or already has today's reward.</summary>
    public bool ClaimDaily(Player player)
    {
        if (MinutesToday(Room.Server, player.Profile, ThisMinute) < MinutesForDaily
            || !Rewards.Give(player, XPRewardType.PlayModeRepeatPlayTime, XpForDaily, $"daily {Today}"))
            return false;
        player.Send(new RewardReceived(XpForDaily, RewardReason.Time, RewardType.XPReward));
        return true;
    }

    /// <summary>Counts a minute in which the player was active. It counts once, in however many worlds they are.</summary>
    internal void Count(Player player, long minute)
    {
        bool isDressing = Room.Mode == QBGameMode.CharacterEditor, isRewarded = false;
        player.Account.Change(profile =>
        {
            var time = profile.PlayTime;
            if (time.Last == minute)
                return;
            time.MinutesToday = MinutesToday(Room.Server, profile, minute) + 1;
            time.Add(minute, Today, isDressing);
            if (Room.Mode == QBGameMode.Play)
                Progress.Change(profile, Room.Record, progress => progress.Game.Playtime += TimeSpan.FromMinutes(1));
            isRewarded = (isDressing ? time.Dressing : time.Playing) % MinutesForReward == 0;
            if (isRewarded && isDressing)
                GiveOfDay(player, XPRewardType.AvatarEditModeRepeatPlayTime, XpForDressing, "dressing", DressingsOfDay);
            else if (isRewarded)
                Rewards.Give(player, Room.Mode == QBGameMode.Play
                    ? XPRewardType.PlayModeRepeatPlayTime
                    : XPRewardType.EditModeRepeatPlayTime, XpForPlaying, $"{time.Playing} minutes");
        });
        if (!isRewarded || Room.Mode != QBGameMode.Play || !Given.IsLeft(player.Profile, OfDay("ad", AdsOfDay), XpForAd))
            return;
        stays[player].IsAdOffered = true;
        player.Send(new XpRewardedAdReady());
    }

    /// <summary>
    /// The minutes that count for today's reward. Clients don't notice midnight, so a countdown that is running then continues.
    /// </summary>
    static int MinutesToday(GameServer server, ProfileRecord profile, long minute)
    {
        var time = profile.PlayTime;
        bool isRunning = time.Today == Today
            || minute - time.Last < MinutesForReward && !server.Get<RewardStore>().Has(profile, $"daily {time.Today}");
        return isRunning ? time.MinutesToday : 0;
    }

    void ClaimAd(Player sender, ClaimRewardedAdXp claim)
    {
        if (!stays.TryGetValue(sender, out var stay) || !stay.IsAdOffered)
            throw new RejectedException("No ad was offered");
        stay.IsAdOffered = false;
        if (claim.IsSeen)
            GiveOfDay(sender, XPRewardType.RewardedAd, XpForAd, "ad", AdsOfDay);
    }

    void ClaimNewGame(Player sender, ClaimPlayingNewGameRewardedGold claim)
    {
        // All of it or nothing, because the player may request this in two worlds at the same time.
        Room.Server.RunInTransaction(() =>
        {
            if (!IsNewGame(sender) || Progress.Find(sender.Profile, Room.Record).Game.Playtime.TotalMinutes < MinutesForNewGame
                || !Given.Give(sender.Account, $"new game {Today}", xp: 0, gold: 0)
                || !Rewards.GiveGold(sender, GoldForNewGame, ThisGame))
                throw new RejectedException("No reward is available here");
            // Other windows of this player would still offer it. Clients accept this response without a request.
            Room.Server.Players.PostTo(sender.Profile.Id, player =>
            {
                if (player != sender)
                    player.Connection.Answer(MessageCode<ClaimPlayingNewGameRewardedGold>.Value, 0);
            });
        });
    }

    /// <summary>Gives a reward at most the given number of times a day.</summary>
    void GiveOfDay(Player player, XPRewardType type, int xp, string reason, int times)
    {
        for (int time = 1; time <= times; time++)
            if (Rewards.Give(player, type, xp, OfDay(reason, time)))
                return;
    }

    static string OfDay(string reason, int time) => $"{reason} {time} of {Today}";
}

public sealed partial class ProfileRecord
{
    public PlayTime PlayTime { get; set; } = new();
}

/// <summary>The minutes in which a player was active.</summary>
public sealed class PlayTime
{
    /// <summary>The last active minute, counted from year 1.</summary>
    public long Last { get; set; }

    /// <summary>Playing or building in worlds.</summary>
    public int Playing { get; set; }

    /// <summary>Editing avatars.</summary>
    public int Dressing { get; set; }

    /// <summary>The day, in UTC, of the last active minute.</summary>
    public string Today { get; set; } = "";

    /// <summary>The minutes for that day's reward.</summary>
    public int MinutesToday { get; set; }

    internal void Add(long minute, string today, bool isDressing)
    {
        (Last, Today) = (minute, today);
        if (isDressing)
            Dressing++;
        else
            Playing++;
    }
}
