using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Knows how far everybody can have come. Clients say where their players are; who is farther than he can be stays where he was until he
/// could be there, for all others and for whatever he wants to reach.
/// </summary>
sealed class PaceArea(Room room) : Area(room)
{
    // From where the server knows a player to be to what he touches: the last word of his client may be a while old.
    const float Reach = 15;

    // Messages come in bunches: so many ms of a way may come at once.
    const int Patience = 3000;

    // In ms. Whoever is there says so by himself more often; if not, he may have gone on meanwhile.
    const int UsualSilence = 1500;

    // Nobody steers as exactly as that, and legs have more than one way to be quick.
    const float Margin = 1.3f;

    // In ms. As long he flies.
    const int LongestFlight = 6000;

    // In metres. So near to a vehicle it may have thrown him.
    const float NearVehicle = 25;

    // From a start, or the end of a teleporter, to where his client says that he is.
    const float NearPlace = 8;

    // In metres. So far somebody may leap or slide while he waits for his run to begin.
    const float AtStart = 4;

    // Whoever fell may go on where he last stood: so many steps are remembered, which lie as far apart.
    const int StepsRemembered = 60;
    const float BetweenSteps = 3;

    // From its middle, in metres.
    const float LargestGoal = 4;

    // In ms. What makes a player quicker lasts longer.
    const int SpeedHolds = 500;

    // Each time takes a death.
    static readonly Rate appearing = new(0.25, 5);

    readonly Dictionary<WorldObjectNode, Way> ways = [];
    readonly Dictionary<Player, Walker> walkers = [];
    (WorldObjectNode Thing, Vector3 Place)[]? landmarks;
    Throwers? throwers;

    /// <summary>What something of a player's has moved.</summary>
    sealed class Way
    {
        /// <summary>In ms of the room's time: up to here there was time for all that it has gone.</summary>
        public int Used { get; set; }

        /// <summary>Where it is said to be, which can't be yet.</summary>
        public (Player Player, UpdateWorldObject Report, int Group)? Held { get; set; }
    }

    /// <param name="before">In ms of the room's time: nothing has happened to him since.</param>
    sealed class Walker(int before)
    {
        public Queue<Vector3> Steps { get; } = new();

        public HashSet<int> Checkpoints { get; } = [];

        public int LastCheckpoint { get; set; }

        /// <summary>What pushes have made of him, in metres a second, and when.</summary>
        public (float Speed, int Time) Push { get; set; } = (0, before);

        /// <summary>When something may last have thrown him, and how many metres that still carries him farther than his legs.</summary>
        public (int Time, float Left) Flight { get; set; } = (before, 0);

        /// <summary>In ms of the room's time: up to here there was time for all that he has flown.</summary>
        public int Flown { get; set; } = before;

        /// <summary>
        /// How many times as fast as others he can be on foot, how many metres a second something may push him, and when that was found out.
        /// </summary>
        public (float Legs, float Push, int Time) Quickness { get; set; }

        /// <summary>When he was last seen to be somewhere, in ms of the room's time.</summary>
        public int Seen { get; set; } = before;

        /// <summary>For how many ms nothing has come from him.</summary>
        public int Silence { get; set; }
    }

    public override void OnJoined(Player player) => walkers[player] = new(Room.Time - Patience);

