using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Checks the times of runs against time. Clients measure them; the server makes sure that they can't be much shorter than between leaving
/// the start and reaching the flag. Times are in ms of the room's time.
/// </summary>
sealed class RunModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. Maximum time between arriving at the start and the beginning of a run.</summary>
    public const int MaxWait = 1000 * (Lives.WayBack + Lives.RunCountdown);

    /// <summary>In ms. How late a client may report a reached flag, unless the connection was interrupted.</summary>
    const int MaxDelay = 1800;

    /// <summary>In meters. Players may slide this far and jump this high while they wait for their run to begin.</summary>
    const float AtStart = 4, HighestJump = 25;

    /// <summary>In meters, from the center.</summary>
    const float MaxFlagRadius = 4;

    readonly Dictionary<Player, Run> runs = [];

    sealed class Run(Vector3 start, int since)
    {
        /// <summary>Where the player waits for the run to begin.</summary>
        public Vector3 Start => start;

        /// <summary>When the player arrived there.</summary>
        public int Since => since;

        /// <summary>When the player left; null if they haven't.</summary>
        public int? Left { get; set; }

        /// <summary>Whether something else may have moved the player away from the start.</summary>
        public bool IsCarried { get; set; }

        /// <summary>The player's last positions, and when they arrived. One is older than <see cref="MaxDelay"/>.</summary>
        public List<(Vector3 Place, int Time)> Trace { get; } = [(start, since)];

        public MaxSpeed Speed { get; set; }

        public void Forget(int now)
        {
            while (Trace.Count > 1 && now - Trace[1].Time > MaxDelay)
                Trace.RemoveAt(0);
        }
    }

    public override void OnJoined(Player player) => StartWhereTheyAre(player);

    public override void OnLeaving(Player player) => runs.Remove(player);

    public override void OnRoundStarting()
    {
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            StartWhereTheyAre(player);
    }

    /// <summary>Called when the player is at a spawn point. Runs begin there, and each ends at a flag.</summary>
    public void OnStart(Player player, Vector3 place)
    {
        // The player returns from the flag.
        if (!runs.ContainsKey(player))
            Room.Get<HealthModule>().RenewBeforeRun(player);
        runs[player] = new(place, Room.Time);
    }

    /// <summary>Where the player is waiting for a run to begin; null if they have begun it or don't run.</summary>
    public Vector3? StartOf(Player player) => runs.GetValueOrDefault(player) is { Left: null } run ? run.Start : null;

    /// <summary>Called when the player has moved. Whatever the client reports, a run has begun when they leave the start.</summary>
    /// <param name="isCarried">Whether something else may have moved the player.</param>
    public void OnMoved(Player player, Vector3 place, MaxSpeed speed, bool isCarried)
    {
        if (!runs.TryGetValue(player, out var run))
            return;
        run.Speed = speed;
        run.Forget(Room.Time);
        run.Trace.Add((place, Room.Time));
        float distance = ((place - run.Start) with { Y = 0 }).Length();
        if (run.Left != null || distance < AtStart && place.Y - run.Start.Y < HighestJump)
            return;
        // Players who are carried or thrown away haven't started to run yet, even after they have landed.
        run.IsCarried |= isCarried;
        if (!run.IsCarried)
            run.Left = Room.Time - (int)MathF.Min(1000 * distance / speed.Run, Room.Time - run.Since);
        else if (Room.Time - run.Since > MaxWait)
            run.Left = Room.Time;
    }

    /// <summary>Ends a run at a flag. Returns the time that counts, which is longer than the reported one if that is impossible.</summary>
    public int End(Player player, WorldObjectNode flag, int time)
    {
        // Builders can start anywhere.
        if (Room.Mode != QBGameMode.Play)
            return time;
        if (!runs.Remove(player, out var run))
            throw new RejectedException("The player isn't running");
        if (run.Left is not { } left || LeastOf(run, left, Pose.Of(flag, World).Position) is var least && time >= least)
            return time;
        Room.LogClientError(player, $"Has been running for {least} ms, not {time}");
        return least;
    }

    /// <summary>
    /// The least time that a run can have taken. When the player really reached the flag is unknown, because the report may be late. But
    /// they had to get there from their last positions.
    /// </summary>
    int LeastOf(Run run, int left, Vector3 flag)
    {
        run.Forget(Room.Time);
        // Players who stand still report no positions.
        int last = run.Trace.Count > 1 ? run.Trace[0].Time : Room.Time - MaxDelay;
        float length = MathF.Max(0, run.Speed.LengthOf(flag - run.Trace[^1].Place) - MaxFlagRadius);
        for (int i = 1; i < run.Trace.Count; i++)
            length += run.Speed.LengthOf(run.Trace[i].Place - run.Trace[i - 1].Place);
        // Something may have thrown the player, or there was a shortcut.
        return Math.Max(0, last - left) + (int)MathF.Min(1000 * length / run.Speed.Run, (Room.Time - last) / SpeedModule.Margin);
    }

    void StartWhereTheyAre(Player player) =>
        OnStart(player, player.Avatar is { } avatar ? Pose.Of(avatar, World).Position : Vector3.Zero);
}
