using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Checks how far players can have moved. Clients report the positions of their players. If one is too far away, the player stays at the
/// previous position until they could have reached the new one. This applies to all other players, and to everything that the player wants
/// to reach.
/// </summary>
sealed class MovementCheckModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// In meters. Maximum distance between a player's last known position and an object that they touch: the last report may be a while
    /// old.
    /// </summary>
    const float Reach = 15;

    /// <summary>In ms. Messages arrive in bursts, so this much movement may arrive at the same time.</summary>
    const int MaxBurst = 3000;

    /// <summary>In ms. Clients may report two positions in one frame.</summary>
    const int SameFrame = 100;

    /// <summary>In ms. Clients usually send something more often. After a longer silence, the player may have moved on meanwhile.</summary>
    const int UsualIdleTime = 1500;

    /// <summary>In ms. How late a player may report a reached flag if nothing else has arrived meanwhile.</summary>
    const int MaxInterruption = 6000;

    /// <summary>Tolerance: players don't move that precisely, and there are several ways to run faster.</summary>
    const float Margin = 1.3f;

    /// <summary>In ms. Maximum duration of a flight.</summary>
    const int MaxFlight = 6000;

    /// <summary>In meters. A vehicle that explodes at this distance may have thrown the player.</summary>
    const float NearVehicle = 25;

    /// <summary>In meters per second. How fast exploding vehicles throw players.</summary>
    const float Explosion = 40;

    /// <summary>In meters per second. Friction uses up the height from which players slide down.</summary>
    const float HeightLost = 4;

    /// <summary>
    /// In meters. Maximum distance between a spawn point or the exit of a teleporter and the position that the client reports.
    /// </summary>
    const float NearPlace = 8;

    /// <summary>In meters. Players may slide this far and jump this high while they wait for their run to begin.</summary>
    const float AtStart = 4, HighestJump = 25;

    // After a fall, players may continue where they last stood safely. This many positions are stored, at this distance from each other.
    // They cover at least two minutes of running or sliding on ice, springs and movers, which aren't safe.
    const int StepsRemembered = 600;
    const float BetweenSteps = 3;

    /// <summary>In meters. Players with a jetpack whose height changes less between two reports are standing or walking.</summary>
    const float Level = 0.1f;

    /// <summary>In meters, from the center.</summary>
    const float MaxGoalRadius = 4;

    /// <summary>In ms. Others have a chance to see a player who plays for this long.</summary>
    const int SeenAfter = 1000;

    /// <summary>In ms. Everything that makes a player faster lasts longer.</summary>
    const int SpeedHolds = 500;

    // Each time requires a death.
    static readonly RateLimit appearing = new(0.25, 5);

    readonly Dictionary<WorldObjectNode, Way> ways = [];
    readonly Dictionary<Player, Walker> walkers = [];
    Landmark[]? landmarks;
    LaunchZones? launchZones;

    /// <summary>An object where players can appear.</summary>
    /// <param name="Top">Where they appear if ground covers it; otherwise the same as <paramref name="Place"/>.</param>
    readonly record struct Landmark(WorldObjectNode Thing, Vector3 Place, Vector3 Top)
    {
        public bool IsNear(Vector3 place) => Vector3.Distance(Place, place) < NearPlace || Vector3.Distance(Top, place) < NearPlace;
    }

    /// <summary>The movement of a player's avatar or vehicle. Times are in ms of the room's time.</summary>
    sealed class Way(int now)
    {
        /// <summary>The time until then was enough for all previous movement.</summary>
        public int Used { get; set; } = now - MaxBurst;

        /// <summary>The time until then was enough for all previous flying.</summary>
        public int Flown { get; set; } = now - MaxBurst;

        /// <summary>
        /// When and at which height something may have thrown the object, how fast, and how many meters farther than by itself that can
        /// still carry it.
        /// </summary>
        public (int Time, float Height, float Speed, float Left) Flight { get; set; } = (now - MaxBurst, 0, 0, 0);

        /// <summary>The height from which the object may have slid down.</summary>
        public float Top { get; set; } = float.NegativeInfinity;

        /// <summary>When a position was last checked.</summary>
        public int Seen { get; set; } = now;

        /// <summary>The object's last movement, and when it was reported.</summary>
        public (Vector3 Gone, int Time) Last { get; set; } = (Vector3.Zero, now);

        /// <summary>A reported position that the object can't have reached yet.</summary>
        public (Player Player, UpdateWorldObject Report, int Group)? Held { get; set; }
    }

    /// <param name="before">In ms of the room's time. Nothing has happened to the player since then.</param>
    sealed class Walker(int before)
    {
        public Queue<Vector3> Steps { get; } = new();

        public HashSet<int> Checkpoints { get; } = [];

        public int LastCheckpoint { get; set; }

        /// <summary>The player's speed from being pushed, in meters per second, and the time of the last push.</summary>
        public (float Speed, int Time) Push { get; set; } = (0, before);

        /// <summary>
        /// The player's speed on foot as a multiple of the usual one, the maximum speed from being pushed in meters per second, how much
        /// farther than usual pushes throw them, and when all this was computed.
        /// </summary>
        public (float Legs, float Push, float Lightness, int Time) Quickness { get; set; }

        /// <summary>For how many ms the client has sent nothing.</summary>
        public int Silence { get; set; }

        /// <summary>The last long interval between two positions, and its end, in ms of the room's time.</summary>
        public (int Length, int End) Interruption { get; set; } = (0, before);

        /// <summary>Whether the player was neither dead nor hidden when this was last checked.</summary>
        public bool IsPlaying { get; set; } = true;

        /// <summary>When that was checked, in ms of the room's time.</summary>
        public int Checked { get; set; } = before;

        /// <summary>When the player was last dead or hidden, in ms of the room's time.</summary>
        public int Away { get; set; } = before;
    }

    public override void OnJoined(Player player) => walkers[player] = new(Room.Time - MaxBurst);

    public override void OnLeaving(Player player) => walkers.Remove(player);

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        ways.Remove(worldObject);
        if (IsLandmark(worldObject))
            landmarks = null;
    }

    public override void Update()
    {
        foreach (var player in walkers.Keys)
            CheckMode(player);
        foreach (var (worldObject, way) in ways)
        {
            if (way.Held is not { } held)
                continue;
            // The player may have sat down, or left the vehicle to another player.
            bool isCurrent = worldObject.GroupId == held.Group && worldObject.OwnerActorNr == held.Player.Actor;
            if (isCurrent && !CanBe(held.Player, worldObject, way, held.Report.Position))
                continue;
            way.Held = null;
            if (isCurrent)
                Room.Get<ObjectModule>().Place(held.Player, worldObject,
                    held.Report with { Time = Room.Time, Type = TransformPackageType.Teleport });
        }
        foreach (var (player, walker) in walkers)
            if (player.Connection.IdleMilliseconds > UsualIdleTime)
                walker.Silence = player.Connection.IdleMilliseconds;
    }

    /// <summary>Whether a player's object can be at the reported position. If not, it is moved there as soon as it can be.</summary>
    public bool Admits(Player player, WorldObjectNode worldObject, UpdateWorldObject report)
    {
        // Builders can fly.
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks)
        {
            if (report.Type == TransformPackageType.Teleport)
                NoteStart(player, report.Position);
            return true;
        }
        if (worldObject.WorldObjectType != WorldObjectType.PlayModeAvatar && !SeatModule.IsVehicle(worldObject))
            throw new RejectedException($"{worldObject} can't be moved");
        CheckMode(player);
        var way = WayOf(worldObject);
        if (CanBe(player, worldObject, way, report.Position))
        {
            way.Held = null;
            if (report.Type == TransformPackageType.Teleport)
                NoteStart(player, report.Position);
            return true;
        }
        if (way.Held == null)
            Room.LogClientError(player, $"Can't have moved from {worldObject.Position} to {report.Position} yet");
        way.Held = (player, report, worldObject.GroupId);
        return false;
    }

    /// <summary>Time in which a player is dead or hidden doesn't count for their movement, because others can't hit them.</summary>
    public void CheckMode(Player player)
    {
        if (!walkers.TryGetValue(player, out var walker))
            return;
        bool isPlaying = Room.Get<HealthModule>().Plays(player);
        if (!walker.IsPlaying)
        {
            int passed = Room.Time - walker.Checked;
            // The avatar and its vehicle.
            if (World.Find(player.Roles.activeSpawnRole) is { } avatar)
                foreach (var moving in World.SelfAndAncestors(avatar))
                    if (ways.TryGetValue(moving, out var way))
                    {
                        way.Used += Math.Min(passed, Room.Time - way.Used);
                        way.Flown += Math.Min(passed, Room.Time - way.Flown);
                    }
        }
        if (!walker.IsPlaying || !isPlaying)
            walker.Away = Room.Time;
        (walker.IsPlaying, walker.Checked) = (isPlaying, Room.Time);
    }

    /// <summary>Called when the player starts to play, however long they have been waiting at the spawn point.</summary>
    public void OnBegin(Player player)
    {
        if (World.Find(player.Roles.activeSpawnRole) is { } avatar)
            NoteStart(player, avatar.Position);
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
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks || World.Find(player.Roles.activeSpawnRole) is not { } avatar)
            return;
        Room.Get<SeatModule>().Free(avatar);
        // With several spawn points, the player may already be waiting at one.
        if (!IsAtStart(player, avatar.Position))
            avatar.Position = Room.Get<TeamModule>().StartOf(player).Position;
        Room.Get<DeliveryModule>().Free(player);
        Room.Get<GoalModule>().OnStart(player, avatar.Position);
        Room.Get<HealthModule>().Renew(player);
        walkers[player] = new(Room.Time - MaxBurst);
        ways.Remove(avatar);
    }

    /// <summary>Called when a hit pushes a player.</summary>
    public void Push(int actor, float impulse)
    {
        if (Room.Players.FirstOrDefault(player => player.Actor == actor) is not { } victim || !walkers.TryGetValue(victim, out var walker))
            return;
        float before = Room.Time - walker.Push.Time < MaxFlight ? walker.Push.Speed : 0;
        walker.Push = (before + impulse * MovementSpeeds.OfPush, Room.Time);
    }

    /// <summary>Called when a player leaves a vehicle. They continue to fly at its speed.</summary>
    public void LetGo(WorldObjectNode avatar, WorldObjectNode vehicle)
    {
        // It may have moved only in the last quarter of that time.
        float speed = LengthOf(Room.Get<HitModule>().TraceOf(vehicle)) * 4000 / HitModule.TraceLength;
        Throw(WayOf(avatar), MathF.Min(speed, MovementSpeeds.Thrown), vehicle.Position.Y);
    }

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
        var carrier = World.Find(own.GroupId) is { } vehicle && SeatModule.IsVehicle(vehicle) ? vehicle : own;
        var gone = ways.TryGetValue(carrier, out var way) ? way.Last.Gone : Vector3.Zero;
        return Vector3.Distance(NearestOn(here - gone, here, place), place) <= Reach + size;
    }

    /// <summary>
    /// How many ms ago a player can have reached an object when the client reports it now. The report may have been delayed for as long as
    /// the server stores positions, or as the connection was interrupted, except for the time that the player needed for the movement since
    /// then.
    /// </summary>
    public int SinceArrival(Player player, WorldObjectNode worldObject)
    {
        if (World.Find(player.Roles.activeSpawnRole) is not { } avatar || Room.Get<HitModule>().TraceOf(avatar) is not [.., var last] trace)
            return HitModule.TraceLength;
        float way = LengthOf(trace) + MathF.Max(0, LengthOf(Pose.Of(worldObject, World).Position - last) - MaxGoalRadius);
        var carrier = World.Find(avatar.GroupId) is { Kind.Travel: not Travel.None } vehicle ? vehicle : avatar;
        var (length, end) = walkers[player].Interruption;
        int delay = Room.Time - end < UsualIdleTime ? Math.Clamp(length, HitModule.TraceLength, MaxInterruption) : HitModule.TraceLength;
        // Something may have thrown the player, or there was a shortcut.
        return delay - (int)MathF.Min(1000 * way / SpeedOf(player, walkers[player], carrier), delay / Margin);
    }

    bool CanBe(Player player, WorldObjectNode worldObject, Way way, Vector3 place)
    {
        var walker = walkers[player];
        bool isVehicle = SeatModule.IsVehicle(worldObject);
        int sinceSeen = Math.Clamp(Room.Time - way.Seen, 0, MaxBurst);
        if (Room.Time - way.Seen > UsualIdleTime)
            walker.Interruption = (Room.Time - way.Seen, Room.Time);
        // While a position is waiting, there is no limit, so that it is reached in the end.
        int time = way.Held == null ? Math.Min(Room.Time - way.Used, MaxBurst + walker.Silence) : Room.Time - way.Used;
        var gone = place - worldObject.Position;
        float speed = SpeedOf(player, walker, worldObject);
        // Jets rise faster than they fly forward, and slow classes jump as high as others.
        float withHeight = isVehicle
            ? gone.Y * MathF.Min(1, speed / (Margin * MovementSpeeds.Rising))
            : LengthOf(gone) * MathF.Min(1, speed / (Margin * MovementSpeeds.Walking));
        float distance = MathF.Max(LengthOf(gone with { Y = 0 }), withHeight), takes = 1000 * distance / speed;
        float sliding = speed / Margin + LaunchZones.SpeedOfFall(way.Top - place.Y);
        float launch = LaunchSpeedOf(player, worldObject, speed * sinceSeen / 1000, sliding);
        Throw(way, launch, worldObject.Position.Y);
        // Unlike a flight, sliding doesn't end by itself.
        float slid = Margin * MathF.Min(launch, sliding) * (Room.Time - way.Seen) / 1000;
        way.Seen = Room.Time;
        bool hasAppeared = false;
        if (takes <= time)
            way.Used = Room.Time - time + (int)takes;
        else if (Flies(player, way, distance - speed * time / 1000, place.Y, slid))
            way.Used = Room.Time;
        else if (isVehicle || !MayAppear(player, walker, worldObject.Position, place))
        {
            // The player hasn't moved before, however long that was.
            way.Used = Room.Time - time;
            return false;
        }
        else
        {
            hasAppeared = true;
        }
        // Everything that the player has done meanwhile arrives together.
        if (Room.Time - walker.Interruption.End > UsualIdleTime)
            walker.Silence = 0;
        way.Top = MathF.Max(place.Y, way.Top - HeightLost * sinceSeen / 1000);
        way.Last = hasAppeared ? (Vector3.Zero, Room.Time)
            : Room.Time - way.Last.Time < SameFrame ? (way.Last.Gone + gone, way.Last.Time) : (gone, Room.Time);
        // Vehicles can also roll on without their driver.
        if (isVehicle && World.Find(player.Roles.activeSpawnRole)?.GroupId != worldObject.Id)
            return true;
        NoteWay(player, walker, place, speed);
        // Fast players can be far past a checkpoint when their next position arrives.
        NoteCheckpoints(player, walker, hasAppeared ? place : worldObject.Position, place);
        if (!isVehicle || worldObject.WorldObjectType == WorldObjectType.JetPack && MathF.Abs(gone.Y) < Level)
            Remember(player, walker, worldObject.Position, place);
        return true;
    }

    static float LengthOf(Vector3[] trace) => trace.Skip(1).Zip(trace, (place, before) => LengthOf(place - before)).Sum();

    /// <summary>The length of a movement. Falling doesn't count, because it is fast and no way to win.</summary>
    static float LengthOf(Vector3 way) => new Vector3(way.X, MathF.Max(0, way.Y), way.Z).Length();

    /// <summary>Checks whether the player has left the start of a run.</summary>
    void NoteWay(Player player, Walker walker, Vector3 place, float speed)
    {
        var goals = Room.Get<GoalModule>();
        if (goals.AwaitedRun(player) is not { } run)
            return;
        var way = place - run.Place;
        float gone = (way with { Y = 0 }).Length();
        if (gone < AtStart && way.Y < HighestJump)
            return;
        // Players who are carried or pushed away haven't started to run yet.
        bool isMoved = walker.Push.Time - run.Since > 0 || LaunchZones.Move(place);
        if (!isMoved || Room.Time - run.Since > GoalModule.MaxWait)
            goals.OnSetOff(player, isMoved ? 0 : (int)(1000 * gone / speed));
    }

    /// <summary>
    /// How fast something may have made a player's avatar or vehicle since its last position, in meters per second and in addition to its
    /// own speed. 0 if there is nothing.
    /// </summary>
    /// <param name="gone">How many meters it can have moved by itself since then.</param>
    /// <param name="sliding">Its speed on ice: twice its own on level ground, and more downhill.</param>
    float LaunchSpeedOf(Player player, WorldObjectNode worldObject, float gone, float sliding)
    {
        float launch = LaunchZones.SpeedNear(worldObject.Position, gone, sliding);
        if (HasSkill(player, AvatarAttributeSettingType.SlipperyFrictionMultiplier))
            launch = MathF.Max(launch, sliding);
        if (HasSkill(player, AvatarAttributeSettingType.CanWallJumpAnySurface))
            launch = MathF.Max(launch, MathF.Max(LaunchZones.WallJumping, sliding));
        if (launch < Explosion && Room.Get<SeatModule>().Driven.Any(vehicle => vehicle != worldObject
            && Vector3.Distance(vehicle.Position, worldObject.Position) < NearVehicle + gone))
            launch = Explosion;
        return MathF.Min(launch, MovementSpeeds.Thrown) * walkers[player].Quickness.Lightness;
    }

    /// <summary>Called when something may have thrown a player or vehicle. A weak throw doesn't end the flight from a strong one.</summary>
    void Throw(Way way, float speed, float height)
    {
        if (speed > 0 && (LaunchZones.RangeOf(speed) >= way.Flight.Left || IsOver(way)))
            way.Flight = (Room.Time, height, speed, LaunchZones.RangeOf(speed));
    }

    /// <summary>Whether the player must have landed.</summary>
    bool IsOver(Way way) =>
        Room.Time - way.Flight.Time > MaxFlight + 1000 * LaunchZones.RangeOf(way.Flight.Speed) / MovementSpeeds.Thrown;

    /// <summary>Whether the player can still be flying.</summary>
    /// <param name="ahead">How many meters farther the player is than they could have run.</param>
    /// <param name="height">The height that the player has reached.</param>
    /// <param name="slid">How many meters farther the player can have slid since their last position.</param>
    bool Flies(Player player, Way way, float ahead, float height, float slid)
    {
        int time = Math.Min(Room.Time - way.Flown, MaxBurst + walkers[player].Silence);
        var flight = way.Flight;
        float takes = 1000 * ahead / (Margin * flight.Speed);
        // Players who fall slowly can fly any distance, and others farther if they land lower.
        bool isOver = ahead > slid && !HasSkill(player, AvatarAttributeSettingType.SlowFall)
            && (IsOver(way) || ahead > flight.Left + flight.Speed * LaunchZones.TimeOfFall(flight.Height - height));
        if (takes > time || isOver)
            return false;
        way.Flown = Room.Time - time + (int)takes;
        way.Flight = flight with { Left = flight.Left - ahead };
        return true;
    }

    bool HasSkill(Player player, string skill) => World.Find(player.Roles.activeSpawnRole)?.Data?
        .GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) is DataDictionary skills && skills.ContainsKey(skill);

    float SpeedOf(Player player, Walker walker, WorldObjectNode worldObject)
    {
        if (walker.Quickness.Legs == 0 || Room.Time - walker.Quickness.Time >= SpeedHolds)
            walker.Quickness = FindQuickness(player, walker);
        var (legs, push, _, _) = walker.Quickness;
        return Margin * (push + worldObject.WorldObjectType switch
        {
            WorldObjectType.PlayModeAvatar => MovementSpeeds.Walking * legs,
            // Players can also run with a jetpack, and everything that makes them faster works in the air too. Slow classes fly as fast as
            // others.
            WorldObjectType.JetPack => worldObject.Kind.Speed * MathF.Max(1, legs),
            _ => worldObject.Kind.Speed > 0 ? worldObject.Kind.Speed : MovementSpeeds.Hovering,
        });
    }

    (float Legs, float Push, float Lightness, int Time) FindQuickness(Player player, Walker walker)
    {
        float legs = (World.Find(player.Roles.activeSpawnRole)?.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings)
            is DataDictionary skills && skills.GetValueOrDefault(AvatarAttributeSettingType.SuperSpeed) is int percent ? percent / 100f : 1)
            * Room.Get<BoosterModule>().MaxOf(GameBoosterSettingType.Speed);
        float lightness = 1;
        foreach (var effect in Room.Get<EffectModule>().Of(player))
        {
            legs *= MathF.Max(1, effect.Apply(AvatarModifierEffect.Speed, 1));
            lightness *= MathF.Max(1, 1 / effect.Apply(AvatarModifierEffect.Weight, 1));
        }
        float push = MathF.Max(Room.Time - walker.Push.Time < MaxFlight ? walker.Push.Speed : 0,
            Room.Get<PickupModule>().Recoil(player) * MovementSpeeds.OfPush);
        return (legs, MathF.Min(push, MovementSpeeds.Thrown) * lightness, lightness, Room.Time);
    }

    Way WayOf(WorldObjectNode worldObject)
    {
        if (!ways.TryGetValue(worldObject, out var way))
            ways.Add(worldObject, way = new(Room.Time));
        return way;
    }

    LaunchZones LaunchZones => launchZones ??= new(World);

    Landmark[] Landmarks => landmarks ??= [.. World.Objects.Where(IsLandmark).Select(Describe)];

    Landmark Describe(WorldObjectNode worldObject)
    {
        var (place, up) = (Pose.Of(worldObject, World).Position, 0);
        while (up < Lives.MaxLift && Room.Get<HitModule>().IsBlocked(place + new Vector3(0, up, 0)))
            up++;
        return new(worldObject, place, place + new Vector3(0, up, 0));
    }

    static bool IsLandmark(WorldObjectNode worldObject) =>
        worldObject.StartingTeam != null || worldObject.WorldObjectType is WorldObjectType.CheckPoint or WorldObjectType.Teleporter;

    /// <summary>
    /// Whether a player can suddenly appear at a position: at the exit of a teleporter, where they last stood, at a spawn point, or at a
    /// checkpoint that they had reached.
    /// </summary>
    bool MayAppear(Player player, Walker walker, Vector3 before, Vector3 place)
    {
        var around = Array.FindAll(Landmarks, mark => mark.IsNear(place));
        if (Array.Exists(around, end => end.Thing.WorldObjectType == WorldObjectType.Teleporter))
        {
            var entrances = Landmarks.Where(mark => mark.Thing.WorldObjectType == WorldObjectType.Teleporter
                && Vector3.Distance(mark.Place, before) < NearPlace && Room.Get<TriggerModule>().MayUse(player, mark.Thing))
                .ToLookup(mark => mark.Thing.GroupId, mark => mark.Thing);
            if (Array.Exists(around, end => end.Thing.WorldObjectType == WorldObjectType.Teleporter
                && entrances[end.Thing.GroupId].Any(entrance => entrance != end.Thing)))
                return true;
        }
        if (!around.Any(mark => IsStart(player, mark.Thing) || walker.Checkpoints.Contains(mark.Thing.Id))
            && !walker.Steps.Any(step => Vector3.Distance(step, place) < NearPlace) || !player.TryAcquire("appear", appearing))
            return false;
        // The player has died and carries nothing anymore.
        Room.Get<DeliveryModule>().Free(player);
        return true;
    }

    /// <param name="from">With <paramref name="to"/>, the ends of the player's movement.</param>
    void NoteCheckpoints(Player player, Walker walker, Vector3 from, Vector3 to)
    {
        bool isHealed = false;
        foreach (var (worldObject, there, _) in Landmarks)
            if (worldObject.WorldObjectType == WorldObjectType.CheckPoint
                && Vector3.Distance(there, NearestOn(from, to, there)) < NearPlace)
            {
                walker.Checkpoints.Add(worldObject.Id);
                // Checkpoints heal players who come from another one.
                isHealed |= walker.LastCheckpoint != worldObject.Id;
                walker.LastCheckpoint = worldObject.Id;
            }
        if (isHealed)
            Room.Get<HealthModule>().Heal(player);
    }

    static Vector3 NearestOn(Vector3 from, Vector3 to, Vector3 place)
    {
        var way = to - from;
        return way == Vector3.Zero ? to : from + way * Math.Clamp(Vector3.Dot(place - from, way) / way.LengthSquared(), 0, 1);
    }

    void Remember(Player player, Walker walker, Vector3 before, Vector3 place)
    {
        // Players don't continue where they fell, alive or dead. Such a path is long, and would replace the positions where they stood.
        if (before.Y - place.Y > BetweenSteps || !Room.Get<HealthModule>().Plays(player) || Room.Time - walker.Away < SeenAfter
            || walker.Steps.Count > 0 && Vector3.Distance(walker.Steps.Last(), place) < BetweenSteps)
            return;
        if (walker.Steps.Count == StepsRemembered)
            walker.Steps.Dequeue();
        walker.Steps.Enqueue(place);
    }

    void NoteStart(Player player, Vector3 place)
    {
        if (IsAtStart(player, place))
            Room.Get<GoalModule>().OnStart(player, place);
    }

    bool IsAtStart(Player player, Vector3 place) =>
        Landmarks.Any(mark => IsStart(player, mark.Thing) && mark.IsNear(place));

    static bool IsStart(Player player, WorldObjectNode worldObject) =>
        worldObject.StartingTeam is { } team && (team == QBTeam.None || team == player.Team);
}
