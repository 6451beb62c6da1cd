using System.Globalization;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// What players get for the time that they play, build and dress up. It is counted by account, in whatever worlds they are and however
/// often they come.
/// </summary>
sealed class PlayTimeArea(Room room) : Area(room)
{
    const int SecondsForDaily = 600;

    public const int XpForDaily = 50;

    const int Minute = 60_000;

    /// <summary>Of those in which he does something.</summary>
    const int MinutesForReward = 10;

    // Clients count from another moment on.
    const int MinutesForDaily = 8;

    const int XpForPlaying = 20, XpForDressing = 10, XpForAd = 10;
    const int DressingsOfDay = 2, AdsOfDay = 3;

    // His client lets him play for two minutes.
    const int GoldForNewGame = 2, MinutesForNewGame = 1;

    readonly Dictionary<Player, Stay> stays = [];

    sealed class Stay(int since)
    {
        /// <summary>In ms of the room's time.</summary>
        public int CountedTo { get; set; } = since;

        /// <summary>He can earn something by an advertisement.</summary>
        public bool IsAdOffered { get; set; }
    }

    static string Today => DateTime.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    string ThisGame => $"game {Room.Record.Id}";

    RewardStore Given => Room.Server.Get<RewardStore>();

    ProgressStore Progress => Room.Server.Get<ProgressStore>();

    RewardArea Rewards => Room.Get<RewardArea>();

    public override void Register(OperationTable operations)
    {
        operations.On<ClaimRewardedAdXp>(Right.Present, ClaimAd);
        operations.Answer<ClaimPlayingNewGameRewardedGold>(Right.Present, ClaimNewGame, new Rate(0.5, 10));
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
            // Whoever only stands there sends nothing.
            if (Room.Time - player.LastHeard < Minute)
                Count(player, DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute);
        }
    }

    /// <summary>
    /// Whether playing here for a while brings the player gold: once for each game that others have made, and one of them a day.
    /// </summary>
    public bool IsNewGame(Player player) =>
        Room.Mode == QBGameMode.Play && !player.Profile.IsGuest && player.Profile.Id != Room.Record.Owner
        && !Given.Has(player.Profile, ThisGame) && !Given.Has(player.Profile, $"new game {Today}");

    /// <summary>Whether there is something today for who plays a while.</summary>
    public static bool IsDailyLeft(GameServer server, ProfileRecord profile) =>
        !profile.IsGuest && server.Get<RewardStore>().IsLeft(profile, $"daily {Today}", XpForDaily);

    /// <summary>What the reward of the day still takes, as clients count it down. Whoever comes back goes on where he was.</summary>
    public static int SecondsToDaily(ProfileRecord profile) =>
        Math.Max(0, SecondsForDaily - (profile.PlayTime.Today == Today ? profile.PlayTime.MinutesToday * 60 : 0));

    /// <summary>False when he hasn't played for long enough, or has had it.</summary>
    public bool ClaimDaily(Player player)
    {
        var time = player.Profile.PlayTime;
        if (time.Today != Today || time.MinutesToday < MinutesForDaily
            || !Rewards.Give(player, XPRewardType.PlayModeRepeatPlayTime, XpForDaily, $"daily {Today}"))
            return false;
        player.Send(new RewardReceived(XpForDaily, RewardReason.Time, RewardType.XPReward));
        return true;
    }

    /// <summary>He has done something in this minute. That counts once, in however many worlds he is.</summary>
    internal void Count(Player player, long minute)
    {
        bool isDressing = Room.Mode == QBGameMode.CharacterEditor, isRewarded = false;
        player.Account.Change(profile =>
        {
            var time = profile.PlayTime;
            if (time.Last == minute)
                return;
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

    void ClaimAd(Player sender, ClaimRewardedAdXp claim)
    {
        if (!stays.TryGetValue(sender, out var stay) || !stay.IsAdOffered)
            throw new Refusal("No advertisement was offered");
        stay.IsAdOffered = false;
        if (claim.IsSeen)
            GiveOfDay(sender, XPRewardType.RewardedAd, XpForAd, "ad", AdsOfDay);
    }

    void ClaimNewGame(Player sender, ClaimPlayingNewGameRewardedGold claim)
    {
        // Both or none of it: he may ask in two worlds at once.
        Room.Server.Together(() =>
        {
            if (!IsNewGame(sender) || Progress.Find(sender.Profile, Room.Record).Game.Playtime.TotalMinutes < MinutesForNewGame
                || !Given.Give(sender.Account, $"new game {Today}", xp: 0, gold: 0)
                || !Rewards.GiveGold(sender, GoldForNewGame, ThisGame))
                throw new Refusal("Nothing to be earned here");
        });
    }

    /// <summary>So often a day, and no more.</summary>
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

/// <summary>The minutes in which somebody has done something.</summary>
public sealed class PlayTime
{
    /// <summary>The last of them, counted from year 1.</summary>
    public long Last { get; set; }

    /// <summary>In worlds, playing or building.</summary>
    public int Playing { get; set; }

    /// <summary>Working on his figures.</summary>
    public int Dressing { get; set; }

    /// <summary>The day, in UTC, of <see cref="MinutesToday"/>.</summary>
    public string Today { get; set; } = "";

    public int MinutesToday { get; set; }

    internal void Add(long minute, string today, bool isDressing)
    {
        MinutesToday = today == Today ? MinutesToday + 1 : 1;
        (Last, Today) = (minute, today);
        if (isDressing)
            Dressing++;
        else
            Playing++;
    }
}
