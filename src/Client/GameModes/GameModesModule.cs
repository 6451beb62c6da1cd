/*
 * Routes messages and session events to the managers of teams, scores, coins and winning
 * conditions, which hold the state; the module has no fields itself. Register binds the message
 * handlers, and OnJoined links team changes to the score counters. After that, scores and coins
 * are cleared at different moments: when a player leaves or changes team, and when a round begins.
 * A reported winner is turned into a result for listeners such as the meters.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Handles rounds, teams, scores and collectibles.</summary>
public sealed class GameModesModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<TeamSet>(change => OnTeamSet(change.Actor, change.Team));
        messages.On<WinnerReported>(_ => OnWinnerReported());
        messages.On<GameStatUpdated>(change => Game.GameStatCounterManager.Apply(change));
        messages.On<GameStatTypeUpdated>(scores => Game.GameStatCounterManager.SetStat(scores.Statistics));
        messages.On<GameBoostChanged>(change => Game.GameCoinManager.OnGameBoostChanged(change.IsBoosted));
    }

    public override void OnJoined(JoinAnswer answer)
    {
        Game.TeamManager.OnTeamAdded += Game.GameStatCounterManager.OnTeamAdded;
        Game.TeamManager.OnTeamRemoved += Game.GameStatCounterManager.OnTeamRemoved;
        // Runs only once the local player is ready, not on joining; the static lambda captures
        // nothing and looks up Game when it is called.
        Game.QBPlayerContainer.OnLocalPlayerReady += static () =>
        {
            Game.GameCoinManager.Initialize();
            Game.GameCoinManager.Reset();
        };
    }

    public override void OnSetup(ModeSetup setup)
    {
        // Without statistics in the setup, the counters stay as they are.
        if (setup.Statistics is { } statistics)
            Game.GameStatCounterManager.SetStats(statistics);
    }

    public override void OnPlayerLeft(QBPlayer player)
    {
        Game.GameStatCounterManager.RemoveTeamScoreOnActorLeave(player.ActorNr, player.Team);
        Game.GameStatCounterManager.RemoveStatsFromActor(player.ActorNr);
    }

    public override void Update()
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            Game.GameCoinManager.Update(Game);
    }

    public override void OnRound(QBGameStateType state)
    {
        // Every state change clears the checkpoint, but coins and winning conditions start afresh
        // only on entering a round.
        Game.LocalPlayer.ResetCheckpoint();
        if (state != QBGameStateType.Round)
            return;
        Game.GameCoinManager.Reset();
        Game.WinningConditionManager.Reset();
    }

    static void OnTeamSet(int actorNr, QBTeam team)
    {
        if (!Game.QBPlayerContainer.ContainsKey(actorNr))
            Log.Error($"!Players.ContainsKey(actorNr): {actorNr}");
        // The local player already belongs to the new team, but may have got scores for the former one since.
        foreach (var former in Game.TeamManager.GetTeamList())
            Game.GameStatCounterManager.RemoveTeamScoreOnActorLeave(actorNr, former);
        Game.QBPlayerContainer.UpdateTeam(actorNr, team);
        Game.GameStatCounterManager.RemoveStatsFromActor(actorNr);
        // Other players lose only their scores; the full reset is for the local player, and only
        // while playing.
        if (actorNr == Game.LocalPlayer.ActorNr && Game.IsPlaying)
            ResetPlayer();
    }

    /// <summary>Resets the player to the state at the start of a round.</summary>
    static void ResetPlayer()
    {
        Game.WorldObjectClientManager.ResetLocalWorldObject();
        Game.GameCoinManager.Reset();
        Game.LocalPlayer.ResetCheckpoint();
        Game.GameStatCounterManager.RemoveStatsFromActor(Game.LocalPlayer.ActorNr);
    }

    static void OnWinnerReported()
    {
        // Read before the closing Reset, and used for both the log messages and the result.
        var conditions = Game.WinningConditionManager.GetForfilledWinningConditions();
        if (!Game.WinningConditionManager.WinningConditionFound)
            Log.Info("Round was reset without winning condition victory, this is probably due to new winning condition object being added or "
                + "removed");
        else if (conditions.Count == 0)
            Log.Info("No winning condition found even though server reported game ended.");
        else if (conditions.Count > 1)
            Log.Error("Only 1 winning condition currently supported");
        // The pattern matches exactly one condition. With none or two, the result is null and
        // LastRoundResult keeps its former value.
        var result = conditions is [var condition] ? Game.LastRoundResult = new(condition) : null;
        // Listeners are called even with null; GameMeterHandler then lets its round meters go on
        // refreshing.
        Game.OnWinningConditionFulfilled.All?.Invoke(result);
        Game.WinningConditionManager.Reset();
    }
}
