using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The judge. It counts what players achieve, tells everybody, and ends the round with the first count that wins it by the rules that
/// stand in the world. Without a round running, nothing in the world can be set off.
/// </summary>
sealed class RoundArea : Area
{
    // A world without a clock of its own plays on.
    const int Endless = 24 * 60 * 60 * 1000;

    // Between two rounds all see who has won.
    const int Pause = 10_000;

    readonly GameStatCounterManager statistics = new();
    readonly WinningConditionManager conditions;

    /// <summary>What those had who have gone while it was played. Often only their line is broken.</summary>
    readonly Dictionary<SharedRecord<ProfileRecord>, Absence> absences = [];

    GameStateChanged phase;

    public RoundArea(Room room) : base(room)
    {
        conditions = new(statistics);
        phase = NewRound();
    }

    /// <param name="Stars">That he has found.</param>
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
            Room.Get<GoalArea>().Recall(joiner, absence.Stars);
            foreach (var (type, count) in absence.Counts)
                Recall(joiner, type, count);
        }
        // His best to the flag counts again, whenever that was.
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
                Room.Get<GoalArea>().StarsOf(player));
        Forget(player);
    }

    public override void Update()
    {
        if (Elapsed < phase.Duration)
            return;
        // Nothing is left of the time: that can win the round, too.
        Change(new(0, QBTeam.Server, GameStatCounterType.Time, 0, -1, CountsForTeam: false, IsIncrement: false));
        if (Elapsed >= phase.Duration)
            Room.StartRound();
    }

    public override void OnRoundStarting()
    {
        absences.Clear();
        conditions.Reset();
        Enter(NewRound());
    }

    public void CountKill(Player killer, Player victim)
    {
        // Who plays twice gets nothing for killing himself.
        if (!IsRunning || killer.Account == victim.Account)
            return;
        Room.Get<GoalArea>().Reward(killer, World.Objects.FirstOrDefault(thing => thing.WorldObjectType == WorldObjectType.KillLimit));
        Count(killer, GameStatCounterType.Kill, victim.Actor);
    }

    /// <summary>The player has done it once more, for himself and for his team.</summary>
    /// <param name="other">Who else had part in it; -1 for nobody.</param>
    public void Count(Player player, GameStatCounterType type, int other = -1) =>
        Change(new(player.Actor, player.Team, type, 1, other, CountsForTeam: true, IsIncrement: true));

    /// <summary>The player has done it in so many ms. False when he was better before, which then stays.</summary>
    public bool SetTime(Player player, GameStatCounterType type, int time)
    {
        // The first at the flag wins the round, however long it took him.
        if (type != GameStatCounterType.Flag
            && !GameStatCounterManager.IsNewScoreBetter(time, statistics.GetActorCount(type, player.Team, player.Actor), type))
            return false;
        // A team has the time of its best.
        bool countsForTeam = GameStatCounterManager.IsNewScoreBetter(time, statistics.GetTeamCount(type, player.Team), type);
        Change(new(player.Actor, player.Team, type, time, -1, countsForTeam, IsIncrement: false));
        return true;
    }

    /// <summary>What the player did is void: he goes, or changes sides.</summary>
    public void Forget(Player player)
    {
        statistics.RemoveTeamScoreOnActorLeave(player.Actor, player.Team);
        statistics.RemoveStatsFromActor(player.Actor);
        Room.Get<GoalArea>().Forget(player);
    }

    // The others have to know it too.
    void Recall(Player joiner, GameStatCounterType type, int count)
    {
        statistics.Recall(type, joiner.Team, joiner.Actor, count);
        Room.ToAll(new GameStatTypeUpdated(statistics.ToByteArrayStatType(type)!));
    }

    void Change(GameStatUpdated change)
    {
        if (!IsRunning)
            return;
        ReadRules();
        Room.ToAll(change);
        statistics.Apply(change);
        // The clients look for the winner themselves. They have to know all that counts by then, and nothing that came later.
        if (conditions.GetForfilledWinningConditions() is not [var won, ..])
            return;
        Room.ToAll(new WinnerReported());
        Enter(new(QBGameStateType.RoundEnded, Room.Time, won.Afterglow + Pause));
    }

    void Enter(GameStateChanged next)
    {
        phase = next;
        Room.ToAll(next);
    }

    // Who builds is never interrupted by the clock.
    GameStateChanged NewRound()
    {
        var clock = Room.Mode == QBGameMode.Play
            ? World.Objects.FirstOrDefault(thing => thing.WorldObjectType == WorldObjectType.RoundCube)
            : null;
        return new(QBGameStateType.Round, Room.Time, clock?.Data?.GetValueOrDefault("interval") is int seconds ? seconds * 1000 : Endless);
    }

    /// <summary>What is played for stands in the world, and may change there at any time.</summary>
    void ReadRules()
    {
        var teams = Room.Get<TeamArea>().Present;
        foreach (var team in statistics.ActiveTeams.Except(teams).ToArray())
            statistics.OnTeamRemoved(this, new(team));
        foreach (var team in teams.Except(statistics.ActiveTeams).ToArray())
            statistics.OnTeamAdded(this, new(team));

        foreach (var type in ModeObjects.Types)
            conditions.Follow(type, [.. World.Objects.Where(thing => thing.WorldObjectType == type)]);
    }
}
