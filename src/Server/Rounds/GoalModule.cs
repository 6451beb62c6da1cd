using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Decides whether it counts when players reach goals or take collectibles. Clients report what their players touch.</summary>
sealed class GoalModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// In ms. How much longer one message can take than the next. Crystals reappear this much earlier for the server, but not in less than
    /// half of their time.
    /// </summary>
    const int MaxDelay = 3000;

    /// <summary>The stars that players have found for their teams.</summary>
    readonly HashSet<(int Thing, int Actor)> found = [];

    /// <summary>
    /// When each account last received something for an object, in ms of the room's time. Changing teams or rejoining doesn't give more.
    /// </summary>
    readonly Dictionary<(int Thing, int Profile), int> earned = [];

    readonly Dictionary<Player, int> joinedAt = [];

    public override void Register(OperationTable operations)
    {
        operations.On<ReportCaptureFlag>(Permission.Present, (sender, report) => CaptureFlag(sender, Find(report.Flag)));
        operations.On<ReportReachedTimeAttackFlag>(Permission.Present, (sender, report) => EndRun(sender, Find(report.Flag), report.Time));
    }

    public override void OnRoundStarting()
    {
        found.Clear();
        earned.Clear();
    }

    public override void OnJoined(Player player)
    {
        joinedAt[player] = Room.Time;
        // Stars that count for a whole team are part of the star's runtime values.
        if (StarsOf(player) is { Length: > 0 } stars && !Room.Get<RoundModule>().AreThereTeams)
            Room.AfterResponse(() => Array.ForEach(stars, star => player.Send(new CollectiblePickedUp(player.Actor, star))));
        // Builders see all crystals.
        if (Room.Mode == QBGameMode.Play && CrystalsOf(player) is { Length: > 0 } crystals)
            Room.AfterResponse(() => HideCrystals(player, crystals));
    }

    public override void OnLeaving(Player player) => joinedAt.Remove(player);

    /// <summary>The player has changed teams, and can find all stars again.</summary>
    public void Forget(Player player) => found.RemoveWhere(touch => touch.Actor == player.Actor);

    public int[] StarsOf(Player player) => [.. found.Where(touch => touch.Actor == player.Actor).Select(touch => touch.Thing)];

    /// <summary>The crystals that the player has taken and that haven't reappeared. Guests don't get any.</summary>
    int[] CrystalsOf(Player player) => player.Profile.IsGuest ? [] : [.. earned
        .Where(entry => entry.Key.Profile == player.Profile.Id && World.Find(entry.Key.Thing) is { } thing && IsCrystal(thing)
            && !IsBack(thing, entry.Value))
        .Select(entry => entry.Key.Thing)];

    /// <summary>Restores the stars that the player had found before they left.</summary>
    public void Recall(Player player, int[] stars) => found.UnionWith(stars.Select(star => (star, player.Actor)));

    /// <summary>Called when an object of the player touches another object.</summary>
    /// <param name="visitor">The player's object.</param>
    public void Touch(Player player, WorldObjectNode worldObject, int visitor)
    {
        Action? touch = worldObject.WorldObjectType switch
        {
            WorldObjectType.CollectibleItem => () => TakeStar(player, worldObject),
            _ when IsCrystal(worldObject) => () => TakeCrystals(player, worldObject),
            WorldObjectType.CollectTheItemCollectableInstance => () => Room.Get<DeliveryModule>().Take(player, worldObject, visitor),
            WorldObjectType.CollectTheItemDropOff => () => Room.Get<DeliveryModule>().Deliver(player, worldObject, visitor),
            _ => null,
        };
        if (touch == null)
            return;
        CheckNear(player, worldObject);
        touch();
    }

    /// <summary>Gives the player the reward that builders have set for an object.</summary>
    public void Reward(Player player, WorldObjectNode? worldObject)
    {
        if (ModeObjects.RewardOf(worldObject) is > 0 and var points)
            Room.TrySave(() => Room.Get<TierModule>().Give(player, points));
    }

    /// <summary>Gives the reward if the player hasn't received it in this round.</summary>
    void RewardOnce(Player player, WorldObjectNode worldObject)
    {
        if (earned.TryAdd((worldObject.Id, player.Profile.Id), Room.Time))
            Reward(player, worldObject);
    }

    // With teams, a star counts once for each team.
    void TakeStar(Player player, WorldObjectNode star)
    {
        bool isNew = found.Add((star.Id, player.Actor));
        if (Room.Get<RoundModule>().AreThereTeams)
        {
            var teams = (DataDictionary)star.RunTimeData[LiveValue.TakenByList]!;
            isNew = teams.TryAdd($"{player.Team}", true);
        }
        var news = new CollectiblePickedUp(player.Actor, star.Id);
        if (!isNew)
        {
            // The client expects a response anyway.
            player.Send(news);
            return;
        }
        Room.Broadcast(news);
        RewardOnce(player, star);
        Room.Get<RoundModule>().Count(player, GameStatCounterType.Collectible);
    }

    void TakeCrystals(Player player, WorldObjectNode worldObject)
    {
        if (player.Profile.IsGuest)
            return;
        int takenAt = Room.Time;
        if (earned.TryGetValue((worldObject.Id, player.Profile.Id), out int last))
        {
            if (!IsBack(worldObject, last))
                throw new RejectedException("Already collected");
            // On average, crystals can't be taken more often.
            if (!IsBack(worldObject, last, tolerance: 0))
                takenAt = last + 1000 * worldObject.GetSetting<int>("respawnTime");
        }
        earned[(worldObject.Id, player.Profile.Id)] = takenAt;
        // The player may be in this game twice. The other window would still show them, although they give nothing anymore.
        if (Room.Mode == QBGameMode.Play)
            foreach (var other in Room.Players.Where(other => other.IsPresent && other != player && other.Account == player.Account))
                HideCrystals(other, worldObject.Id);
        Room.Get<TierModule>().Give(player, ModeObjects.GamePointsOf(worldObject));
    }

    static void HideCrystals(Player player, params int[] crystals)
    {
        if (player.KnowsCrystalsTaken)
            player.Send(new CrystalsTaken(crystals));
    }

    static bool IsCrystal(WorldObjectNode worldObject) =>
        worldObject.WorldObjectType is WorldObjectType.GamePoint or WorldObjectType.GamePointChest;

    /// <summary>Whether crystals have reappeared for a player who took them at the given time.</summary>
    bool IsBack(WorldObjectNode crystals, int takenAt, int tolerance = MaxDelay) =>
        crystals.Data!.GetValueOrDefault("respawnTime") is int seconds and > 0
            && (uint)(Room.Time - takenAt + Math.Min(tolerance, seconds * 500)) >= seconds * 1000;

    void CaptureFlag(Player player, WorldObjectNode flag)
    {
        CheckFlag(player, flag, WorldObjectType.Flag);
        // Players who joined later have been running for less time.
        int time = Math.Max(1, (int)Math.Min((uint)Room.Get<RoundModule>().Elapsed, (uint)(Room.Time - joinedAt[player])));
        // Builders can start anywhere.
        if (Room.Mode == QBGameMode.Play)
            Room.TrySave(() => Room.Server.Get<ProgressStore>().Change(player.Profile, Room.Record, progress =>
            {
                if (GameStatCounterManager.IsNewScoreBetter(time, progress.FlagTime, GameStatCounterType.Flag))
                    progress.FlagTime = time;
            }));
        RewardOnce(player, flag);
        Room.Get<RoundModule>().SetTime(player, GameStatCounterType.Flag, time);
    }

    void EndRun(Player player, WorldObjectNode flag, int time)
    {
        CheckFlag(player, flag, WorldObjectType.TimeAttackFlag);
        if (time <= 0 || time > Room.Get<RoundModule>().Elapsed)
            throw new RejectedException($"The player hasn't been running for {time} ms");
        time = Room.Get<RunModule>().End(player, flag, time);
        if (Room.Get<RoundModule>().SetTime(player, GameStatCounterType.TimeAttackFlag, time))
            RewardOnce(player, flag);
    }

    void CheckFlag(Player player, WorldObjectNode flag, WorldObjectType type)
    {
        if (flag.WorldObjectType != type)
            throw new RejectedException($"{flag} isn't a {type}");
        if (flag.Data?.GetValueOrDefault("team") is int team && team != (int)QBTeam.None && team != (int)player.Team)
            throw new RejectedException("The flag belongs to another team");
        CheckNear(player, flag);
    }

    void CheckNear(Player player, WorldObjectNode worldObject)
    {
        if (!Room.Get<RoundModule>().IsRunning)
            throw new RejectedException("No round is running");
        if (!Room.Get<HealthModule>().IsVisible(player))
            throw new RejectedException("Dead and hidden players can't take anything");
        if (!Room.Get<MovementCheckModule>().IsNear(FindAvatar(player), worldObject))
            throw new RejectedException($"Too far from {worldObject}");
    }
}

public sealed partial class ProgressRecord
{
    /// <summary>The player's best time to the flag, in ms; 0 if there is none.</summary>
    public int FlagTime { get; set; }
}
