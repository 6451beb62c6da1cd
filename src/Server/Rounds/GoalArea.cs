using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What players reach and take. Their clients say what they touch; whether it counts is decided here.</summary>
sealed class GoalArea(Room room) : Area(room)
{
    /// <summary>In ms: from the start to the beginning of a run.</summary>
    public const int LongestWait = 1000 * (Lives.WayBack + Lives.RunCountdown);

    /// <summary>The stars that somebody has found for his team.</summary>
    readonly HashSet<(int Thing, int Actor)> found = [];

    /// <summary>
    /// When whose account last got something for a thing, in ms of the room's time. Changing sides or coming back is no way to more.
    /// </summary>
    readonly Dictionary<(int Thing, int Profile), int> earned = [];

    readonly Dictionary<Player, Run> runs = [];

    readonly Dictionary<Player, int> joinedAt = [];

    /// <summary>Against time, in ms of the room's.</summary>
    /// <param name="Place">Where the player waits for it.</param>
    /// <param name="Since">When he came there.</param>
    /// <param name="Left">When he went, if he has.</param>
    public sealed record Run(Vector3 Place, int Since, int? Left = null);

    public override void Register(OperationTable operations)
    {
        operations.On<ReportCaptureFlag>(Right.Present, (sender, report) => CaptureFlag(sender, Find(report.Flag)));
        operations.On<ReportReachedTimeAttackFlag>(Right.Present, (sender, report) => EndRun(sender, Find(report.Flag), report.Time));
    }

    public override void OnRoundStarting()
    {
        found.Clear();
        earned.Clear();
        foreach (var player in Room.Players)
            OnStart(player, PlaceOf(player));
    }

    public override void OnJoined(Player player)
    {
        joinedAt[player] = Room.Time;
        OnStart(player, PlaceOf(player));
        // What is taken for a whole team stands in the star.
        if (StarsOf(player) is { Length: > 0 } stars && !Room.Get<RoundArea>().AreThereTeams)
            Room.OnceAnswered(() => Array.ForEach(stars, star => player.Send(new CollectiblePickedUp(player.Actor, star))));
    }

    public override void OnLeaving(Player player)
    {
        joinedAt.Remove(player);
        runs.Remove(player);
    }

    /// <summary>The player is where players start: that is where runs begin, and each ends with a flag.</summary>
    public void OnStart(Player player, Vector3 place) => runs[player] = new(place, Room.Time);

    /// <summary>The run for which the player waits; none for who has begun it, or doesn't run.</summary>
    public Run? AwaitedRun(Player player) => runs.GetValueOrDefault(player) is { Left: null } run ? run : null;

    /// <summary>The player has left his start: his run has begun by now, whatever his client says.</summary>
    /// <param name="ago">In ms, at most.</param>
    public void OnSetOff(Player player, int ago) =>
        runs[player] = runs[player] with { Left = Room.Time - Math.Min(ago, Room.Time - runs[player].Since) };

    /// <summary>He has changed sides: every star is there for him again.</summary>
    public void Forget(Player player) => found.RemoveWhere(touch => touch.Actor == player.Actor);

    public int[] StarsOf(Player player) => [.. found.Where(touch => touch.Actor == player.Actor).Select(touch => touch.Thing)];

    /// <summary>The player had found these before he went.</summary>
    public void Recall(Player player, int[] stars) => found.UnionWith(stars.Select(star => (star, player.Actor)));

    /// <summary>Something of the player's has come to a thing.</summary>
    /// <param name="visitor">The world object that came.</param>
    public void Touch(Player player, WorldObjectNode thing, int visitor)
    {
        Action? touch = thing.WorldObjectType switch
        {
            WorldObjectType.CollectibleItem => () => TakeStar(player, thing),
            WorldObjectType.GamePoint or WorldObjectType.GamePointChest => () => TakeCrystals(player, thing),
            WorldObjectType.CollectTheItemCollectableInstance => () => Room.Get<DeliveryArea>().Take(player, thing, visitor),
            WorldObjectType.CollectTheItemDropOff => () => Room.Get<DeliveryArea>().Deliver(player, thing, visitor),
            _ => null,
        };
        if (touch == null)
            return;
        CheckNear(player, thing);
        touch();
    }

    /// <summary>The player has done what the thing is there for, and gets what its builder has set on that.</summary>
    public void Reward(Player player, WorldObjectNode? thing)
    {
        if (ModeObjects.RewardOf(thing) is > 0 and var points)
            Room.Get<TierArea>().Give(player, points);
    }

