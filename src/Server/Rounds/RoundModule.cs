using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Keeps the score of the round. It counts what players achieve, notifies everybody, and ends the round as soon as a count meets one of the
/// world's winning conditions. While no round is running, nothing in the world can be triggered.
/// </summary>
sealed class RoundModule : RoomModule
{
    /// <summary>
    /// In ms. For worlds without a round timer: players may leave the game running overnight, and continue the next day. The room's clock
    /// can't measure more than 24 days.
    /// </summary>
    const int Endless = 20 * 24 * 60 * 60 * 1000;

    /// <summary>In ms. Everybody sees the winner between two rounds.</summary>
    const int Pause = 10_000;

    /// <summary>In ms. How long the server waits for reports of the last moment. Meanwhile, clients show that no time is left.</summary>
    const int MaxDelay = 500;

    readonly GameStatCounterManager statistics = new();
    readonly WinningConditionManager conditions;

    /// <summary>The scores of players who left during the round. Often they only lost the connection.</summary>
    readonly Dictionary<SharedRecord<ProfileRecord>, Absence> absences = [];

    GameStateChanged phase;

    /// <summary>The id of the object that limits the time of the round, or 0.</summary>
    int clock;

    public RoundModule(Room room) : base(room)
    {
        conditions = new(statistics);
        phase = NewRound();
    }

    /// <param name="Stars">The stars that the player had found.</param>
    sealed record Absence(QBTeam Team, (GameStatCounterType Type, int Count)[] Counts, int[] Stars);

    public bool IsRunning => phase.State == QBGameStateType.Round;

    public bool AreThereTeams
    {
        get
        {
            ReadRules();
            return statistics.ActiveTeams.Count > 1;
        }
    }

    bool IsPlayed => Room.Mode == QBGameMode.Play || Room.Get<PlayerAvatarModule>().IsAnyPlaying;

    /// <summary>In ms. Builders can change it while others playtest.</summary>
    int RoundDuration => World.Find(clock)?.Data?.GetValueOrDefault("interval") is int seconds ? seconds * 1000 : Endless;

