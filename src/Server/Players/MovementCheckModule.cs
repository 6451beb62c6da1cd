using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Checks how far players can have moved. Clients report the positions of their players. If one is too far away, the player moves towards
/// it as fast as possible. This applies to all other players, and to everything that the player wants to reach.
/// </summary>
sealed class MovementCheckModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// In meters. Maximum distance between a player's last known position and an object that they touch: the last report may be a while
    /// old.
    /// </summary>
    const float Reach = 15;

    /// <summary>In ms. Clients may report two positions in one frame.</summary>
    const int SameFrame = 100;

    /// <summary>In ms. Clients usually send something more often.</summary>
    const int UsualIdleTime = 1500;

    readonly Dictionary<WorldObjectNode, Track> tracks = [];

    /// <summary>The movement of an avatar or vehicle.</summary>
    sealed class Track(Player player, int now)
    {
        /// <summary>The player whose client reports the positions.</summary>
        public Player Player => player;

        public MovementBudget Budget { get; } = new(now);

        /// <summary>Whether others could hit the player, or the vehicle was empty, when this was last checked.</summary>
        public bool IsMoving { get; set; }

        /// <summary>How the position last changed, and when that was reported, in ms of the room's time.</summary>
        public (Vector3 Change, int Time) Last { get; set; } = (Vector3.Zero, now);

        /// <summary>The speed that the object could reach by itself at the last report, in meters per second.</summary>
        public float? MaxSpeed { get; set; }

        /// <summary>The last report, if the object can't have reached its position yet.</summary>
        public UpdateWorldObject? Ahead { get; set; }
    }

    public override void OnLeaving(Player player)
    {
        foreach (var (worldObject, track) in tracks)
            if (track.Player == player)
                tracks.Remove(worldObject);
    }

    public override void OnRemoving(WorldObjectNode worldObject) => Forget(worldObject);

    /// <summary>Called when an object was moved by the server.</summary>
    public void Forget(WorldObjectNode worldObject) => tracks.Remove(worldObject);

    public override void Update()
    {
        foreach (var (worldObject, track) in tracks)
        {
            SaveTime(track, worldObject);
            // The player may have died, sat down, or left the vehicle to another player.
            if (track.Ahead != null && (!track.IsMoving || worldObject.OwnerActorNr != track.Player.Actor
                || Room.Get<SeatModule>().IsSeated(worldObject)))
                track.Ahead = null;
            if (track.Ahead is not { } report || Room.Time - track.Last.Time < MovementBudget.ReportInterval)
                continue;
            // As if the client had repeated its report. Those that are already on their way must not seem older.
            report = report with { Time = report.Time + Room.Time - track.Last.Time };
            Room.Get<ObjectModule>().Place(track.Player, worldObject, Check(track.Player, worldObject, report));
        }
    }

    /// <summary>Returns a client's report with the position that the object can have reached by now.</summary>
    public UpdateWorldObject Check(Player player, WorldObjectNode worldObject, UpdateWorldObject report)
    {
        // Builders can fly.
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks)
        {
            if (report.Type == TransformPackageType.Teleport)
                Room.Get<RespawnModule>().OnAppeared(player, report.Position);
            return report;
        }
        bool isVehicle = SeatModule.IsVehicle(worldObject);
        if (worldObject.WorldObjectType != WorldObjectType.PlayModeAvatar && !isVehicle)
            throw new RejectedException($"{worldObject} can't be moved");
        var track = TrackOf(player, worldObject);
        SaveTime(track, worldObject);
        var speed = Room.Get<SpeedModule>().Of(player, worldObject);
        var (from, to) = (worldObject.Position, report.Position);
        int passed = Math.Min(Room.Time - track.Last.Time, MovementBudget.MaxSaved);
        var flight = Room.Get<SpeedModule>().FlightNear(player, worldObject, speed, passed, track.Budget.Fallen + from.Y - to.Y);
        track.Budget.MayFly(flight);
        if (track.MaxSpeed is { } before)
            track.Budget.Keep(before - speed.Run);
        track.MaxSpeed = speed.Run;

        if (!isVehicle && !track.Budget.Allows(to - from, speed) && Room.Get<RespawnModule>().Allows(player, from, to))
        {
            (track.Ahead, track.Budget.Fallen) = (null, 0);
            from = to;
        }
        else if (track.Budget.Move(to - from, speed) is < 1 and var part)
        {
            if (track.Ahead == null && track.IsMoving)
                Room.LogClientError(player, $"Can't have moved from {from} to {to} yet");
            // Dead bodies can fall for kilometers, but the player continues somewhere else.
            track.Ahead = track.IsMoving ? report : null;
            to = Vector3.Lerp(from, to, part);
        }
        else
        {
            track.Ahead = null;
        }
        track.Last = Room.Time - track.Last.Time < SameFrame ? (track.Last.Change + to - from, track.Last.Time) : (to - from, Room.Time);
        // Vehicles can also roll on without their driver.
        if (!isVehicle || player.Avatar?.GroupId == worldObject.Id)
        {
            Room.Get<RunModule>().OnMoved(player, to, speed, isCarried: flight.Speed > 0 || track.Budget.IsThrown);
            Room.Get<RespawnModule>().OnMoved(player, new(from, to));
        }
        if (report.Type == TransformPackageType.Teleport && track.Ahead == null)
            Room.Get<RespawnModule>().OnAppeared(player, to);
        return report with { Position = to };
    }

    /// <summary>Called when the player's avatar plays, is dead or is hidden.</summary>
    public void OnModeChanged(Player player)
    {
        foreach (var (worldObject, track) in tracks.Where(moving => moving.Value.Player == player))
            SaveTime(track, worldObject);
    }

    /// <summary>Called when a hit pushes a player.</summary>
    public void Push(int actor, float impulse)
    {
        if (Room.FindPlayer(actor) is not { Avatar: { } avatar } victim)
            return;
        var flight = Room.Get<SpeedModule>().FlightOf(victim, impulse * MovementSpeeds.OfPush);
        TrackOf(victim, Room.Get<SeatModule>().CarrierOf(avatar)).Budget.Push(flight);
    }

    /// <summary>Called when something throws a player's avatar or vehicle.</summary>
    /// <param name="speed">In meters per second.</param>
    public void Throw(Player player, WorldObjectNode moving, float speed) =>
        TrackOf(player, moving).Budget.Fly(Room.Get<SpeedModule>().FlightOf(player, speed));

    /// <summary>
    /// Whether a player can touch an object, or has just passed it. Clients report touches at the end of a frame. If that frame was long,
    /// vehicles are far past the object by then.
    /// </summary>
    /// <param name="own">The player's avatar, or another object of the player that touches it.</param>
    /// <param name="size">The distance from the center of the object to its edge.</param>
    public bool IsNear(WorldObjectNode own, WorldObjectNode worldObject, float size = 0) =>
        IsNear(own, Pose.Of(worldObject, World).Position, size);

    /// <inheritdoc cref="IsNear(WorldObjectNode, WorldObjectNode, float)"/>
    public bool IsNear(WorldObjectNode own, Vector3 place, float size = 0)
    {
        var here = Pose.Of(own, World).Position;
        var change = tracks.GetValueOrDefault(Room.Get<SeatModule>().CarrierOf(own))?.Last.Change ?? Vector3.Zero;
        return new Movement(here - change, here).DistanceTo(place) <= Reach + size;
    }

    /// <summary>
    /// Time in which a player is dead or hidden doesn't count for their movement, because others can't hit them. Vehicles roll on without
    /// their driver.
    /// </summary>
    void SaveTime(Track track, WorldObjectNode moving)
    {
        track.Budget.Pass(Room.Time, track.IsMoving, track.Player.Connection.IdleMilliseconds > UsualIdleTime);
        track.IsMoving = Room.Get<HealthModule>().Plays(track.Player)
            || SeatModule.IsVehicle(moving) && track.Player.Avatar?.GroupId != moving.Id;
    }

    Track TrackOf(Player player, WorldObjectNode moving)
    {
        if (!tracks.TryGetValue(moving, out var track) || track.Player != player)
            tracks[moving] = track = new(player, Room.Time);
        return track;
    }
}
