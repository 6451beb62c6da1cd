using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Knows where players can suddenly appear: at spawn points, at the exits of teleporters, and wherever they have been, for example at
/// checkpoints.
/// </summary>
sealed class RespawnModule(Room room) : RoomModule(room)
{
    /// <summary>In meters. Maximum distance between such a place and the position that the client reports.</summary>
    const float Near = 8;

    /// <summary>
    /// After a fall, players continue where they last stood safely, which may be minutes ago. This many movements are stored, of at least
    /// this length in meters.
    /// </summary>
    const int MaxSteps = 3000, StepLength = 3;

    // Each time requires a death.
    static readonly RateLimit appearing = new(0.25, 5);

    readonly Dictionary<Player, Memory> memories = [];
    Landmark[]? landmarks;

    Landmark[] Landmarks => landmarks ??= [.. World.Objects.Where(IsLandmark).Select(Describe)];

    /// <summary>An object where players can appear.</summary>
    /// <param name="Top">Where they appear if ground covers it; otherwise the same as <paramref name="Place"/>.</param>
    readonly record struct Landmark(WorldObjectNode Thing, Vector3 Place, Vector3 Top)
    {
        public bool IsNear(Vector3 place) => Vector3.Distance(Place, place) < Near || Vector3.Distance(Top, place) < Near;
    }

    /// <summary>Where a player has been.</summary>
    sealed class Memory
    {
        public List<Movement> Steps { get; } = [];

        /// <summary>Players return there however long ago they reached them.</summary>
        public HashSet<WorldObjectNode> Checkpoints { get; } = [];

        public WorldObjectNode? LastCheckpoint { get; set; }
    }

    public override void OnJoined(Player player) => memories[player] = new();

    public override void OnLeaving(Player player) => memories.Remove(player);

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        if (IsLandmark(worldObject))
            landmarks = null;
    }

    public override void OnRoundStarting()
    {
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            StartAnew(player);
    }

    /// <summary>
    /// Puts the player at a spawn point of their team with empty hands, because a round starts or they have changed teams.
    /// </summary>
    public void StartAnew(Player player)
    {
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks || player.Avatar is not { } avatar)
            return;
        Room.Get<SeatModule>().Free(avatar);
        // With several spawn points, the player may already be waiting at one.
        if (!IsAtStart(player, avatar.Position))
            avatar.Position = Room.Get<TeamModule>().StartOf(player).Position;
        Room.Get<DeliveryModule>().Free(player);
        Room.Get<RunModule>().OnStart(player, avatar.Position);
        Room.Get<HealthModule>().Renew(player);
        Room.Get<MovementCheckModule>().Forget(avatar);
        memories[player] = new();
    }

    /// <summary>Called when the player starts to play or suddenly appears somewhere. A run against time begins at a spawn point.</summary>
    public void OnAppeared(Player player, Vector3 place)
    {
        if (IsAtStart(player, place))
            Room.Get<RunModule>().OnStart(player, place);
    }

    /// <summary>Whether a player can have appeared at a position.</summary>
    /// <param name="before">The player's last position.</param>
    public bool Allows(Player player, Vector3 before, Vector3 place)
    {
        var around = Array.FindAll(Landmarks, mark => mark.IsNear(place));
        if (around.Any(exit => Array.Exists(Landmarks, entrance => IsConnected(entrance.Thing, exit.Thing)
            && Vector3.Distance(entrance.Place, before) < Near && Room.Get<TriggerModule>().MayUse(player, entrance.Thing))))
            return true;
        var memory = memories[player];
        if (!around.Any(mark => IsStart(player, mark.Thing) || memory.Checkpoints.Contains(mark.Thing))
            && !memory.Steps.Exists(step => step.DistanceTo(place) < Near) || !player.TryAcquire("appear", appearing))
            return false;
        // The player has died and carries nothing anymore.
        Room.Get<DeliveryModule>().Free(player);
        return true;
    }

    public void OnMoved(Player player, Movement movement)
    {
        var memory = memories[player];
        foreach (var (worldObject, place, _) in Landmarks)
            if (worldObject.WorldObjectType == WorldObjectType.CheckPoint && worldObject != memory.LastCheckpoint
                && movement.DistanceTo(place) < Near)
            {
                // Checkpoints heal players who come from another one.
                Room.Get<HealthModule>().Heal(player);
                memory.LastCheckpoint = worldObject;
                memory.Checkpoints.Add(worldObject);
            }
        var steps = memory.Steps;
        if (!Room.Get<HealthModule>().Plays(player) || steps.Count > 0 && Vector3.Distance(steps[^1].To, movement.To) < StepLength)
            return;
        if (steps.Count == MaxSteps)
            steps.RemoveRange(0, MaxSteps / 2);
        steps.Add(movement);
    }

    Landmark Describe(WorldObjectNode worldObject)
    {
        var (place, up) = (Pose.Of(worldObject, World).Position, 0);
        while (up < Lives.MaxLift && Room.Get<HitModule>().IsBlocked(place + new Vector3(0, up, 0)))
            up++;
        return new(worldObject, place, place + new Vector3(0, up, 0));
    }

    bool IsAtStart(Player player, Vector3 place) =>
        Array.Exists(Landmarks, mark => IsStart(player, mark.Thing) && mark.IsNear(place));

    static bool IsLandmark(WorldObjectNode worldObject) =>
        worldObject.StartingTeam != null || worldObject.WorldObjectType is WorldObjectType.CheckPoint or WorldObjectType.Teleporter;

    static bool IsStart(Player player, WorldObjectNode worldObject) =>
        worldObject.StartingTeam is { } team && (team == QBTeam.None || team == player.Team);

    static bool IsConnected(WorldObjectNode entrance, WorldObjectNode exit) =>
        entrance.WorldObjectType == WorldObjectType.Teleporter && exit.WorldObjectType == WorldObjectType.Teleporter
            && entrance != exit && entrance.GroupId == exit.GroupId;
}