    /// <summary>The same, if he hasn't had it in this round.</summary>
    void RewardOnce(Player player, WorldObjectNode thing)
    {
        if (earned.TryAdd((thing.Id, player.Profile.Id), Room.Time))
            Reward(player, thing);
    }

    // Where teams play, a star counts once for each.
    void TakeStar(Player player, WorldObjectNode star)
    {
        bool isNew = found.Add((star.Id, player.Actor));
        if (Room.Get<RoundArea>().AreThereTeams)
        {
            var teams = (DataDictionary)star.RunTimeData[LiveValue.TakenByList]!;
            isNew = teams.TryAdd($"{player.Team}", true);
        }
        var news = new CollectiblePickedUp(player.Actor, star.Id);
        if (!isNew)
        {
            // He awaits an answer all the same.
            player.Send(news);
            return;
        }
        Room.ToAll(news);
        RewardOnce(player, star);
        Room.Get<RoundArea>().Count(player, GameStatCounterType.Collectible);
    }

    void TakeCrystals(Player player, WorldObjectNode thing)
    {
        if (player.Profile.IsGuest)
            return;
        if (earned.TryGetValue((thing.Id, player.Profile.Id), out int last)
            && !(thing.Data!.GetValueOrDefault("respawnTime") is int seconds and > 0 && (uint)(Room.Time - last) > seconds * 1000 - 500))
            throw new Refusal("Has it already");
        earned[(thing.Id, player.Profile.Id)] = Room.Time;
        Room.Get<TierArea>().Give(player, ModeObjects.GamePointsOf(thing));
    }

    void CaptureFlag(Player player, WorldObjectNode flag)
    {
        CheckFlag(player, flag, WorldObjectType.Flag);
        // Who has come later has been running for less.
        int time = Math.Max(1, (int)Math.Min((uint)Room.Get<RoundArea>().Elapsed, (uint)(Room.Time - joinedAt[player])));
        Room.Server.Together(() =>
        {
            // Builders begin wherever they like.
            if (Room.Mode == QBGameMode.Play)
                Room.Server.Get<ProgressStore>().Change(player.Profile, Room.Record, progress =>
                {
                    if (GameStatCounterManager.IsNewScoreBetter(time, progress.FlagTime, GameStatCounterType.Flag))
                        progress.FlagTime = time;
                });
            RewardOnce(player, flag);
        });
        Room.Get<RoundArea>().SetTime(player, GameStatCounterType.Flag, time);
    }

    void EndRun(Player player, WorldObjectNode flag, int time)
    {
        CheckFlag(player, flag, WorldObjectType.TimeAttackFlag);
        // Builders begin wherever they like.
        if (time <= 0 || time > Room.Get<RoundArea>().Elapsed || Room.Mode == QBGameMode.Play && !runs.ContainsKey(player))
            throw new Refusal($"Hasn't been running for {time} ms");
        runs.Remove(player, out var run);
        if (Room.Mode == QBGameMode.Play && run!.Left is { } left
            && Room.Time - left - Room.Get<PaceArea>().SinceArrival(player, flag) is var least && time < least)
        {
            Room.LogOf(player, $"Has been running for {least} ms, not {time}");
            time = least;
        }
        if (Room.Get<RoundArea>().SetTime(player, GameStatCounterType.TimeAttackFlag, time))
            RewardOnce(player, flag);
    }

    Vector3 PlaceOf(Player player) =>
        World.Find(player.Roles.activeSpawnRole) is { } figure ? Pose.Of(figure, World).Position : Vector3.Zero;

    void CheckFlag(Player player, WorldObjectNode flag, WorldObjectType type)
    {
        if (flag.WorldObjectType != type)
            throw new Refusal($"{flag} is no {type}");
        if (flag.Data?.GetValueOrDefault("team") is int team && team != (int)QBTeam.None && team != (int)player.Team)
            throw new Refusal("Another team's flag");
        CheckNear(player, flag);
    }

    void CheckNear(Player player, WorldObjectNode thing)
    {
        if (!Room.Get<RoundArea>().IsRunning)
            throw new Refusal("No round is running");
        if (!Room.Get<HealthArea>().IsThere(player))
            throw new Refusal("Takes nothing while nobody sees him");
        if (!Room.Get<PaceArea>().IsNear(Find(player.Roles.activeSpawnRole), thing))
            throw new Refusal($"Is far from {thing}");
    }
}

public sealed partial class ProgressRecord
{
    /// <summary>His best to the flag, in ms; 0 for none.</summary>
    public int FlagTime { get; set; }
}