    /// <summary>How long the round has been running, in ms.</summary>
    public int Elapsed => Room.Time - phase.Start;

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        (setup.RoundState, setup.RoundStart, setup.RoundDuration) = (phase.State, phase.Start, phase.Duration);
        setup.Statistics = statistics.ToByteArray();
    }

    public override void OnJoining(Player joiner)
    {
        if (absences.Remove(joiner.Account, out var absence) && absence.Team == joiner.Team)
        {
            Room.Get<GoalModule>().Recall(joiner, absence.Stars);
            foreach (var (type, count) in absence.Counts)
                Recall(joiner, type, count);
        }
        // The player's best time to the flag counts again, however old it is.
        if (Room.Mode != QBGameMode.Play
            || Room.Server.Get<ProgressStore>().Find(joiner.Profile, Room.Record).FlagTime is not (> 0 and var best))
            return;
        Recall(joiner, GameStatCounterType.Flag, best);
    }

    public override void OnLeaving(Player player)
    {
        if (player.IsPresent)
            absences[player.Account] = new(player.Team,
                [.. from type in Enum.GetValues<GameStatCounterType>()
                    where statistics.ContainsStatTypeForActor(type, player.Team, player.Actor)
                    select (type, statistics.GetActorCount(type, player.Team, player.Actor))],
                Room.Get<GoalModule>().StarsOf(player));
        Forget(player);
    }

    public override void Update()
    {
        int end = IsRunning ? RoundDuration + MaxDelay : phase.Duration;
        // The timer never interrupts builders, unless they are playtesting.
        if (Elapsed < end || IsRunning && !IsPlayed)
            return;
        // Running out of time can win the round, too.
        Change(new(0, QBTeam.Server, GameStatCounterType.Time, 0, -1, CountsForTeam: false, IsIncrement: false));
        if (Elapsed >= end)
            Room.StartRound();
    }

    public override void OnRoundStarting()
    {
        absences.Clear();
        conditions.Reset();
        Enter(NewRound());
    }

    /// <summary>Finds the object that limits the time of the round. Builders can also add it while others playtest.</summary>
    public void FindClock() =>
        clock = World.Objects.FirstOrDefault(static thing => thing.WorldObjectType == WorldObjectType.RoundCube)?.Id ?? 0;

    public void CountKill(Player killer, Player victim)
    {
        if (killer.Account != victim.Account)
            CountKill(killer, GameStatCounterType.Kill, WorldObjectType.KillLimit, victim.Actor);
        // Two clients with the same account get no crystals for killing each other, and only score if nobody else is there.
        else if (Room.Players.All(player => player.Account == killer.Account))
            Count(killer, GameStatCounterType.Kill, victim.Actor);
    }

    public void CountOculusKill(Player killer) => CountKill(killer, GameStatCounterType.OculusKill, WorldObjectType.OculusKillLimit);

    /// <summary>Counts something for the player and their team.</summary>
    /// <param name="other">The other player involved; -1 for none.</param>
    public void Count(Player player, GameStatCounterType type, int other = -1) =>
        Change(new(player.Actor, player.Team, type, 1, other, CountsForTeam: true, IsIncrement: true));

    /// <summary>Sets the player's time in ms. Returns false if an earlier time was better; then that one remains.</summary>
    public bool SetTime(Player player, GameStatCounterType type, int time)
    {
        // The first player at the flag wins the round, whatever their time.
        if (type != GameStatCounterType.Flag
            && !GameStatCounterManager.IsNewScoreBetter(time, statistics.GetActorCount(type, player.Team, player.Actor), type))
            return false;
        // A team has the time of its best player.
        bool countsForTeam = GameStatCounterManager.IsNewScoreBetter(time, statistics.GetTeamCount(type, player.Team), type);
        Change(new(player.Actor, player.Team, type, time, -1, countsForTeam, IsIncrement: false));
        return true;
    }

    /// <summary>Removes everything that the player has achieved, because they leave or change teams.</summary>
    public void Forget(Player player)
    {
        statistics.RemoveTeamScoreOnActorLeave(player.Actor, player.Team);
        statistics.RemoveStatsFromActor(player.Actor);
        Room.Get<GoalModule>().Forget(player);
    }

    /// <param name="limit">The winning condition, which also sets the reward for each kill.</param>
    void CountKill(Player killer, GameStatCounterType type, WorldObjectType limit, int victim = -1)
    {
        if (!IsRunning)
            return;
        Room.Get<GoalModule>().Reward(killer, World.Objects.FirstOrDefault(thing => thing.WorldObjectType == limit));
        Count(killer, type, victim);
    }

    // The others have to be notified too.
    void Recall(Player joiner, GameStatCounterType type, int count)
    {
        statistics.Recall(type, joiner.Team, joiner.Actor, count);
        Room.Broadcast(new GameStatTypeUpdated(statistics.ToByteArrayStatType(type)!));
    }

    void Change(GameStatUpdated change)
    {
        if (!IsRunning)
            return;
        ReadRules();
        Room.Broadcast(change);
        statistics.Apply(change);
        // Clients determine the winner themselves. They have to know everything that counts by then, and nothing that came later.
        if (conditions.GetForfilledWinningConditions() is not [var won, ..])
            return;
        Room.Broadcast(new WinnerReported());
        Enter(new(QBGameStateType.RoundEnded, Room.Time, won.CelebrationDelay + Pause));
        // Clients do the same. Players who join during the pause need the best times of the session, not only the winner's.
        conditions.Reset();
        absences.Clear();
    }

    void Enter(GameStateChanged next)
    {
        phase = next;
        Room.Broadcast(next);
    }

    GameStateChanged NewRound()
    {
        FindClock();
        return new(QBGameStateType.Round, Room.Time, RoundDuration);
    }

    /// <summary>The winning conditions are objects in the world, and can change at any time.</summary>
    void ReadRules()
    {
        var teams = Room.Get<TeamModule>().Present;
        foreach (var team in statistics.ActiveTeams.Except(teams).ToArray())
            statistics.OnTeamRemoved(this, new(team));
        foreach (var team in teams.Except(statistics.ActiveTeams).ToArray())
            statistics.OnTeamAdded(this, new(team));

        foreach (var type in ModeObjects.Types)
            conditions.Follow(type, [.. World.Objects.Where(thing => thing.WorldObjectType == type)]);
    }
}