    public override void OnLeaving(Player player) => walkers.Remove(player);

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        ways.Remove(worldObject);
        if (IsLandmark(worldObject))
            landmarks = null;
    }

    public override void Update()
    {
        foreach (var (thing, way) in ways)
            if (way.Held is { } held && (thing.GroupId != held.Group || CanBe(held.Player, thing, way, held.Report.Position)))
            {
                way.Held = null;
                if (thing.GroupId == held.Group && thing.OwnerActorNr == held.Player.Actor)
                    Room.Get<ObjectArea>().Place(held.Player, thing,
                        held.Report with { Time = Room.Time, Type = TransformPackageType.Teleport });
            }
        foreach (var (player, walker) in walkers)
            if (player.Connection.Silence > UsualSilence)
                walker.Silence = player.Connection.Silence;
    }

    /// <summary>Whether something of a player's can be where he says. If not, it will be there as soon as it can.</summary>
    public bool Admits(Player player, WorldObjectNode thing, UpdateWorldObject report)
    {
        // Who builds flies.
        if (Room.Mode != QBGameMode.Play || Room.Server.TrustsScripts)
        {
            if (report.Type == TransformPackageType.Teleport)
                NoteStart(player, report.Position);
            return true;
        }
        if (thing.WorldObjectType != WorldObjectType.PlayModeAvatar && !SeatArea.IsVehicle(thing))
            throw new Refusal($"{thing} stays where it lies");
        if (!ways.TryGetValue(thing, out var way))
            ways.Add(thing, way = new() { Used = Room.Time - Patience });
        if (CanBe(player, thing, way, report.Position))
        {
            way.Held = null;
            if (report.Type == TransformPackageType.Teleport)
                NoteStart(player, report.Position);
            return true;
        }
        if (way.Held == null)
            Room.LogOf(player, $"Can't be at {report.Position} yet, but at {thing.Position}");
        way.Held = (player, report, thing.GroupId);
        return false;
    }

    /// <summary>The player begins to play, however long he has been waiting at the start.</summary>
    public void OnBegin(Player player)
    {
        if (World.Find(player.Roles.activeSpawnRole) is { } figure)
            NoteStart(player, figure.Position);
    }

    public override void OnRoundStarting()
    {
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            StartAnew(player);
    }

    /// <summary>The player is where his team starts, with empty hands, wherever he was: a round begins, or he has changed sides.</summary>
    public void StartAnew(Player player)
    {
        if (Room.Mode != QBGameMode.Play || Room.Server.TrustsScripts || World.Find(player.Roles.activeSpawnRole) is not { } figure)
            return;
        Room.Get<SeatArea>().Free(figure);
        // There may be several starts: he waits at his already.
        if (!IsAtStart(player, figure.Position))
            figure.Position = Room.Get<TeamArea>().StartOf(player).Position;
        Room.Get<DeliveryArea>().Free(player);
        Room.Get<GoalArea>().OnStart(player, figure.Position);
        Room.Get<HealthArea>().Renew(player);
        walkers[player] = new(Room.Time - Patience);
    }

    /// <summary>Somebody is hit so that he flies.</summary>
    public void Push(int actor, float impulse)
    {
        if (Room.Players.FirstOrDefault(player => player.Actor == actor) is not { } victim || !walkers.TryGetValue(victim, out var walker))
            return;
        float before = Room.Time - walker.Push.Time < LongestFlight ? walker.Push.Speed : 0;
        walker.Push = (before + impulse * Pace.OfPush, Room.Time);
    }

    /// <summary>Somebody has got out of a vehicle, and flies on as fast as that was.</summary>
    public void LetGo(WorldObjectNode figure)
    {
        if (Room.Players.FirstOrDefault(player => player.Actor == figure.OwnerActorNr) is { } driver
            && walkers.TryGetValue(driver, out var walker))
            walker.Flight = (Room.Time, Throwers.Flight);
    }

    /// <summary>Whether a player can touch a thing.</summary>
    /// <param name="own">His figure, or something else of his that has come there.</param>
    /// <param name="size">Of the thing, from its middle.</param>
    public bool IsNear(WorldObjectNode own, WorldObjectNode thing, float size = 0) =>
        IsNear(own, Pose.Of(thing, World).Position, size);

    /// <inheritdoc cref="IsNear(WorldObjectNode, WorldObjectNode, float)"/>
    public bool IsNear(WorldObjectNode own, Vector3 place, float size = 0) =>
        Vector3.Distance(Pose.Of(own, World).Position, place) <= Reach + size;

    /// <summary>
    /// How long ago a player can have come to a thing, in ms, when his client says now that he has. What it said may have been on its way for
    /// as long as the server remembers where he was; but whatever he was seen to go in that time, he didn't go in none.
    /// </summary>
    public int SinceArrival(Player player, WorldObjectNode thing)
    {
        if (World.Find(player.Roles.activeSpawnRole) is not { } figure || Room.Get<HitArea>().TraceOf(figure) is not [var last, ..] trace)
            return HitArea.TraceLength;
        float way = 0;
        foreach (var place in trace)
        {
            way += LengthOf(place - last);
            last = place;
        }
        way += MathF.Max(0, LengthOf(Pose.Of(thing, World).Position - last) - LargestGoal);
        var carrier = World.Find(figure.GroupId) is { Kind.Travel: not Travel.None } vehicle ? vehicle : figure;
        // Something may have thrown him, or was a short cut.
        return HitArea.TraceLength
            - (int)MathF.Min(1000 * way / SpeedOf(player, walkers[player], carrier), HitArea.TraceLength / Margin);
    }

    bool CanBe(Player player, WorldObjectNode thing, Way way, Vector3 place)
    {
        var walker = walkers[player];
        bool isFigure = thing.WorldObjectType == WorldObjectType.PlayModeAvatar && thing.GroupId == World.Root.Id;
        bool isVehicle = thing.Kind.Travel != Travel.None;
        // Who waits for it gets everywhere in the end.
        int time = way.Held == null ? Math.Min(Room.Time - way.Used, Patience + walker.Silence) : Room.Time - way.Used;
        var gone = place - thing.Position;
        float speed = SpeedOf(player, walker, thing);
        // Jets lift everybody faster than they carry him.
        float distance = isVehicle ? MathF.Max(LengthOf(gone with { Y = 0 }), gone.Y * MathF.Min(1, speed / (Margin * Pace.Rising)))
            : LengthOf(gone), takes = 1000 * distance / speed;
        if ((isFigure || isVehicle)
            && MayBeThrown(player, thing, speed * Math.Clamp(Room.Time - walker.Seen, 0, Patience) / 1000))
            walker.Flight = (Room.Time, Throwers.Flight);
        if (takes <= time)
            way.Used = Room.Time - time + (int)takes;
        else if ((isFigure || isVehicle) && Flies(player, walker, distance - speed * time / 1000))
            way.Used = Room.Time;
        else if (!isFigure || !MayAppear(player, walker, thing.Position, place))
            return false;
        walker.Silence = 0;
        if (!isFigure && !(isVehicle && World.Find(player.Roles.activeSpawnRole)?.GroupId == thing.Id))
            return true;
        walker.Seen = Room.Time;
        NoteWay(player, walker, place, speed);
        // Vehicles are far past a checkpoint with their next word.
        NoteCheckpoints(player, walker, isFigure ? place : thing.Position, place);
        if (isFigure)
            Remember(player, walker, thing.Position, place);
        return true;
    }

    /// <summary>How far something has gone. Falling is quick, and no way to win.</summary>
    static float LengthOf(Vector3 way) => new Vector3(way.X, MathF.Max(0, way.Y), way.Z).Length();

    /// <summary>The player is on his way from a start, or still there.</summary>
    void NoteWay(Player player, Walker walker, Vector3 place, float speed)
    {
        var goals = Room.Get<GoalArea>();
        if (goals.AwaitedRun(player) is not { } run || LengthOf(place - run.Place) is var gone && gone < AtStart)
            return;
        // Whoever is carried off or pushed away doesn't run yet.
        bool isMoved = walker.Push.Time - run.Since > 0 || Throwers.Move(place);
        if (!isMoved || Room.Time - run.Since > GoalArea.LongestWait)
            goals.OnSetOff(player, isMoved ? 0 : (int)(1000 * gone / speed));
    }

    /// <summary>
    /// Whether something has made him faster than his legs since he was last seen, or he is somebody whom any ground does.
    /// </summary>
    /// <param name="thing">His figure, or what he drives.</param>
    /// <param name="gone">So many metres he can have come by himself meanwhile.</param>
    bool MayBeThrown(Player player, WorldObjectNode thing, float gone) => Throwers.AreNear(thing.Position, gone)
        || HasSkill(player, AvatarAttributeSettingType.SlipperyFrictionMultiplier)
        || HasSkill(player, AvatarAttributeSettingType.CanWallJumpAnySurface)
        || ways.Keys.Any(vehicle => vehicle != thing && vehicle.WorldObjectType != WorldObjectType.PlayModeAvatar
            && Vector3.Distance(vehicle.Position, thing.Position) < NearVehicle + gone);

    /// <summary>Whether he can still be flying.</summary>
    /// <param name="ahead">So many metres he is farther than his legs could have carried him.</param>
    bool Flies(Player player, Walker walker, float ahead)
    {
        int time = Math.Min(Room.Time - walker.Flown, Patience + walker.Silence);
        float takes = 1000 * ahead / (Margin * Pace.Thrown);
        // Who falls slowly comes as far as he likes.
        bool isOver = !HasSkill(player, AvatarAttributeSettingType.SlowFall)
            && (ahead > walker.Flight.Left || Room.Time - walker.Flight.Time > LongestFlight + 1000 * Throwers.Flight / Pace.Thrown);
        if (takes > time || isOver)
            return false;
        walker.Flown = Room.Time - time + (int)takes;
        walker.Flight = walker.Flight with { Left = walker.Flight.Left - ahead };
        return true;
    }

    bool HasSkill(Player player, string skill) => World.Find(player.Roles.activeSpawnRole)?.Data?
        .GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) is DataDictionary skills && skills.ContainsKey(skill);

    float SpeedOf(Player player, Walker walker, WorldObjectNode thing)
    {
        if (walker.Quickness.Legs == 0 || Room.Time - walker.Quickness.Time >= SpeedHolds)
            walker.Quickness = FindQuickness(player, walker);
        var (legs, push, _) = walker.Quickness;
        return Margin * (push + thing.WorldObjectType switch
        {
            WorldObjectType.PlayModeAvatar => Pace.Walking * legs,
            // Its wearer runs with it, too, and whatever makes him quicker does so in the air.
            WorldObjectType.JetPack => thing.Kind.Speed * legs,
            _ => thing.Kind.Speed > 0 ? thing.Kind.Speed : Pace.Hovering,
        });
    }

    (float Legs, float Push, int Time) FindQuickness(Player player, Walker walker)
    {
        float legs = (World.Find(player.Roles.activeSpawnRole)?.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings)
            is DataDictionary skills && skills.GetValueOrDefault(AvatarAttributeSettingType.SuperSpeed) is int percent ? percent / 100f : 1)
            * Room.Get<BoosterArea>().MostOf(GameBoosterSettingType.Speed);
        foreach (var effect in Room.Get<EffectArea>().Of(player))
            legs *= MathF.Max(1, effect.Apply(AvatarModifierEffect.Speed, 1));
        float push = MathF.Max(Room.Time - walker.Push.Time < LongestFlight ? walker.Push.Speed : 0,
            Room.Get<PickupArea>().Recoil(player) * Pace.OfPush);
        return (legs, MathF.Min(push, Pace.Thrown), Room.Time);
    }

    Throwers Throwers => throwers ??= new(World);

    /// <summary>What players come out of, and so has to be known of.</summary>
    (WorldObjectNode Thing, Vector3 Place)[] Landmarks =>
        landmarks ??= [.. World.Objects.Where(IsLandmark).Select(thing => (thing, Pose.Of(thing, World).Position))];

    static bool IsLandmark(WorldObjectNode thing) =>
        thing.StartingTeam != null || thing.WorldObjectType is WorldObjectType.CheckPoint or WorldObjectType.Teleporter;

    /// <summary>
    /// Whether a player can come out of nothing: out of a teleporter, where he last stood, at a start, or at a checkpoint that he had
    /// reached.
    /// </summary>
    bool MayAppear(Player player, Walker walker, Vector3 before, Vector3 place)
    {
        var around = Array.FindAll(Landmarks, mark => Vector3.Distance(mark.Place, place) < NearPlace);
        if (Array.Exists(around, end => end.Thing.WorldObjectType == WorldObjectType.Teleporter))
        {
            var entrances = Landmarks.Where(mark => mark.Thing.WorldObjectType == WorldObjectType.Teleporter
                && Vector3.Distance(mark.Place, before) < NearPlace && Room.Get<TriggerArea>().MayUse(player, mark.Thing))
                .ToLookup(mark => mark.Thing.GroupId, mark => mark.Thing);
            if (Array.Exists(around, end => end.Thing.WorldObjectType == WorldObjectType.Teleporter
                && entrances[end.Thing.GroupId].Any(entrance => entrance != end.Thing)))
                return true;
        }
        if (!around.Any(mark => IsStart(player, mark.Thing) || walker.Checkpoints.Contains(mark.Thing.Id))
            && !walker.Steps.Any(step => Vector3.Distance(step, place) < NearPlace) || !player.Spends("appear", appearing))
            return false;
        // He has died: his hands are empty.
        Room.Get<DeliveryArea>().Free(player);
        return true;
    }

    /// <param name="from">With <paramref name="to"/>, the ends of his way.</param>
    void NoteCheckpoints(Player player, Walker walker, Vector3 from, Vector3 to)
    {
        bool isHealed = false;
        foreach (var (thing, there) in Landmarks)
            if (thing.WorldObjectType == WorldObjectType.CheckPoint && Vector3.Distance(there, NearestOn(from, to, there)) < NearPlace)
            {
                walker.Checkpoints.Add(thing.Id);
                // Each heals who comes from another.
                isHealed |= walker.LastCheckpoint != thing.Id;
                walker.LastCheckpoint = thing.Id;
            }
        if (isHealed)
            Room.Get<HealthArea>().Heal(player);
    }

    static Vector3 NearestOn(Vector3 from, Vector3 to, Vector3 place)
    {
        var way = to - from;
        return way == Vector3.Zero ? to : from + way * Math.Clamp(Vector3.Dot(place - from, way) / way.LengthSquared(), 0, 1);
    }

    void Remember(Player player, Walker walker, Vector3 before, Vector3 place)
    {
        // Nobody goes on where he fell, alive or dead: that way is long, and would push the places out where he stood.
        if (before.Y - place.Y > BetweenSteps || !Room.Get<HealthArea>().Plays(player)
            || walker.Steps.Count > 0 && Vector3.Distance(walker.Steps.Last(), place) < BetweenSteps)
            return;
        if (walker.Steps.Count == StepsRemembered)
            walker.Steps.Dequeue();
        walker.Steps.Enqueue(place);
    }

    void NoteStart(Player player, Vector3 place)
    {
        if (IsAtStart(player, place))
            Room.Get<GoalArea>().OnStart(player, place);
    }

    bool IsAtStart(Player player, Vector3 place) =>
        Landmarks.Any(mark => IsStart(player, mark.Thing) && Vector3.Distance(mark.Place, place) < NearPlace);

    static bool IsStart(Player player, WorldObjectNode thing) =>
        thing.StartingTeam is { } team && (team == QBTeam.None || team == player.Team);
}
